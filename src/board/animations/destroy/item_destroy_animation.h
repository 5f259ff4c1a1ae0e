#pragma once

#include "board/animations/destroy/destroy_animation.h"

namespace view::games {

class GameItemView;

/// The burst of one colour. While a goal wants that colour it plays unseen, in the same time, and
/// the item flies to the goal.
class BaseItemDestroyAnimation final : public BaseFrameClip {
public:
    BaseItemDestroyAnimation(GameItemType itemType, IAnimationFactory& factory, Frames textures,
                             double fps);

    void start(Completed onComplete = {}) override;

private:
    GameItemType itemType_;
    IAnimationFactory& factory_;
};

/// An item bursts: the one that the cell view shows when this is made.
class GameItemDestroyAnimation final : public DestroyAnimation {
public:
    GameItemDestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                             GameCellView& cellView, IAnimationFactory& factory);

private:
    void play() override;
    void onClipComplete() override;

    Ref<GameItemView> itemView_;
};

}  // namespace view::games
