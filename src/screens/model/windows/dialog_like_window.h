#pragma once

#include "screens/model/diary/dialog.h"
#include "screens/view/windows/offer_handle.h"

namespace model::windows {

/// An open window as a dialog that runs: it is over when the window has its result.
class OfferHandleToDialogController final : public diary::IDialogController,
                                            public ObservableObject {
public:
    explicit OfferHandleToDialogController(Ref<view::IOfferHandle> window)
        : window_(std::move(window)) {}

    void init() override {
        // Keeps this object until the window has its result: those who wait for that needn't.
        window_->result()->handle(nullptr, [self = Ref(this)](auto&&...) {
            self->active_ = false;
            self->notify("active", false);
            self->complete_.dispatch();
            self->completed_->release();
        });
    }

    bool active() const override { return active_; }
    Ref<ITrigger> completedStatus() const override { return completed_; }
    IDialogController* addCompleteListener(Object* owner, std::function<void()> listener) override {
        if (active_) {
            complete_.addOnce(owner, std::move(listener));
        } else {
            listener();
        }
        return this;
    }

    void complete() override { window_->release(); }

    Ref<ISet> windowFlags() const override { return flags_; }
    Ref<ISuspended> addWindowFlag(const Value& flag) override { return flags_->put(flag); }

    const PropertyTable* properties() const override {
        static const PropertyTable table =
            PropertyTable(ObservableObject::properties())
                .add<&OfferHandleToDialogController::active>("active");
        return &table;
    }

private:
    const Ref<view::IOfferHandle> window_;
    bool active_ = true;
    Signal<> complete_;
    const Ref<ReleasebleTrigger> completed_ = make<ReleasebleTrigger>(false);
    const Ref<SuspendedSet> flags_ = make<SuspendedSet>();
};

/// Lets any window stand where a dialog is wanted. It opens where it always does, whatever is said.
class DialogLikeWindowFactory final : public diary::IDialog, public diary::IDialogBuilder {
public:
    using Open = std::function<Ref<view::IOfferHandle>()>;
    explicit DialogLikeWindowFactory(Open open) : open_(std::move(open)) {}

    Ref<IDialogBuilder> build(bool, bool = false) override { return this; }
    IDialogBuilder* onScreen(const std::string&) override { return this; }
    IDialogBuilder* onLayout(const std::string&) override { return this; }
    IDialogBuilder* addWindowFlag(const Value&) override { return this; }
    Ref<diary::IDialogController> show() override {
        return make<OfferHandleToDialogController>(open_());
    }

private:
    const Open open_;
};

}  // namespace model::windows
