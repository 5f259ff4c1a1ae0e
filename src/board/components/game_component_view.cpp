/*
 * Builds what a board object shows, keeps it in place and gives it back on release. The base holds
 * one picture and one idle animation. Marks choose between these two, and touchable views carry
 * attached objects along when they move. Layered views keep the top picture as image() and the
 * others in a list: a new level pushes the old top onto its end, and a hit takes the next top from
 * there.
 */
#include "board/components/game_component_view.h"

#include <algorithm>

#include "board/animations/animation_factory.h"
#include "board/animations/component_default_animation.h"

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
    releaseImage();
    releaseDefaultAnimation();
    TouchableView::release();
}

IAnimation* GameComponentView::defaultAnimation() const {
    return defaultAnimation_.get();
}

void GameComponentView::addDefaultAnimation() {
    defaultAnimation_ = animationFactory_->getComponentDefaultAnimation(component_->save());
    addChildAt(&defaultAnimation_->displayObject(), 0);
    defaultAnimation_->start();
}

void GameComponentView::releaseDefaultAnimation() {
    if (!defaultAnimation_) return;
    // The field is cleared before the animation is given back, so a second call finds nothing to
    // release.
    animationFactory_->releaseComponentDefaultAnimation(*std::exchange(defaultAnimation_, nullptr));
}

void GameComponentView::releaseImage() {
    if (image()) image()->release();
    setImage(nullptr);
}

Clock& GameComponentView::clock() const {
    return animationFactory_->clock();
}

void GameComponentView::playSound(GameEventType event) const {
    // A sound that fails must not keep anybody waiting for what it goes with.
    uncaught::guard([&] {
        animationFactory_->eventDispatcher().dispatchEvent(
            event, find<GameEventTargetType>(component_->name()));
    });
}

ICommand::Completed GameComponentView::whileThere(Callback call) {
    return [self = Weak(this), call = std::move(call)](ICommand&) {
        if (self && call) call();
    };
}

void GameComponentView::giveBack(Ref<BoardImage>& picture) const {
    if (picture) std::exchange(picture, nullptr)->release();
}

void GameComponentView::giveBack(Ref<BaseFrameClip>& clip) const {
    if (clip) animationFactory_->releaseAnimation(*std::exchange(clip, nullptr));
}

Ref<Container> GameComponentView::addCentredContainer() {
    Ref<Container> container = make<Container>();
    container->setPosition(cellCentre());
    addChild(container);
    return container;
}

void GameComponentView::putInto(Container& container, const Ref<DisplayObject>& part) {
    part->setPosition(0, 0);
    container.addChild(part);
}

void GameComponentView::spanBlock(DisplayObject& picture) const {
    const std::vector<CellPosition>& cells = component_->params().cells;
    // The list must not be empty, and must begin with the top left cell and end with the bottom
    // right one. From row 4, column 2 to row 5, column 4 there are 3 columns and 2 rows, so the
    // picture sits 1.5 cell widths and 1 cell height from the corner.
    const int columns = cells.back().columnIndex - cells.front().columnIndex + 1;
    const int rows = cells.back().rowIndex - cells.front().rowIndex + 1;
    picture.setPosition(cellCentre().x * columns, cellCentre().y * rows);
    picture.setTouchable(false);
}

// ---- Marks.

void SpecialCellGameComponentView::createImage(bool centred) {
    const bool moves = showIdle_ && animationFactory();
    // Without a film the picture is made even if showImage_ is false, so that the mark still
    // shows.
    if (showImage_ || !moves) GameComponentView::createImage(centred);
    if (moves) addDefaultAnimation();
}

// ---- Those that can be touched.

TouchableGameComponentView::TouchableGameComponentView(const GameComponentViewParams& params)
    : GameComponentView(params) {
    setTouchable(true);
}

void TouchableGameComponentView::createImage(bool centred) {
    addImage(resources().getComponentImage(idOf(component().params()), centred));
}

DisplayObject* TouchableGameComponentView::hitTest(const Point& point) {
    const Rectangle cell{0, 0, resources().cellWidth(), resources().cellHeight()};
    return cell.contains(point) ? GameComponentView::hitTest(point) : nullptr;
}

void TouchableGameComponentView::setX(double newX) {
    // Attached objects move by the difference and so keep their distance: a step from 100 to 130
    // shifts each by 30. The first value after a change of container shifts them by 0 and uses up
    // the flag. The axes have a flag each because they are set one at a time.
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
    // An object listed twice would move twice as far as the view.
    if (std::ranges::find(attached_, object) != attached_.end()) return;
    attached_.push_back(object);
    if (added_.connected()) return;
    added_ = on(DisplayEvent::Type::Added, this, [this](const DisplayEvent& event) {
        // An Added event with another target, such as a picture put into this view, says nothing
        // about the view's own coordinates.
        if (event.target == this) staleX_ = staleY_ = true;
    });
}

void TouchableGameComponentView::dettachDisplayObject(DisplayObject* object) {
    std::erase_if(attached_, [object](const Ref<DisplayObject>& each) { return each == object; });
    if (!attached_.empty()) return;
    // A flag left set here would swallow the first move of whatever is attached next.
    added_.remove();
    staleX_ = staleY_ = false;
}

// ---- Those of several layers.

void MultilevelGameComponentView::createImage(bool centred) {
    // Kept for the layers that increaseLevelTo adds later, so that they line up with the first
    // ones.
    centred_ = centred;
    addLayers(currentLevel());
}

void MultilevelGameComponentView::addLayers(int level) {
    GameComponentParams params = component().params();
    // Begins above the layers already there, and each new one pushes the former top into
    // lowerImages_. From none to level 3, pictures 1 and 2 end up in the list and 3 becomes
    // image().
    for (params.level = layerCount() + 1; params.level <= level; ++params.level) {
        Ref<BoardImage> layer = resources().getComponentImage(idOf(params), centred_);
        if (image()) {
            image()->setVisible(showsLowerLayers());
            lowerImages_.emplace_back(image());
        }
        addImage(std::move(layer));
    }
}

void MultilevelGameComponentView::increaseLevelTo(int level) {
    const int count = layerCount();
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
    const int count = static_cast<int>(lowerImages_.size()) + 1;
    if (level < 1 || level > count) {
        throw RangeError(
            format("%s:: Запрошен некорректный уровень компонента. Ожидался в "
                   "диапазоне [%s; %s]. Получен: %s",
                   toString(), 1, count, level));
    }
    // With two lower pictures, levels 1 and 2 are entries 0 and 1 of the list and level 3 is
    // image(). When all layers have gone, level 1 is still accepted and gives null.
    return level == count ? image() : lowerImages_[static_cast<size_t>(level - 1)].get();
}

std::vector<Ref<Object>> MultilevelGameComponentView::onDestroyerApplied(
    DestroyerType, const DestroyTarget& target) {
    std::vector<Ref<Object>> released;
    // The picture isn't released here but handed to the caller, and this reference holds it once
    // setImage has put the next one, or null after the last layer, in its place.
    if (image()) released.emplace_back(image());
    Ref<BoardImage> next;
    if (!lowerImages_.empty()) {
        next = std::move(lowerImages_.back());
        lowerImages_.pop_back();
        next->setVisible(true);
    }
    setImage(std::move(next));
    setCurrentLevel(target.targetComponentLevelAfterDestroy);
    return released;
}

void MultilevelGameComponentView::release() {
    TouchableGameComponentView::release();
    // The base releases only the top picture, so the lower ones are given back here.
    for (const Ref<BoardImage>& each : lowerImages_) each->release();
    lowerImages_.clear();
}

}  // namespace view::games
