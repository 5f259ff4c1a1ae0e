#include "board/animations/destroy/item_destroy_animation.h"

#include "board/field/game_cell_view.h"
#include "board/screen/task_views.h"

namespace view::games {

BaseItemDestroyAnimation::BaseItemDestroyAnimation(GameItemType itemType,
                                                   IAnimationFactory& factory, Frames textures,
                                                   double fps)
    : BaseFrameClip(&factory.clock(), std::move(textures), fps),
      itemType_(itemType),
      factory_(factory) {}

void BaseItemDestroyAnimation::start(Completed onComplete) {
    BaseFrameClip::start(std::move(onComplete));
    if (!parent() || !factory_.goalWants(nameOf(itemType_))) return;
    setVisible(false);
    factory_.updateGoal({.taskID = std::string(nameOf(itemType_)),
                         .flyObject = true,
                         .flyGlobalStartPosition = parent()->localToGlobal({x(), y()})});
}

GameItemDestroyAnimation::GameItemDestroyAnimation(const DestroyNode& node,
                                                   const DestroyTarget& target,
                                                   GameCellView& cellView,
                                                   IAnimationFactory& factory)
    : DestroyAnimation(node, target, cellView, factory), itemView_(cellView.itemView()) {}

void GameItemDestroyAnimation::play() {
    const Ref<BaseFrameClip> burst = factory_.getItemDestroyFrameClip(itemView_->itemType());
    place(*burst, *itemView_, *factory_.layers().bottom);
    factory_.stopEffect(*itemView_->displayObject());
    itemView_->onDestroyAnimationAdded();
    sound(GameEventType::DESTROY, nameOf(itemView_->itemType()));
    playClip(burst);
}

void GameItemDestroyAnimation::onClipComplete() {
    itemView_->onDestroyerApplied(node_.destroyerType, target_);
}

}  // namespace view::games
