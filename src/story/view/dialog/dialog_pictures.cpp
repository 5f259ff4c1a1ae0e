/*
 * Cross-fades a dialog's pictures and animates the thought bubble and the sun around them. A
 * setter just records what is wanted: it adds a new picture frame to a FadingPictures and marks
 * the one before as released. The visible change comes with advanceTime, which passes the time on
 * to the pictures and to the smooth values behind positions and alphas.
 */
#include "story/view/dialog/dialog_pictures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/display/easing.h"
#include "story/model/diaryCharacters/characters.h"

namespace view {

using model::diaryCharacters::CharacterAlign;
using model::displayImage::IImage;

model::displayImage::IImageHandle* FadingPictures::show(const Ref<IImage>& picture) {
    // The old picture stays in the list and fades while the new one comes, so several frames can
    // overlap when pictures change quickly.
    if (!items_.empty()) items_.back().released = true;
    if (!picture) return nullptr;
    const auto frame = make<Container>();
    frame->setAlpha(0);
    place_->addChild(frame);
    items_.push_back({frame, picture->display(frame.get())});
    return items_.back().picture.get();
}

void FadingPictures::advanceTime(double seconds) {
    constexpr double fadeSeconds = 0.5;
    for (const Item& item : items_) {
        // A picture that is still loading is clamped to alpha 0 and keeps its place, since removal
        // needs released as well. Once loaded, a tick of 0.1 seconds adds 0.2.
        const bool comes = !item.released && item.picture->loaded()->triggerValue();
        const double alpha = item.frame->alpha() + (comes ? seconds : -seconds) / fadeSeconds;
        item.frame->setAlpha(std::clamp(alpha, 0.0, 1.0));
        if (item.released && alpha <= 0) item.frame->removeFromParent(true);
    }
    std::erase_if(items_, [](const Item& item) { return !item.frame->parent(); });
}

// ---- The bubble.

DialogImageBubble::DialogImageBubble(const ui::dialog_window& clip)
    : clip_(clip), pictures_(clip.imageBubble_image()) {
    place();
}

void DialogImageBubble::setCurrentImage(const Ref<IImage>& picture) {
    auto* shown = pictures_.show(picture);
    if (!shown) return;
    const Rectangle box = clip_.imageBubble_image()->childByName("@bounds")->parentBounds();
    shown->fit(box, RectangleFitStragegy::FIT)->align(box, RectangleAlignStrategy::CENTER);
}

void DialogImageBubble::setCurrentCharacter(
    const Ref<model::diaryCharacters::ICharacter>& speaker) {
    speaker_ = speaker;
    // Without a speaker the last side is kept, so that a closing bubble goes back where it came
    // from.
    if (speaker) startX_ = speaker->characterAlign()->getX(100);
}

void DialogImageBubble::advanceTime(double seconds, bool shown, bool somebodyIsThere) {
    const bool wanted = shown && pictures_.wanted();
    const bool thought = wanted && speaker_;
    const bool tail =
        thought && speaker_->id() != model::diaryCharacters::CharacterAssetsList::NOBODY;
    bubble_->setActive(wanted);
    cloud_->setActive(thought);
    leftTail_->setActive(tail && speaker_->characterAlign() == CharacterAlign::LEFT);
    rightTail_->setActive(tail && speaker_->characterAlign() == CharacterAlign::RIGHT);

    time_ += seconds;
    pictures_.advanceTime(seconds);
    // The springs stand still until a speaker has arrived, but a bubble that is no longer wanted
    // closes without waiting for anybody.
    if (wanted && !somebodyIsThere) return;
    for (const auto& each : {bubble_, cloud_, leftTail_, rightTail_}) each->advanceTime(seconds);
    place();
}

void DialogImageBubble::place() {
    // At 0 the clouds lie at (startX_, 100); at 1 they are home and bob by up to 10 either way.
    const double out = easing::easeOutElastic(bubble_->position());
    const auto put = [&](DisplayObject* cloud, const Ref<SmoothValue>& seen, int phase) {
        // One phase step is a tenth of the full cycle, so the small, medium and big clouds bob
        // slightly out of step.
        const double bob = 10 * std::sin(time_ + phase * 0.2 * std::numbers::pi);
        cloud->setPosition(startX_ * (1 - out), 100 * (1 - out) + bob * out);
        cloud->setAlpha(seen->position());
    };
    put(clip_.imageBubble_cloudSmall_L(), leftTail_, -1);
    put(clip_.imageBubble_cloudSmall_R(), rightTail_, -1);
    put(clip_.imageBubble_cloudMedium_L(), leftTail_, 0);
    put(clip_.imageBubble_cloudMedium_R(), rightTail_, 0);
    put(clip_.imageBubble_cloudBig(), cloud_, 1);
}

// ---- The large picture.

DialogImageBig::DialogImageBig(const ui::dialog_window& clip)
    : sun_(*clip.imageBig_background()), pictures_(clip.imageBig_image()) {
    sun_.setAlpha(0);
}

void DialogImageBig::setImage(const Ref<IImage>& picture, bool showBackground) {
    if (auto* shown = pictures_.show(picture)) shown->pivot(make<PointByRatio>(0.5, 0.5));
    // Without a picture the sun goes too, whatever showBackground says.
    background_->setActive(picture && showBackground);
}

void DialogImageBig::advanceTime(double seconds) {
    pictures_.advanceTime(seconds);
    if (background_->advanceTime(seconds)) sun_.setAlpha(background_->position());
}

}  // namespace view
