/*
 * Lets one handle show a succession of pictures, fed by an observable value, a property, a
 * changing text or a slide show. Each source ends up in setImage, which takes the old picture away
 * and displays the new one in a fresh inner container. Layout calls stay with the outer container,
 * so they carry over from picture to picture. A handle holds what feeds it, and those callbacks
 * point back to it without owning it.
 */
#include "screens/model/displayImage/image_proxy.h"

#include <algorithm>

#include "screens/model/displayImage/image_container.h"
#include "screens/model/displayImage/just_image.h"
#include "utils/binding/value_handle.h"

namespace model::displayImage {
namespace {

/// Holds the handle of one picture after another.
class ImageProxyHandle final : public ImageHandle {
public:
    explicit ImageProxyHandle(Container* place) : ImageHandle(place) {}

    /// What feeds this handle with pictures ends with it.
    using Object::hold;

    void follow(const Ref<ObservableValue<Ref<IImage>>>& image) {
        hold(image)->connectNow(this, [this, image = image.get()] { setImage(image->value()); });
    }

    void setImage(const Ref<IImage>& image) {
        if (image == image_) return;
        // Set before the signals below, since a listener may call setImage again from within them.
        image_ = image;
        if (takeAway()) {
            loaded_->release();
            changed_.dispatch();
        }
        // Whoever was told may have asked for something else.
        if (!image || image != image_ || inner_ || !node_) return;

        const auto content = make<Container>();
        inner_ = image->display(content.get());
        content_ = content;
        node_->activate(content);
        // Activating the same content again measures it anew, so the stored layout fits the new
        // size.
        resizing_ = inner_->changed().add(this, [this] { node_->activate(content_); });
        loading_ = onTriggered(this, inner_->loaded(), [this] { show(content_); });
    }

    bool setState(const std::string& name) override { return inner_ && inner_->setState(name); }

private:
    void onDestroy() override {
        // By the time listeners hear of the end, node_ is empty, so a setImage call from one of
        // them displays nothing.
        const bool shown = takeAway();
        ImageHandle::onDestroy();
        loaded_->release();
        if (shown) changed_.dispatch();
    }

    /// Takes the shown picture away. Tells whether there was any.
    bool takeAway() {
        if (!inner_) return false;
        // Both connections are cut before the release, because an ending handle may still release
        // its loaded trigger or dispatch changed, as JustImageHandle and this class do. That would
        // show the content that is being taken away.
        resizing_.remove();
        loading_->release();
        std::exchange(inner_, nullptr)->release();
        std::exchange(content_, nullptr)->removeFromParent(true);
        return true;
    }

    Ref<IImage> image_;
    Ref<IImageHandle> inner_;
    Ref<Container> content_;
    Slot resizing_;
    Ref<ISuspended> loading_ = NoSuspended::INSTANCE;
};

}  // namespace

Ref<IImageHandle> ImageProxy::display(Container* place) {
    const auto handle = make<ImageProxyHandle>(place);
    handle->follow(image_);
    return handle;
}

Ref<IImageHandle> ImageProxyFromProperty::display(Container* place) {
    const auto handle = make<ImageProxyHandle>(place);
    // The callback takes a bare pointer: a Ref would close a circle, as the handle holds the
    // ValueHandle that holds the callback.
    handle->hold(make<ValueHandle>(target_, property_, [shown = handle.get()](Ref<IImage> image) {
        shown->setImage(image ? image : NoImage::INSTANCE);
    }));
    return handle;
}

Ref<IImageHandle> ImageFromValue::display(Container* place) {
    const auto handle = make<ImageProxyHandle>(place);
    // The callback reads loader_ and source_ through this, so the image must live as long as the
    // handle.
    handle->hold(Ref(this));
    source_->connectNow(handle.get(), [this, shown = handle.get()] {
        shown->setImage(make<JustImage>(loader_, source_->value()));
    });
    return handle;
}

// ---- The slide show.

void SlideShowImage::addImage(const Ref<IImage>& image, Ref<Object> bindingObject) {
    slides_.push_back({image, std::move(bindingObject)});
    if (slides_.size() == 1) show(0);
}

bool SlideShowImage::removeImage(const IImage* image) {
    const auto found =
        std::ranges::find(slides_, image, [](const Slide& each) { return each.image.get(); });
    if (found == slides_.end()) return false;
    const auto index = static_cast<size_t>(found - slides_.begin());
    slides_.erase(found);
    // Keeps the same picture on show: with A, B, C and C shown at 2, removing A moves position_ to
    // 1. If C itself goes, show(2) is past the end and wraps to 0.
    if (index < position_) {
        --position_;
    } else if (index == position_) {
        show(index);
    }
    return true;
}

Object* SlideShowImage::currentBindingObject() const {
    return slides_.empty() ? nullptr : slides_[position_].bindingObject.get();
}

void SlideShowImage::show(size_t position) {
    passed_ = 0;
    position_ = position < slides_.size() ? position : 0;
    const Ref<IImage> image = slides_.empty() ? nullptr : slides_[position_].image;
    // A single slide comes round to itself here: its time starts again, but nobody is told.
    if (image == shown_->value()) return;
    shown_->setValue(image);
    onChanged.dispatch();
}

void SlideShowImage::advanceTime(double seconds) {
    passed_ += seconds;
    // Moves on by one slide at most, and the surplus is lost: with 3 seconds a slide and steps of
    // 2, the change comes at 4 and counting restarts from 0.
    if (passed_ > seconds_) show(position_ + 1);
}

Ref<IImageHandle> SlideShowImage::display(Container* place) {
    const auto handle = make<ImageProxyHandle>(place);
    // However many handles there are, the clock gets the show once, with the first, and loses it
    // with the last.
    if (displays_++ == 0) clock_->add(this);
    handle->hold(make<SuspendedWithCallback>([self = Ref(this)] {
        if (--self->displays_ == 0) self->clock_->remove(self.get());
    }));
    handle->follow(shown_);
    return handle;
}

}  // namespace model::displayImage
