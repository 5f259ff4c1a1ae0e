#pragma once

#include "platform/core/context.h"
#include "screens/model/tutorial/tutorial_view.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

namespace model::tutorial {

/// Locks a view on the stage for as long as the running step keeps the player away from it, or
/// points at it when the step wants it to be touched.
class TutorialViewMediator final : public Mediator {
public:
    explicit TutorialViewMediator(Inject in) : view_(in), tutorial_(in), arrows_(in) {}
    void init() override;

protected:
    void onDestroy() override { test(nullptr); }

private:
    void test(const ITutorialLock* step);

    Ref<ITutorialView> view_;
    Ref<ITutorial> tutorial_;
    const Later<tutorialArrow::ITutorialArrow> arrows_;
    Ref<ISuspended> lock_;
    Ref<ISuspended> highlight_;
};

}  // namespace model::tutorial
