/*
 * Holds what component views share, in three steps. The base keeps one picture and hides it for a
 * destroy animation; the touchable kind carries attached objects along when it moves; the
 * multilevel kind keeps a stack of pictures, the top one in image() and the rest in lowerImages_
 * from the bottom up. A hit takes one picture off the stack, and increaseLevelTo() builds it up
 * again.
 */
#include "view/games/components/game_component_view.h"

#include <algorithm>

namespace view::games {

// ---- What all have in common.

GameComponentView::GameComponentView(const GameComponentViewParams& params)
    : component_(params.component),
      currentLevel_(params.level),
      resources_(params.resources),
      animationFactory_(params.animationFactory) {
    setTouchable(false);
}

void GameComponentView::createImage(bool centred) {
    addImage(resources_.getComponentImage(component_->id(), centred));
}

void GameComponentView::addImage(Ref<BoardImage> image) {
    addChild(image);
    setImage(std::move(image));
}

void GameComponentView::onDestroyAnimationAdded() {
    if (DisplayObject* shown = displayObject()) shown->setVisible(false);
    hideHelpImage();
}

void GameComponentView::release() {
    TouchableView::release();
    if (image()) image()->release();
    setImage(nullptr);
}

// ---- Those that can be touched.

TouchableGameComponentView::TouchableGameComponentView(const GameComponentViewParams& params)
    : GameComponentView(params) {
    setTouchable(true);
}

void TouchableGameComponentView::createImage(bool centred) {
    addImage(resources().getComponentImage(idOf(component().params()), centred));
}

void TouchableGameComponentView::setX(double newX) {
    // Attached objects move by the same distance: when the view goes from 70 to 140, they go 70
    // on. The distance is taken before the base changes x(). Once the view has been added to a
    // parent, its old x() is no measure, so the next call moves them by 0.
    const double way = std::exchange(staleX_, false) ? 0 : newX - x();
    GameComponentView::setX(newX);
    for (const Ref<DisplayObject>& each : attached_) each->setX(each->x() + way);
}

void TouchableGameComponentView::setY(double newY) {
    const double way = std::exchange(staleY_, false) ? 0 : newY - y();
    GameComponentView::setY(newY);
    for (const Ref<DisplayObject>& each : attached_) each->setY(each->y() + way);
}

void TouchableGameComponentView::attachDisplayObject(const Ref<DisplayObject>& object) {
    // A second entry would make the object move twice as far as the view.
    if (std::ranges::find(attached_, object) != attached_.end()) return;
    attached_.push_back(object);
    if (added_.connected()) return;
    added_ = on(DisplayEvent::Type::Added, this, [this](const DisplayEvent& event) {
        // The event may also come from a child added inside this view, which doesn't make the
        // view's own position stale.
        if (event.target == this) staleX_ = staleY_ = true;
    });
}

void TouchableGameComponentView::dettachDisplayObject(DisplayObject* object) {
    std::erase_if(attached_, [object](const Ref<DisplayObject>& each) { return each == object; });
    if (!attached_.empty()) return;
    added_.remove();
    staleX_ = staleY_ = false;
}

// ---- Those of several layers.

std::string MultilevelGameComponentView::layerId(int level) const {
    return std::string(component().name()) + std::to_string(level);
}

void MultilevelGameComponentView::createImage(bool centred) {
    // Kept for the layers that increaseLevelTo() adds later.
    centred_ = centred;
    addLayers(currentLevel());
}

void MultilevelGameComponentView::addLayers(int level) {
    // Each pass puts the next picture on top. Going from one layer to level 3 loads layers 2 and
    // 3, pushes 1 and 2 to lowerImages_ and ends with 3 in image().
    while (layerCount() < level) {
        Ref<BoardImage> layer = resources().getComponentImage(layerId(layerCount() + 1), centred_);
        if (image()) {
            image()->setVisible(showsLowerLayers());
            lowerImages_.emplace_back(image());
        }
        addImage(std::move(layer));
    }
}

void MultilevelGameComponentView::increaseLevelTo(int level) {
    const int count = layerCount();
    // The new level must lie above the present count; an equal one is refused, too.
    if (level <= count) {
        throw RangeError(
            format("%s:: Запрошен некорректный уровень компонента. Ожидался в "
                   "диапазоне [%s; %s]. Получен: %s",
                   toString(), count + 1, component().specification().levelsCount, level));
    }
    // A hit may have taken the picture off meanwhile.
    if (image() && !image()->parent()) addChild(image());
    addLayers(level);
    setCurrentLevel(level);
}

DisplayObject* MultilevelGameComponentView::getImageForLevel(int level) const {
    // Levels count from 1 at the bottom. With two lower pictures the count is 3: level 3 is
    // image() and level 1 is lowerImages_[0].
    const int count = static_cast<int>(lowerImages_.size()) + 1;
    if (level < 1 || level > count) {
        throw RangeError(
            format("%s:: Запрошен некорректный уровень компонента. Ожидался в "
                   "диапазоне [%s; %s]. Получен: %s",
                   toString(), 1, count, level));
    }
    return level == count ? image() : lowerImages_[static_cast<size_t>(level - 1)].get();
}

std::vector<Ref<Object>> MultilevelGameComponentView::onDestroyerApplied(
    DestroyerType, const DestroyTarget& target) {
    std::vector<Ref<Object>> released;
    // The old top is handed back unreleased; from here on the caller has to see to it.
    if (image()) released.emplace_back(image());
    Ref<BoardImage> next;
    if (!lowerImages_.empty()) {
        next = std::move(lowerImages_.back());
        lowerImages_.pop_back();
        // It may have been hidden by addLayers() when another layer was put on top.
        next->setVisible(true);
    }
    // When the last layer goes, next is null and image() becomes empty.
    setImage(std::move(next));
    setCurrentLevel(target.targetComponentLevelAfterDestroy);
    return released;
}

void MultilevelGameComponentView::release() {
    // The base class releases the top picture, which leaves the lower ones to this method.
    TouchableGameComponentView::release();
    for (const Ref<BoardImage>& each : lowerImages_) each->release();
    lowerImages_.clear();
}

}  // namespace view::games
