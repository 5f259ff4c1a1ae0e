/*
 * Wraps a picture to tie it to a trigger or to let it grow into view. The first hands out the
 * picture's own handle and releases it when the trigger turns false; the second puts the picture
 * into a container of its own and scales that.
 */
#include "screens/model/displayImage/image_wrappers.h"

#include "platform/display/tween.h"
#include "screens/model/displayImage/image_container.h"
#include "utils/trigger/on_triggered.h"

namespace model::displayImage {
namespace {

class ImageWithPresentationHandle final : public ImageHandle {
public:
    ImageWithPresentationHandle(Container* place, Ref<IImage> image, Ref<Clock> clock)
        : ImageHandle(place), image_(std::move(image)), clock_(std::move(clock)) {}

    void init() override {
        ImageHandle::init();
        // Keeps the picture out of sight until popUp, whenever its parts arrive.
        node_->setScale(0);
        IImageHandle* inner = hold(image_->display(node_.get()));
        inner->changed().add(this, [this] { changed_.dispatch(); });
        onTriggered(this, inner->loaded(), [this] { popUp(); });
    }

private:
    // Makes fit, pivot, align and withBounds throw.
    ImageContainer* layout() override { throw NotImplementsError(this, "layout"); }

    void popUp() {
        // The inner picture may report loaded while it is being taken down, when node_ is already
        // empty.
        if (!node_) return;
        const auto growth = make<Tween>(node_.get(), 0.7, easing::easeOutElastic);
        growth->scaleTo(1);
        clock_->add(growth);
        loaded_->release();
    }

    const Ref<IImage> image_;
    const Ref<Clock> clock_;
};

}  // namespace

Ref<IImageHandle> ImageWhileTriggered::display(Container* place) {
    // Read once: the handle of nothing doesn't watch the trigger, so a later true needs a new
    // display call.
    if (!trigger_->triggerValue()) return NoImage::display(place);
    const Ref<IImageHandle> handle = image_->display(place);
    // The wait ends with the handle.
    onTriggered(handle.get(), notTrue(trigger_), [shown = handle.get()] { shown->release(); });
    return handle;
}

Ref<IImageHandle> ImageWithPresentation::display(Container* place) {
    return make<ImageWithPresentationHandle>(place, image_, clock_);
}

}  // namespace model::displayImage
