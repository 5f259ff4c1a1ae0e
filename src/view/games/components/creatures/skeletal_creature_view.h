#pragma once

#include "view/games/components/game_component_view.h"

namespace view::games {

/// A spider, a duck or a frog: a skeleton that stirs every few seconds while it has nothing else to
/// do. On the editor's board it is a picture.
class SkeletalCreatureView : public TouchableGameComponentView, public IAnimatable {
public:
    using TouchableGameComponentView::TouchableGameComponentView;
    ~SkeletalCreatureView() override;

    DisplayObject* displayObject() const override;
    model::displayAnimation::IDisplayAnimation* displayAnimation() const override {
        return skeleton_.get();
    }

    void advanceTime(double seconds) override;
    void release() override;

protected:
    void createImage(bool centred) override;
    /// The name of the animation with which it stirs.
    virtual std::string idleAnimation() const = 0;

    /// Plays in place of what played before. `onComplete` is called, too, when it is cut off.
    void playOnce(const std::string& animation, Callback onComplete);
    void playLoop(const std::string& animation);

    /// Stirs once.
    void playIdle(Callback onComplete = {});
    /// Stirs from time to time: after so many seconds and up to half as many more, so that no two
    /// creatures keep in step.
    void startIdling(double seconds);
    void stopIdling();
    /// Calls as soon as it doesn't stir.
    void afterIdle(Callback call);

private:
    Ref<model::displayAnimation::IDisplayAnimation> skeleton_;
    double idlePeriod_ = 0;
    double sinceIdle_ = 0;
    bool idlePlaying_ = false;
    Signal<> idleEnded_;
};

}  // namespace view::games
