#pragma once

#include "home/view/home/home_view.h"
#include "screens/model/tutorialHand/tutorial_hand.h"
#include "story/model/quests/quests_list.h"
#include "utils/trigger/trigger_handler.h"

namespace model::tutorial {

/// A hand that now and then flies over to a button and presses it twice, while a rule holds.
class UiTip final : public ISuspended, public IAnimatable {
public:
    UiTip(Ref<DisplayObject> button, tutorialHand::ITutorialHand& hands, Ref<Clock> clock,
          Ref<ITrigger> rule);
    void init() override;

    void advanceTime(double seconds) override;
    void release() override { destroy(); }

protected:
    void onDestroy() override;

private:
    const Ref<DisplayObject> button_;
    const Ref<Clock> clock_;
    const Ref<ITrigger> rule_;
    const Ref<CurveWithOffset> path_;
    const Ref<tutorialHand::IHandHandle> hand_;
    Ref<TriggerHandler> follower_;
};

/// Shows players of the levels 3 to 10 what to do next when nothing else happens at home: look at
/// their quest, or play.
class TutorialTipMediator final : public Mediator {
public:
    explicit TutorialTipMediator(Inject in) : injector_(in.injector()), view_(in) {}
    void init() override;

private:
    Ref<ITrigger> anyQuestDone();

    Injector& injector_;
    const Ref<view::HomeView> view_;
};

}  // namespace model::tutorial
