#pragma once

#include "platform/controls/button.h"
#include "screens/view/application/back_button_service.h"

namespace view {

/// Lets the back key press the button that leads off a screen, wherever a finger could press it.
/// Everywhere else on that screen the key does nothing. Windows go first.
class LeaveKey final : public ISuspended, public IBackButtonReciever {
public:
    LeaveKey(Ref<IBackButtonService> service, Button* button)
        : service_(std::move(service)), button_(button) {}
    void init() override { service_->registerLast(this); }
    void release() override { destroy(); }

    Ref<ITrigger> backButtonEnabled() const override { return StaticTrigger::TRUE; }
    Ref<ITrigger> backButtonVisible() const override { return StaticTrigger::FALSE; }
    void backButtonClicked() override;

protected:
    void onDestroy() override { service_->removeReciever(this); }

private:
    const Ref<IBackButtonService> service_;
    const Weak<Button> button_;
};

}  // namespace view
