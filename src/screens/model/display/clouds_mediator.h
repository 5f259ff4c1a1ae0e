#pragma once

#include "platform/core/context.h"
#include "screens/model/display/clouds_presentation.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"

namespace model::display {

/// The clouds of the application view. There are none before the display data is there: who waits
/// for them to close waits for that, too.
class CloudsMediator final : public Mediator, public IClounds, public IAnimatable {
public:
    explicit CloudsMediator(Inject in);
    void init() override;

    Ref<ISuspended> request(Object* owner) override;
    Ref<ITrigger> clearStatus() const override { return clear_; }
    Ref<ITrigger> closedStatus() const override { return closed_; }

    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    void build();

    Injector& injector_;
    Weak<view::ApplicationView> view_;
    Ref<Clock> clock_;
    Ref<ITrigger> displayReady_;
    Ref<ITrigger> loading_;

    const Ref<SuspendedTrigger> requested_ = make<SuspendedTrigger>(true);
    const Ref<Trigger> clear_ = make<Trigger>();
    const Ref<Trigger> closed_ = make<Trigger>();
    Ref<CloudsPresentation> presentation_;
};

}  // namespace model::display
