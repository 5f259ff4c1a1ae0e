#include "tutorial/model/tutorialTip/tutorial_tip.h"

#include <cmath>

#include "screens/utils/display/display_presentation.h"
#include "screens/utils/display/release_on_tap.h"
#include "story/model/diary/dialog_assets.h"
#include "ui/system_tutorial_tip.h"

namespace model::tutorialTip {
namespace {

/// A longer text is broken into lines, so that the bubble fits the narrowest screen.
constexpr double widestTipText = 1300;

/// Breaks the text into as few lines as it needs, all about as long, so that no single word is left
/// for the last one.
void breakEvenly(TextField& field) {
    const double box = field.height();
    const double whole = field.width();
    field.setAutoScale(false);
    field.setAutoSize(TextField::AutoSize::Vertical);
    field.setWidth(widestTipText);
    const double height = field.height();
    double width = whole / std::ceil(whole / widestTipText);
    const auto fits = [&] {
        field.setWidth(width);
        return field.height() <= height;
    };
    while (width < widestTipText && !fits()) width += 20;
    field.setAutoSize(TextField::AutoSize::None);
    field.setAutoScale(true);
    field.setWidth(std::min(width, widestTipText));
    field.setHeight(box);
}

}  // namespace

TipHandle::TipHandle(Ref<ui::system_tutorial_tip> clip, Container& layer, Ref<Clock> clock)
    : clip_(std::move(clip)), layer_(&layer), clock_(std::move(clock)) {}

void TipHandle::init() {
    layer_->addChild(holder_);
    holder_->setTouchable(false);
    holder_->addChild(clip_->clip());
    clip_->clip()->setVisible(false);
    showPortrait("fairy");
    presentation_ = hold(make<DisplayPresentation>(clip_->clip(), clock_));
    presentation_->setVisible(true);
    clock_->add(this);
}

bool TipHandle::enabled() const {
    return presentation_->visible();
}

void TipHandle::setEnabled(bool enabled) {
    if (!released_) presentation_->setVisible(enabled);
}

TipHandle* TipHandle::text(const Ref<text::ITextItem>& text) {
    auto& field = *clip_->text();
    field.setAutoSize(TextField::AutoSize::Horizontal);
    field.setLocalizableText(text);
    if (field.width() > widestTipText) breakEvenly(field);
    clip_->bubble()->validate();
    return this;
}

TipHandle* TipHandle::character(const diaryCharacters::ICharacter& speaker) {
    showPortrait(speaker.id());
    return this;
}

TipHandle* TipHandle::presentation(Ref<view::IPresentationEffect> effect) {
    presentation_->presentation(std::move(effect));
    return this;
}

void TipHandle::showPortrait(const std::string& name) {
    for (const auto& each : clip_->character()->children()) each->setVisible(each->name() == name);
}

TipHandle* TipHandle::target(Ref<DisplayObject> object) {
    target_ = std::move(object);
    targetRect_.reset();
    return this;
}

TipHandle* TipHandle::targetRect(const Rectangle& place) {
    target_ = nullptr;
    targetRect_ = place;
    return this;
}

Rectangle TipHandle::getBoundsOf(const DisplayObject& object) const {
    return object.bounds(layer_.get());
}

TipHandle* TipHandle::keepClearOf(Ref<Container> board, std::vector<Rectangle> places) {
    board_ = std::move(board);
    kept_ = std::move(places);
    return this;
}

/// The left edge nearest to the wished one at which the tip covers as little as it can.
double TipHandle::leftBeside(double wished) const {
    if (!board_ || !board_->stage()) return wished;
    const Rectangle parts[] = {clip_->bubble()->bounds(clip_->clip()),
                               clip_->character()->parent()->bounds(clip_->clip())};
    const double last = getBoundsOf(*layer_->stage()).right() - parts[0].right();
    std::vector<Rectangle> reached;
    std::vector<double> choice{wished};
    for (const Rectangle& each : kept_) {
        const Point from = layer_->globalToLocal(board_->localToGlobal({each.x, each.y}));
        const Point to =
            layer_->globalToLocal(board_->localToGlobal({each.right(), each.bottom()}));
        if (from.y >= std::max(parts[0].bottom(), parts[1].bottom())) continue;
        reached.emplace_back(from.x, from.y, to.x - from.x, to.y - from.y);
        for (const Rectangle& part : parts) {
            for (const double left : {from.x - part.right(), to.x - part.x}) {
                if (left >= 0 && left <= last) choice.push_back(left);
            }
        }
    }
    return *std::ranges::min_element(choice, {}, [&](double left) {
        double covered = 0;
        for (const Rectangle& each : reached) {
            for (const Rectangle& part : parts) {
                const Rectangle moved{part.x + left, part.y, part.width, part.height};
                const Rectangle both = moved.intersection(each);
                if (!both.empty()) covered += both.width * both.height;
            }
        }
        return std::pair(std::round(covered), std::abs(left - wished));
    });
}

Rectangle TipHandle::place() const {
    if (target_ && target_->stage()) return getBoundsOf(*target_);
    return targetRect_.value_or(getBoundsOf(*layer_->stage()));
}

void TipHandle::release() {
    if (destroyed() || std::exchange(released_, true)) return;
    presentation_->setVisible(false);
}

void TipHandle::advanceTime(double) {
    const bool gone = released_ && presentation_->state() == SmoothValueState::NOT_ACTIVE;
    if (gone || !holder_->stage()) return destroy();

    const Rectangle above = place();
    holder_->setX(
        leftBeside(above.centre().x - clip_->bubble()->x() - clip_->bubble()->width() / 2));
}

void TipHandle::onDestroy() {
    released_ = true;
    clock_->remove(this);
    holder_->removeFromParent(true);
}

Ref<ITipHandle> TutorialTip::display(Container* container) {
    return make<TipHandle>(ui::system_tutorial_tip::create(injector_),
                           container ? *container : view_->windowsEffectsContainer(),
                           view_->clock());
}

void TutorialTip::tell(const Ref<text::ITextItem>& text) {
    displayForAMoment()->text(text);
}

void TutorialTip::tell(const diary::DialogAsset& dialog) {
    if (dialog.replics().empty()) return;
    const diary::IReplic& line = *dialog.replics().front();
    displayForAMoment()->text(line.getText())->character(*line.character());
}

void TutorialTip::advise(const std::string& dialog) {
    tell(*injector_.get<diary::DialogAssetsList>()->getAsset(dialog));
}

Ref<ITipHandle> TutorialTip::displayForAMoment() {
    const Ref<ITipHandle> tip = display();
    const auto untilTouched = make<ReleaseOnTap>(*view_->stage(), tip, /*orInTime=*/true);
    return tip;
}

TipFromDialogAsset::TipFromDialogAsset(const diary::DialogAsset& dialog, ITutorialTip& tips,
                                       Container* container)
    : lines_(dialog.replics()), tip_(tips.display(container)) {}

bool TipFromDialogAsset::next() {
    if (said_ >= lines_.size()) release();
    if (!tip_) return false;
    const diary::IReplic& line = *lines_[said_++];
    tip_->text(line.getText())->character(*line.character());
    return true;
}

}  // namespace model::tutorialTip
