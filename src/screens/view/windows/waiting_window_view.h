#pragma once

#include "platform/core/time.h"
#include "screens/view/windows/line_view.h"
#include "utils/async/async_result.h"

namespace view {

/// The line that nothing closes before a result is there, and that closes by itself then.
class WaitingWindowView final : public AbstractLineView, public ITopMostWindow {
public:
    /// `text` may be null.
    WaitingWindowView(const Ref<ui::I_notification_line>& clip, Ref<IAsyncResult> awaited,
                      Ref<model::text::ITextItem> text)
        : AbstractLineView(clip), awaited_(std::move(awaited)), text_(std::move(text)) {}

    void init() override {
        AbstractLineView::init();
        lineTimeImage()->setVisible(true);
        if (text_) description()->setLocalizableText(text_);
        awaited_->handle(this, [this](const Value&, const Value&) {
            hasResult_ = true;
            Timers::once(this, 0, [this] { close(); });
        });
    }

    bool canClose() const override { return hasResult_; }
    bool canShowWindowOwer(const ITopMostWindow& other) const override {
        return dynamic_cast<const WaitingWindowView*>(&other) != nullptr;
    }

private:
    const Ref<IAsyncResult> awaited_;
    const Ref<model::text::ITextItem> text_;
    bool hasResult_ = false;
};

}  // namespace view
