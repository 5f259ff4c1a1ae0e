#include "platform/display/mediate_stage.h"

#include <gtest/gtest.h>

#include "platform/core/context.h"
#include "platform/display/box.h"
#include "platform/display/stage.h"

namespace {

using Log = std::vector<std::string>;

/// Something that a view can be, whatever else it is.
class IPriced : public virtual Object {};

class Shelf final : public Container, public IPriced {};

class Clerk final : public Mediator {
public:
    static inline Log log;

    explicit Clerk(Inject in) : view_(in) {}
    void init() override {
        auto* shelf = dynamic_cast<Shelf*>(view_.get());
        log.push_back(shelf->name() + (shelf->stage() ? " opens" : " ?"));
        shelf->on(DisplayEvent::Type::AddedToStage, this,
                  [shelf] { log.push_back(shelf->name() + " is there"); });
    }

protected:
    void onDestroy() override {
        log.push_back(dynamic_cast<Shelf*>(view_.get())->name() + " closes");
    }

private:
    Ref<IPriced> view_;
};

TEST(MediateStage, GivesViewsTheirMediatorsWhileTheyAreThere) {
    const auto context = make<Context>();
    const auto stage = make<Stage>(100, 100);
    context->mediators().map<IPriced, Clerk>();
    mediateStage(*stage, context->mediators());

    const auto room = make<Container>();
    addBox(*room, "box");
    const auto shelf = make<Shelf>();
    shelf->setName("shelf");
    room->addChild(shelf);
    EXPECT_TRUE(Clerk::log.empty());
    stage->addChild(room);
    EXPECT_EQ(std::exchange(Clerk::log, {}), (Log{"shelf opens", "shelf is there"}));
    room->removeFromParent();
    EXPECT_EQ(std::exchange(Clerk::log, {}), Log{"shelf closes"});
    stage->addChild(shelf);
    context->destroy();
    EXPECT_EQ(Clerk::log, (Log{"shelf opens", "shelf is there", "shelf closes"}));
    shelf->removeFromParent();
}

}  // namespace
