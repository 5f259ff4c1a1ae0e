/*
 * Shows one coloured piece and recycles it through the level's pool. getGameItemView takes a
 * waiting view of the wanted type or makes one; release detaches the view and files it under its
 * type again. A reused view first passes through updateInstance, which restores its look.
 */
#include "board/field/game_item_view.h"

#include <algorithm>

namespace view::games {

GameItemView::GameItemView(GameItemType itemType, GameGuiResourceManager& resources,
                           GameObjectViewPool& pool)
    : itemType_(itemType), resources_(resources), pool_(&pool) {
    setImage(resources.getItemImage(itemType));
    addChild(image());
}

void GameItemView::showHelpImage() {
    // A picture once found is kept for later hints; where there is none, each call looks again.
    if (!helpImage_) helpImage_ = resources_.getHelpImage(*image());
    if (!helpImage_) return;
    helpImage_->setAlpha(0);
    addChild(helpImage_);
}

void GameItemView::hideHelpImage() {
    if (helpImage_) helpImage_->removeFromParent();
}

void GameItemView::onDestroyAnimationAdded() {
    // Hides only the inner picture; the view itself stays visible, unlike in onDestroyerApplied.
    image()->setVisible(false);
    hideHelpImage();
}

std::vector<Ref<Object>> GameItemView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    setVisible(false);
    return {};
}

void GameItemView::updateInstance() {
    image()->setVisible(true);
    image()->setAlpha(1);
    image()->setScale(1);
    image()->setRotation(0);
    image()->setPosition(resources_.cellWidth() / 2, resources_.cellHeight() / 2);
    hideHelpImage();
    setScale(1);
    setAlpha(1);
    setVisible(true);
    setTouchable(true);
}

void GameItemView::release() {
    // Leaving the parent may drop the last reference before the pool takes its own.
    const Ref<GameItemView> self = this;
    TouchableView::release();
    if (pool_) pool_->releaseGameItemView(*this);
}

Ref<GameItemView> GameObjectViewPool::getGameItemView(GameItemType itemType) {
    auto& free = free_[static_cast<size_t>(indexOf(itemType))];
    if (free.empty()) return make<GameItemView>(itemType, *resources_, *this);
    const Ref<GameItemView> view = std::move(free.back());
    free.pop_back();
    view->updateInstance();
    return view;
}

void GameObjectViewPool::releaseGameItemView(GameItemView& view) {
    auto& free = free_[static_cast<size_t>(indexOf(view.itemType()))];
    // A view listed twice would be handed out to two cells at once.
    if (std::ranges::find(free, &view, &Ref<GameItemView>::get) == free.end())
        free.push_back(&view);
}

void GameObjectViewPool::onDestroy() {
    for (auto& each : free_) each.clear();
}

}  // namespace view::games
