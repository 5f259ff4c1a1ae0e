#pragma once

#include <string>
#include <vector>

#include "platform/core/observable.h"
#include "platform/display/clock.h"
#include "screens/model/displayImage/no_image.h"

namespace model {
class GameAssets;
}

namespace model::displayImage {

// Pictures that are one picture now and another one later. Each new one is sized and placed as its
// handle was told.

/// Shows whatever it is given: the sign of a toggle, an icon that comes later.
class ImageProxy final : public TransientImage {
public:
    explicit ImageProxy(Ref<IImage> image = nullptr) { setImage(std::move(image)); }

    /// Null is `NoImage`.
    const Ref<IImage>& image() const { return image_->value(); }
    void setImage(Ref<IImage> image) { image_->setValue(image ? image : NoImage::INSTANCE); }

    Ref<IImageHandle> display(Container* place) override;
    std::string toString() const override { return "ImageProxy(" + image()->toString() + ")"; }

private:
    const Ref<ObservableValue<Ref<IImage>>> image_ = make<ObservableValue<Ref<IImage>>>();
};

/// Shows the picture that a property of some object holds.
class ImageProxyFromProperty final : public TransientImage {
public:
    ImageProxyFromProperty(Ref<INotifyPropertyChanged> target, std::string property)
        : target_(std::move(target)), property_(std::move(property)) {}

    Ref<IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object*) override { return NoSuspended::INSTANCE; }

private:
    const Ref<INotifyPropertyChanged> target_;
    const std::string property_;
};

/// Shows the file that a changing text names.
class ImageFromValue final : public TransientImage {
public:
    ImageFromValue(Ref<GameAssets> loader, Ref<ObservableValue<std::string>> source)
        : loader_(std::move(loader)), source_(std::move(source)) {}

    Ref<IImageHandle> display(Container* place) override;

private:
    const Ref<GameAssets> loader_;
    const Ref<ObservableValue<std::string>> source_;
};

/// Shows its pictures in turn: the wishes of the pet. It moves on only while somebody displays it.
class SlideShowImage final : public TransientImage, public IAnimatable {
public:
    SlideShowImage(Ref<Clock> clock, double seconds)
        : clock_(std::move(clock)), seconds_(seconds) {}

    /// `bindingObject` is what the picture stands for.
    void addImage(const Ref<IImage>& image, Ref<Object> bindingObject = nullptr);
    /// Tells whether it was there. When it is the one that is shown, the next one follows at once.
    bool removeImage(const IImage* image);
    /// The `bindingObject` of the picture that is shown.
    Object* currentBindingObject() const;
    /// Another picture is shown, or none any more.
    Signal<> onChanged;

    Ref<IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object*) override { return NoSuspended::INSTANCE; }
    void advanceTime(double seconds) override;

private:
    struct Slide {
        Ref<IImage> image;
        Ref<Object> bindingObject;
    };

    void show(size_t position);

    const Ref<Clock> clock_;
    const double seconds_;
    std::vector<Slide> slides_;
    size_t position_ = 0;
    double passed_ = 0;
    int displays_ = 0;
    const Ref<ObservableValue<Ref<IImage>>> shown_ = make<ObservableValue<Ref<IImage>>>();
};

}  // namespace model::displayImage
