/*
 * Keeps the layout rules of a picture and applies them whenever there is content to lay out. The
 * layout calls store their rule and run update, which does nothing until activate has brought the
 * content. The handle points weakly at its container, while the container's callback owns the
 * handle. So whichever ends first takes the other along, by release from one side and dispose from
 * the other.
 */
#include "screens/model/displayImage/image_container.h"

#include <cmath>

namespace model::displayImage {

void ImageContainer::activate(const Ref<DisplayObject>& content) {
    if (content != content_) {
        if (content_) content_->removeFromParent(true);
        content_ = content;
        addChild(content);
    }
    // What the last layout did to this content has to go before it is measured, or contentBounds_
    // would hold the laid out size instead of the natural one.
    content->setScale(1);
    content->setPosition(0, 0);
    content->setPivot(0, 0);
    contentBounds_ = content->parentBounds();
    update();
}

void ImageContainer::fit(const Rectangle& rectangle, IRectangleFitStragegy* strategy) {
    fitBox_ = rectangle;
    fit_ = strategy;
    align_ = nullptr;
    wanted_ = {};
    update();
}

void ImageContainer::pivot(Ref<IPointInRect> point) {
    pivot_ = std::move(point);
    align_ = nullptr;
    wanted_ = {};
    update();
}

void ImageContainer::align(const Rectangle& rectangle, IRectangleAlignStrategy* strategy) {
    alignBox_ = rectangle;
    align_ = strategy;
    pivot_ = nullptr;
    wanted_ = {};
    update();
}

void ImageContainer::withBounds(IRectangleFitStragegy* fitting, IRectangleAlignStrategy* aligning) {
    align_ = nullptr;
    pivot_ = nullptr;
    // Only noted here, because the rectangle is looked up when there is content. If the place has
    // none by then, the wish is dropped and the earlier fit_ stays in force.
    wanted_ = {fitting ? fitting : RectangleFitStragegy::FIT,
               aligning ? aligning : RectangleAlignStrategy::CENTER};
    update();
}

void ImageContainer::takeBounds() {
    const auto wanted = std::exchange(wanted_, {});
    const DisplayObject* box = parent() ? parent()->childByName("@bounds") : nullptr;
    if (!box) return;
    fit_ = wanted.fit;
    align_ = wanted.align;
    fitBox_ = {0, 0, box->width(), box->height()};
    alignBox_ = {box->x(), box->y(), box->width(), box->height()};
    // Puts the top left corner of the content at the aligned position: for bounds that begin at
    // -10, -5, update works out the pivot -10, -5.
    pivot_ = make<PointByRatio>(0, 0);
}

void ImageContainer::update() {
    if (!content_) return;
    if (wanted_.fit) takeBounds();

    // Empty bounds would lead to a division by zero, so such content keeps the scale 1. Content of
    // 200 by 100 that the strategy sizes to 100 by 50 gets 0.5 both ways.
    const bool fitted = fit_ && !contentBounds_.empty();
    const Rectangle size = fitted ? fit_->apply(fitBox_, contentBounds_) : contentBounds_;
    content_->setScaleX(fitted ? size.width / contentBounds_.width : 1);
    content_->setScaleY(fitted ? size.height / contentBounds_.height : 1);

    // A pivot lies in the content's own space, whatever size that is shown at.
    Point pivot;
    if (pivot_) {
        pivot = pivot_->get(contentBounds_.width, contentBounds_.height) +
                Point{contentBounds_.x, contentBounds_.y};
    }
    content_->setPivot(std::isnan(pivot.x) ? 0 : pivot.x, std::isnan(pivot.y) ? 0 : pivot.y);

    if (align_) {
        const Rectangle place = align_->apply(alignBox_, size);
        content_->setPosition(place.x, place.y);
    }
    resized();
}

void ImageContainer::dispose() {
    // The callback doubles as the mark that this has not run yet. It releases the handle, whose
    // onDestroy calls dispose again, and that nested call returns here.
    if (!onDispose_) return;
    // First, so that nobody hears of the content's end and shows something else.
    std::exchange(onDispose_, nullptr)();
    content_ = nullptr;
    Container::dispose();
    removeChildren();
}

void ImageContainer::onDestroy() {
    Container::onDestroy();
    dispose();
}

// ---- Handles.

void ImageHandle::init() {
    const auto node = make<ImageContainer>([self = Ref(this)] { self->release(); });
    node_ = node;
    place_->addChild(node);
}

void ImageHandle::onDestroy() {
    // Emptying node_ first turns show and the layout calls into no-ops. The local Ref keeps the
    // container alive while its parent lets go of it.
    if (const Ref<ImageContainer> node = std::exchange(node_, {}).get()) {
        node->removeFromParent();
        node->dispose();
    }
}

void ImageHandle::show(const Ref<DisplayObject>& content) {
    if (!node_) return;
    // The content goes in before anybody is told, so listeners find it laid out.
    node_->activate(content);
    loaded_->release();
    changed_.dispatch();
}

IImageHandle* ImageHandle::fit(const Rectangle& rectangle, IRectangleFitStragegy* strategy) {
    if (ImageContainer* node = layout()) node->fit(rectangle, strategy);
    return this;
}

IImageHandle* ImageHandle::pivot(Ref<IPointInRect> point) {
    if (ImageContainer* node = layout()) node->pivot(std::move(point));
    return this;
}

IImageHandle* ImageHandle::align(const Rectangle& rectangle, IRectangleAlignStrategy* strategy) {
    if (ImageContainer* node = layout()) node->align(rectangle, strategy);
    return this;
}

IImageHandle* ImageHandle::withBounds(IRectangleFitStragegy* fitting,
                                      IRectangleAlignStrategy* aligning) {
    if (ImageContainer* node = layout()) node->withBounds(fitting, aligning);
    return this;
}

}  // namespace model::displayImage
