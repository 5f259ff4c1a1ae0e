#include "tutorial/model/tutorialTip/tutorial_tip.h"

#include "screens/utils/display/display_presentation.h"
#include "screens/utils/display/release_on_tap.h"
#include "story/model/diary/dialog_assets.h"
#include "ui/system_tutorial_tip.h"

namespace model::tutorialTip {
namespace {

/// A longer text is broken into lines, so that the bubble fits the narrowest screen.
constexpr double widestTipText = 1300;

}  // namespace

TipHandle::TipHandle(Ref<ui::system_tutorial_tip> clip, Container& layer, Ref<Clock> clock)
    : clip_(std::move(clip)), clock_(std::move(clock)) {
    layer.addChild(holder_);
}

void TipHandle::init() {
    holder_->setTouchable(false);
    holder_->addChild(clip_->clip());
    clip_->clip()->setVisible(false);
    showPortrait("fairy");
    presentation_ = hold(make<DisplayPresentation>(clip_->clip(), clock_));
    presentation_->setVisible(true);
    clock_->add(this);
}

TipHandle* TipHandle::text(const Ref<text::ITextItem>& text) {
    auto& field = *clip_->text();
    field.setAutoSize(TextField::AutoSize::Horizontal);
    field.setLocalizableText(text);
    if (field.width() > widestTipText) {
        field.setAutoSize(TextField::AutoSize::None);
        field.setWidth(widestTipText);
    }
    clip_->bubble()->validate();
    return this;
}

TipHandle* TipHandle::character(const diaryCharacters::ICharacter& speaker) {
    showPortrait(speaker.id());
    return this;
}

void TipHandle::showPortrait(const std::string& name) {
    for (const auto& each : clip_->character()->children()) each->setVisible(each->name() == name);
}

void TipHandle::release() {
    if (!destroyed()) presentation_->setVisible(false);
}

void TipHandle::advanceTime(double) {
    const bool gone =
        !presentation_->visible() && presentation_->state() == SmoothValueState::NOT_ACTIVE;
    if (gone || !holder_->stage()) return destroy();

    const double screenWidth = holder_->parent()->width();
    holder_->setX((screenWidth - clip_->bubble()->x() - clip_->bubble()->width()) / 2);
}

void TipHandle::onDestroy() {
    clock_->remove(this);
    holder_->removeFromParent(true);
}

Ref<ITipHandle> TutorialTip::display() {
    return make<TipHandle>(ui::system_tutorial_tip::create(injector_),
                           view_->windowsEffectsContainer(), view_->clock());
}

void TutorialTip::tell(const Ref<text::ITextItem>& text) {
    displayForAMoment()->text(text);
}

void TutorialTip::tell(const diary::DialogAsset& dialog) {
    if (dialog.replics().empty()) return;
    const diary::IReplic& line = *dialog.replics().front();
    displayForAMoment()->text(line.getText())->character(*line.character());
}

Ref<ITipHandle> TutorialTip::displayForAMoment() {
    const Ref<ITipHandle> tip = display();
    const auto untilTouched = make<ReleaseOnTap>(*view_->stage(), tip, /*orInTime=*/true);
    return tip;
}

}  // namespace model::tutorialTip
