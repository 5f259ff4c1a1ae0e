/*
 * Shows speech bubbles at the top of a layer and keeps them out of the way of given places. The
 * setters of a handle merely note text, target and places; on each clock tick `arrange` compares
 * them with the last layout and, after a change, tries shapes and positions. Release starts the
 * way out, and a later tick destroys the handle once that has ended. On top of this stand the tips
 * for a moment and the tip that says a dialog line by line.
 */
#include "tutorial/model/tutorialTip/tutorial_tip.h"

#include <algorithm>
#include <cmath>

#include "screens/utils/display/display_presentation.h"
#include "screens/utils/display/release_on_tap.h"
#include "story/model/diary/dialog_assets.h"
#include "ui/system_tutorial_tip.h"

namespace model::tutorialTip {
namespace {

/// A longer text is broken into lines, so that the bubble fits the narrowest screen.
constexpr double widestTipText = 1300;
/// Above and below the text together.
constexpr double margins = 20;
constexpr double usualHeight = 150;

/// Breaks the text into lines that are all about as long, so that no single word is left for the
/// last one.
void breakEvenly(TextField& field, int lines) {
    // Starts with the even share of the unbroken width and widens in steps of 20 until the height
    // suffices. A text 900 wide and 40 high on 3 lines may be 120 high and is tried at 300, 320,
    // 340 and so on. Auto scaling is off meanwhile, so that real sizes are measured.
    field.setAutoScale(false);
    field.setAutoSize(TextField::AutoSize::Both);
    const double most = field.height() * lines;
    double width = field.width() / lines;
    field.setAutoSize(TextField::AutoSize::Vertical);
    const auto fits = [&] {
        field.setWidth(width);
        return field.height() <= most;
    };
    while (!fits()) width += 20;
    field.setAutoSize(TextField::AutoSize::None);
    field.setAutoScale(true);
}

}  // namespace

TipHandle::TipHandle(Ref<ui::system_tutorial_tip> clip, Container& layer, Ref<Clock> clock)
    : clip_(std::move(clip)), layer_(&layer), clock_(std::move(clock)) {}

void TipHandle::init() {
    layer_->addChild(holder_);
    holder_->setTouchable(false);
    holder_->addChild(clip_->clip());
    // Hidden before the presentation takes over, so that the `setVisible(true)` below is a change
    // and brings the tip in.
    clip_->clip()->setVisible(false);
    showPortrait("fairy");
    presentation_ = hold(make<DisplayPresentation>(clip_->clip(), clock_));
    presentation_->setVisible(true);
    // From now on `advanceTime` does the layout; `onDestroy` takes the handle off the clock again.
    clock_->add(this);
}

bool TipHandle::enabled() const {
    return presentation_->visible();
}

void TipHandle::setEnabled(bool enabled) {
    // After a release the tip must not come back, since `advanceTime` waits for its way out to
    // end.
    if (!released_) presentation_->setVisible(enabled);
}

TipHandle* TipHandle::text(const Ref<text::ITextItem>& text) {
    clip_->text()->setLocalizableText(text);
    // `arrange` compares places, not texts, so a new text has to ask for a new layout itself.
    arranged_ = false;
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
    // Shows the child that bears this name and hides the others. A name without a child leaves no
    // portrait visible.
    for (const auto& each : clip_->character()->children()) each->setVisible(each->name() == name);
}

TipHandle* TipHandle::target(Ref<DisplayObject> object) {
    target_ = std::move(object);
    // Object and rectangle replace each other: whichever was set last counts.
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

TipHandle* TipHandle::keepClearOf(Ref<DisplayObject> owner, std::vector<Rectangle> places,
                                  double weight) {
    kept_.push_back({std::move(owner), std::move(places), weight});
    return this;
}

std::vector<TipHandle::Reached> TipHandle::keptPlaces() const {
    std::vector<Reached> found;
    for (const Kept& kept : kept_) {
        // An owner off the stage is passed over but stays in the list, and counts again when it is
        // back.
        if (!kept.owner->stage()) continue;
        // Converted on each call, so the tip makes way for an owner that moves, too.
        const Matrix here = kept.owner->transformTo(layer_.get());
        for (const Rectangle& each : kept.places) {
            found.push_back({here.bounds(each), kept.weight});
        }
    }
    return found;
}

/// Finds shape and place anew after a change of the text or of what is around it.
void TipHandle::arrange() {
    const Rectangle above = place();
    std::vector<Reached> reached = keptPlaces();
    // This runs on every tick; measuring text and trying shapes is left out while nothing has
    // changed.
    if (arranged_ && above == above_ && reached == reached_) return;
    arranged_ = true;
    above_ = above;
    reached_ = std::move(reached);

    TextField& field = *clip_->text();
    field.setAutoSize(TextField::AutoSize::Both);
    // A text 2000 wide gives ceil(2000 / 1300) = 2 lines, one of exactly 1300 still a single one.
    const Shape usual{static_cast<int>(std::ceil(field.width() / widestTipText)), usualHeight};
    takeShape(usual);
    Spot best = bestSpot();
    if (best.covered > 0) {
        Shape taken = usual;
        // The first one is low enough for what is free above most boards, the others stand beside.
        for (const Shape& each : {Shape{1, 104}, Shape{2, usualHeight}, Shape{3, 210}}) {
            takeShape(each);
            const Spot spot = bestSpot();
            // On a tie the earlier shape stays, so the usual one gives way just to a shape that
            // covers less.
            if (spot.covered >= best.covered) continue;
            best = spot;
            taken = each;
        }
        // The trials leave the last shape on the clip, so the chosen one is put back before the
        // tip is moved.
        takeShape(taken);
    }
    holder_->setX(best.left);
}

void TipHandle::takeShape(const Shape& shape) {
    TextField& field = *clip_->text();
    if (shape.lines > 1) {
        breakEvenly(field, shape.lines);
    } else {
        field.setAutoSize(TextField::AutoSize::Horizontal);
    }
    // A bubble of 104 leaves 104 - 20 = 84 for the text.
    field.setHeight(shape.height - margins);
    clip_->bubble()->setHeight(shape.height);
    // `bestSpot` measures the bubble right after this, so its new size must be in effect by then.
    clip_->bubble()->validate();
}

/// The place nearest to the wished one at which the tip covers as little as it can.
TipHandle::Spot TipHandle::bestSpot() const {
    const Rectangle parts[] = {clip_->bubble()->bounds(clip_->clip()),
                               clip_->character()->parent()->bounds(clip_->clip())};
    // Positions are shifts of the holder. With the target's centre at 400 and the bubble's at 250,
    // the wished shift is 150.
    const double wished = above_.centre().x - parts[0].centre().x;
    const double last = screen().right() - parts[0].right();
    // Infinity lets any shape that does fit win in `arrange`. The return also guards the clamp
    // below, which needs 0 <= last.
    if (last < 0) return {0, INFINITY};  // the screen is too narrow
    std::vector<double> choice{std::clamp(wished, 0.0, last)};
    for (const Reached& each : reached_) {
        for (const Rectangle& part : parts) {
            const Rectangle& kept = each.place;
            // A part that ends above the kept place cannot touch it at any shift, so it adds no
            // candidates.
            if (kept.y >= part.bottom()) continue;
            // Puts the part right beside the kept place, on its left or right. For a part from 50
            // to 250 and a place from 300 to 400 these are the shifts 50 and 350. The nearest free
            // position is either one of these or the clamped wish.
            for (const double left : {kept.x - part.right(), kept.right() - part.x}) {
                if (left >= 0 && left <= last) choice.push_back(left);
            }
        }
    }
    std::vector<Spot> spots;
    for (const double left : choice) {
        double covered = 0;
        for (const Reached& each : reached_) {
            for (const Rectangle& part : parts) {
                const Rectangle moved{part.x + left, part.y, part.width, part.height};
                const Rectangle both = moved.intersection(each.place);
                if (!both.empty()) covered += both.width * both.height * each.weight;
            }
        }
        // Rounded, so that tiny fractions of an area do not outweigh the distance in the
        // comparison below. An overlap of 30 by 20 with weight 2 counts 1200.
        spots.push_back({left, std::round(covered)});
    }
    // Less covered area comes first, nearness to the wish second. The list holds at least the
    // clamped wish, so there is an element to take.
    return *std::ranges::min_element(spots, {}, [&](const Spot& each) {
        return std::pair(each.covered, std::abs(each.left - wished));
    });
}

Rectangle TipHandle::place() const {
    // A target that has left the stage does not count; as `target` has cleared the rectangle, the
    // tip then hangs above the middle of the screen.
    if (target_ && target_->stage()) return getBoundsOf(*target_);
    return targetRect_.value_or(screen());
}

Rectangle TipHandle::screen() const {
    const Stage& stage = *layer_->stage();
    // Brought into the space of the layer, in which the other places are given too.
    return stage.transformTo(layer_.get()).bounds({0, 0, stage.stageWidth(), stage.stageHeight()});
}

void TipHandle::release() {
    // The first call starts the way out, later ones do nothing. Destruction is left to
    // `advanceTime`.
    if (destroyed() || std::exchange(released_, true)) return;
    presentation_->setVisible(false);
}

void TipHandle::advanceTime(double) {
    const bool gone = released_ && presentation_->state() == SmoothValueState::NOT_ACTIVE;
    // Returns before `arrange`, because `screen` needs the layer's stage.
    if (gone || !holder_->stage()) return destroy();

    arrange();
}

void TipHandle::onDestroy() {
    // Also set when the handle is destroyed without a release, so that a late `setEnabled` leaves
    // the presentation alone.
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
    // Checked before a tip is made, so an empty dialog shows no blank bubble.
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
    // Releasing clears `tip_`, so the check below ends the call. With two lines the first two
    // calls give true, the third and later ones false; after a release from outside it is false at
    // once.
    if (said_ >= lines_.size()) release();
    if (!tip_) return false;
    const diary::IReplic& line = *lines_[said_++];
    tip_->text(line.getText())->character(*line.character());
    return true;
}

}  // namespace model::tutorialTip
