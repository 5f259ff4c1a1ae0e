#pragma once

#include "platform/core/context.h"
#include "screens/model/tutorial/tutorial_view.h"

namespace model::tutorial {

/// Locks a view on the stage for as long as the running step keeps the player away from it.
class TutorialViewMediator final : public Mediator {
public:
    explicit TutorialViewMediator(Inject in) : view_(in), tutorial_(in) {}
    void init() override;

protected:
    void onDestroy() override { lock(false); }

private:
    void test();
    void lock(bool locked);

    Ref<ITutorialView> view_;
    Ref<ITutorial> tutorial_;
    Ref<ISuspended> lock_;
};

}  // namespace model::tutorial
