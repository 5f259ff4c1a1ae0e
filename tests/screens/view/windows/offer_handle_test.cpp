/*
 * Follows a window from its place in the queue to the handle that reports its end, both directly
 * and through a proxy that gets its handle later. Results and the end callback write into one
 * string, so a single comparison shows their order and that neither came twice.
 */
#include "screens/view/windows/offer_handle.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "screens/view/windows/queue/windows_queue.h"

namespace view {
namespace {

class Window final : public LayoutWindow {
public:
    Window() : LayoutWindow(make<ClipBinding>(make<Container>())) {}
};

class OfferHandleTest : public testing::Test {
protected:
    // The callback adds "end " and the result handler adds the result, so "bought end " means the
    // result was told first.
    Ref<OfferHandle> open(const Ref<IWindow>& window) {
        return make<OfferHandle>(window, queue_->appendWindow(window), [this] { told_ += "end "; });
    }
    void listen(const IOfferHandle& handle) {
        handle.result()->handle(
            nullptr, [this](const Value&, const Value& result) { told_ += result.toText() + " "; });
    }

    const Ref<WindowsQueue> queue_ = make<WindowsQueue>(make<model::display::IScreenSuspender>());
    std::string told_;
};

TEST_F(OfferHandleTest, TellsOnceHowItsWindowEnded) {
    const auto window = make<Window>();
    const auto handle = open(window);
    listen(*handle);
    window->close("bought");
    handle->release();
    EXPECT_EQ(told_, "bought end ");
}

TEST_F(OfferHandleTest, ClosesItsWindowWhenReleased) {
    const auto proxy = make<OfferHandleProxy>();
    listen(*proxy);
    // A release before the proxy has a handle isn't carried over: the window set next stays open,
    // as the empty text below shows.
    proxy->release();
    proxy->setHandle(open(make<Window>()));
    EXPECT_THROW(proxy->setHandle(open(make<Window>())), Error);
    EXPECT_EQ(told_, "");
    proxy->release();
    proxy->release();
    EXPECT_EQ(told_, "close end ");
}

}  // namespace
}  // namespace view
