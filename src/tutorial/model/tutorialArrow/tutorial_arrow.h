#pragma once

#include <vector>

#include "screens/model/tutorial/tutorial.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/application/application_view.h"

namespace model::tutorialArrow {

class TutorialArrowView;

/// Points at things with an arrow that pulses, and lays a fog over all the rest. It fades in as
/// soon as the thing is on the stage, and follows it wherever it goes.
class TutorialArrow final : public tutorial::ITutorialDisplayLock, public IAnimatable {
public:
    explicit TutorialArrow(Inject in);
    void init() override;

    Ref<ISuspended> reqeust(DisplayObject& object, const Ref<IPointInRect>& from) override;
    void advanceTime(double seconds) override;

    /// The things that are pointed at.
    std::vector<DisplayObject*> targets() const;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    const Later<view::IApplicationView> view_;
    const Ref<Clock> clock_;
    std::vector<Ref<TutorialArrowView>> arrows_;
};
using ITutorialArrow = TutorialArrow;

/// Lets an arrow point at a display object while the running step marks another object, such as the
/// mediator of a panel. It locks nothing.
class TutorialArrowHandler final : public ISuspended {
public:
    TutorialArrowHandler(Object* object, Ref<DisplayObject> displayObject,
                         Ref<tutorial::ITutorial> tutorial, Ref<ITutorialArrow> arrows)
        : object_(object),
          displayObject_(std::move(displayObject)),
          tutorial_(std::move(tutorial)),
          arrows_(std::move(arrows)) {}
    void init() override;

    void release() override { destroy(); }

protected:
    void onDestroy() override;

private:
    void test();

    const Weak<Object> object_;
    const Ref<DisplayObject> displayObject_;
    const Ref<tutorial::ITutorial> tutorial_;
    const Ref<ITutorialArrow> arrows_;
    Ref<ISuspended> arrow_;
};

}  // namespace model::tutorialArrow
