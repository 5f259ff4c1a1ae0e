#pragma once

#include "screens/model/displayImage/image.h"

namespace model::displayImage {

/// A place that shows one picture at a time. The picture goes when the holder ends.
class DisplayImageHandle final : public virtual Object {
public:
    explicit DisplayImageHandle(Container* place) : place_(place) {}

    /// For this picture and all that follow.
    DisplayImageHandle* pivot(Ref<IPointInRect> point) {
        pivot_ = std::move(point);
        if (shown_) shown_->pivot(pivot_);
        return this;
    }
    /// Null shows nothing.
    DisplayImageHandle* displayImage(const Ref<IImage>& image) {
        if (shown_) std::exchange(shown_, nullptr)->release();
        if (image && place_ && !destroyed()) shown_ = image->display(place_.get())->pivot(pivot_);
        return this;
    }

protected:
    void onDestroy() override { displayImage(nullptr); }

private:
    const Weak<Container> place_;
    Ref<IPointInRect> pivot_;
    Ref<IImageHandle> shown_;
};

}  // namespace model::displayImage
