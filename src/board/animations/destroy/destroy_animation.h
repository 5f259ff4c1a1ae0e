#pragma once

#include "board/animations/animation_factory.h"
#include "match3/destroyer/destroy_plan.h"

namespace view::games {

/// One hit on one item or board object. It lets the queue go on early and plays its tail under the
/// fall that follows; until the tail has ended it holds the queue's release, so that the board
/// keeps what was destroyed. Its cell view keeps it from its start and releases it after the move.
///
/// It completes once, whatever happens: one that fails to start is complete and holds nothing.
class DestroyAnimation : public CommandAnimation, public IAnimatable {
public:
    void stop() override;
    /// Gives the film back to its pool.
    void release() override;
    void advanceTime(double seconds) override;

protected:
    DestroyAnimation(const DestroyNode& node, const DestroyTarget& target, GameCellView& cellView,
                     IAnimationFactory& factory);

    /// Shows the hit. It leads to `report()`, at once or later.
    virtual void play() = 0;
    /// Lets the queue go on.
    virtual void report() { complete(); }

    /// Wraps a step that is called when something else has ended. If this animation has gone by
    /// then, the step isn't taken; if the step fails, the animation is complete.
    std::function<void()> later(std::function<void()> step);

    /// Both may be repeated. The hold ends with the animation at the latest.
    void holdRelease();
    void liftHold();

    /// Moves a picture that stands in the space of a view to the same place in a layer.
    static void place(DisplayObject& picture, const DisplayObject& view, Container& layer);
    /// Plays a film, or any other animation, and holds the release to its end. A film lets the
    /// queue go on after 40 % of its frames, anything else at its end, null at once.
    void playClip(Ref<IAnimation> clip);
    /// The film has ended and is hidden.
    virtual void onClipComplete() {}

    /// Plays the sound of an event for the target of that name; without such a target, the one for
    /// all.
    void sound(GameEventType event, std::string_view target) const;

    const DestroyNode node_;
    const DestroyTarget target_;
    const Ref<GameCellView> cellView_;
    IAnimationFactory& factory_;

private:
    void execute() final;
    void endClip();

    Ref<IAnimation> clip_;
    BaseFrameClip* film_ = nullptr;
    Ref<ISuspended> hold_;
};

}  // namespace view::games
