#pragma once

#include <vector>

#include "screens/utils/tween/smooth_value.h"
#include "story/model/diaryCharacters/character.h"
#include "ui/dialog_window.h"

namespace view {

/// A place whose pictures fade into each other.
class FadingPictures {
public:
    explicit FadingPictures(Container* place) : place_(place) {}

    /// Null fades to nothing. What is returned is there to be sized and placed.
    model::displayImage::IImageHandle* show(const Ref<model::displayImage::IImage>& picture);
    bool wanted() const { return !items_.empty() && !items_.back().released; }
    void advanceTime(double seconds);

private:
    struct Item {
        Ref<Container> frame;
        Ref<model::displayImage::IImageHandle> picture;
        bool released = false;
    };

    Container* const place_;
    std::vector<Item> items_;
};

/// The thought bubble. It springs out of the speaker's side, and then bobs.
class DialogImageBubble {
public:
    explicit DialogImageBubble(const ui::dialog_window& clip);

    void setCurrentImage(const Ref<model::displayImage::IImage>& picture);
    void setCurrentCharacter(const Ref<model::diaryCharacters::ICharacter>& speaker);
    /// A new bubble waits until somebody stands there to think it; `shown` is false while the whole
    /// dialog is hidden.
    void advanceTime(double seconds, bool shown, bool somebodyIsThere);

private:
    void place();

    const ui::dialog_window& clip_;
    FadingPictures pictures_;
    Ref<model::diaryCharacters::ICharacter> speaker_;
    /// Where it comes from, sideways.
    double startX_ = 0;
    double time_ = 0;
    const Ref<SmoothValue> bubble_ = make<SmoothValue>(false, 1.2);
    const Ref<SmoothValue> cloud_ = make<SmoothValue>();
    const Ref<SmoothValue> leftTail_ = make<SmoothValue>();
    const Ref<SmoothValue> rightTail_ = make<SmoothValue>();
};

/// The large picture, and the sun behind it.
class DialogImageBig {
public:
    explicit DialogImageBig(const ui::dialog_window& clip);

    void setImage(const Ref<model::displayImage::IImage>& picture, bool showBackground);
    void advanceTime(double seconds);

private:
    DisplayObject& sun_;
    FadingPictures pictures_;
    const Ref<SmoothValue> background_ = make<SmoothValue>(false, 0.5);
};

}  // namespace view
