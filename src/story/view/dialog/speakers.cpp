/*
 * Moves the speakers of a dialog in and out on two sides. DialogOrderView picks the side by the
 * character's alignment, the side keeps one current handle and a list of leaving ones, and each
 * handle turns passing time into position, alpha and scale. A handle also holds the window on the
 * stage from its making to its destruction, so the window waits for those still sliding out.
 */
#include "story/view/dialog/speakers.h"

#include <algorithm>

#include "screens/model/displayImage/just_image.h"
#include "utils/trigger/on_triggered.h"

namespace view {
namespace {

using model::diaryCharacters::CharacterAlign;
using model::diaryCharacters::ICharacter;
using model::displayImage::IImage;

constexpr double SLIDE_DISTANCE = 500;
constexpr double SLIDE_SECONDS = 0.25;
constexpr double LISTENER_SCALE = 0.925;
// Stepping back from 1 to 0.925 takes 0.075 / 0.5 = 0.15 seconds.
constexpr double SCALE_PER_SECOND = 0.5;

}  // namespace

// ---- One appearance.

void CharacterImageHandle::init() {
    figure_->setVisible(false);
    place_->addChild(figure_);
}

void CharacterImageHandle::show(const Ref<IImage>& picture, const std::string& state) {
    if (picture_) picture_->release();
    picture_ = picture->display(figure_.get());
    // A figure is drawn standing on its origin; a still picture has its own in a corner.
    if (cast<model::displayImage::JustImage>(picture)) picture_->pivot(make<PointByRatio>(0.5, 1));
    onTriggered(picture_.get(), picture_->loaded(),
                [shown = picture_.get(), state] { shown->setState(state); });
}

bool CharacterImageHandle::advanceTime(double seconds, bool visible, bool current) {
    // Loading matters just at the start: a speaker who is already partly in isn't sent out while
    // his next pose loads.
    const bool comes = visible && (position_ > 0 || picture_->loaded()->triggerValue());
    position_ = std::clamp(position_ + (comes ? seconds : -seconds) / SLIDE_SECONDS, 0.0, 1.0);
    scale_ =
        std::clamp(scale_ + (current ? seconds : -seconds) * SCALE_PER_SECOND, LISTENER_SCALE, 1.0);
    figure_->setVisible(position_ > 0);
    figure_->setAlpha(position_);
    figure_->setX(outsideX_ * (1 - position_));
    figure_->setScale(scale_);
    return position_ > 0;
}

void CharacterImageHandle::onDestroy() {
    if (picture_) picture_->release();
    figure_->removeFromParent(true);
    // Comes last, since letting go of the window may end it, and the figure is off the stage by
    // then.
    window_->release();
}

// ---- A side.

void CharacterImage::update(const Ref<ICharacter>& character, const Ref<IImage>& picture,
                            const std::string& state, IWindowHandle& window) {
    // The same speaker keeps his handle and place and just changes his picture. Somebody else gets
    // a new handle, while the old one slides out beside it.
    if (character != character_) {
        release();
        character_ = character;
        speaker_ =
            make<CharacterImageHandle>(place_, outsideX_, window.suspendForRemoveFromStage(place_));
    }
    speaker_->show(picture, state);
}

void CharacterImage::release() {
    character_ = nullptr;
    // The exchange empties speaker_, so repeated calls, as come with each tick without a speaker,
    // add nobody twice.
    if (speaker_) leaving_.push_back(std::exchange(speaker_, nullptr));
}

void CharacterImage::advanceTime(double seconds, bool visible, bool current) {
    if (speaker_) speaker_->advanceTime(seconds, visible, current);
    // The last who goes may take the window along, so nobody ends before the list is in order.
    for (const Ref<CharacterImageHandle>& each : std::exchange(leaving_, {})) {
        // Those who are out aren't put back, and are let go after the loop.
        if (each->advanceTime(seconds, false, current)) leaving_.push_back(each);
    }
}

// ---- Both.

DialogOrderView::DialogOrderView(Container* left, Container* right, Ref<IWindowHandle> window)
    : window_(std::move(window)),
      left_(left, CharacterAlign::LEFT->getX(SLIDE_DISTANCE)),
      right_(right, CharacterAlign::RIGHT->getX(SLIDE_DISTANCE)) {}

void DialogOrderView::setCharacter(const Ref<ICharacter>& character, const Ref<IImage>& picture,
                                   const std::string& state) {
    leftSpeaks_ = character->characterAlign() == CharacterAlign::LEFT;
    (leftSpeaks_ ? left_ : right_).update(character, picture, state, *window_);
}

void DialogOrderView::release() {
    left_.release();
    right_.release();
}

void DialogOrderView::advanceTime(double seconds) {
    left_.advanceTime(seconds, visible_, leftSpeaks_);
    right_.advanceTime(seconds, visible_, !leftSpeaks_);
}

}  // namespace view
