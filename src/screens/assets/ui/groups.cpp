/*
 * Switches children by name, and slides a child in and out along a path. The sliding is done by a
 * presentation that `PresentationGroup` makes for its first child. Calls to show or hide merely
 * set the goal of a smooth value; the clock moves that value step by step, and each move places
 * the child anew. Once an ending has begun, further wishes to show or hide are ignored.
 */
#include "screens/assets/ui/groups.h"

#include "screens/utils/tween/smooth_value.h"
#include "utils/errors.h"

namespace assets {

// Children that share the name are all shown. If none has it, all end up hidden and the answer is
// false.
bool LabeledLayoutGroup::showChild(const std::string& name) {
    bool found = false;
    for (const Ref<DisplayObject>& each : children()) {
        const bool meant = each->name() == name;
        each->setVisible(meant);
        found |= meant;
    }
    return found;
}

namespace {

class PresentationGroupPresentation final : public view::IPresentation, public IActiveAnimatable {
public:
    PresentationGroupPresentation(Ref<view::IActiveClock> clock, Ref<IPointInRectByRatio> way,
                                  Ref<DisplayObject> child, double seconds)
        : clock_(std::move(clock)),
          way_(std::move(way)),
          child_(std::move(child)),
          share_(make<SmoothValue>(false, seconds)) {}

    void init() override {
        place();
        // The place is worked out from the child's size, so a resize needs a new one even when
        // nothing is sliding.
        resizes_ = child_->on(DisplayEvent::Type::Resize, this, [this] { place(); });
        clock_->addActive(this);
    }

    bool visible() const override { return share_->active(); }
    void setVisible(bool visible) override {
        if (!ending_) share_->setActive(visible);
    }
    void show(bool immediately) override { go(true, immediately); }
    void hide(bool immediately) override { go(false, immediately); }

    void releaseOnHide(bool removeObject, std::function<void()> callback) override {
        // The first call wins: a second one is dropped together with its callback.
        if (std::exchange(ending_, true)) return;
        removeObject_ = removeObject;
        callback_ = std::move(callback);
        // A child that already rests out of sight has nothing to wait for. Otherwise `advanceTime`
        // releases it when the slide is over.
        if (hidden()) {
            release();
        } else {
            share_->setActive(false);
        }
    }

    void release() override {
        // The clock, the callback or the group may let go of the last other reference during this
        // method, so it holds one of its own.
        const Ref<PresentationGroupPresentation> self(this);
        ending_ = true;
        resizes_.remove();
        clock_->removeActive(this);
        // Both members are emptied before they are acted on, so a repeated release neither calls
        // back nor removes twice. The callback still finds the child in its parent.
        if (const auto callback = std::exchange(callback_, nullptr)) callback();
        if (std::exchange(removeObject_, false)) child_->removeFromParent(true);
    }

    bool advanceTime(double seconds) override {
        const bool moved = share_->advanceTime(seconds);
        if (moved) place();
        // A child at rest is visible only when fully shown; while it moves it is visible in both
        // directions.
        child_->setVisible(moved || share_->state() == SmoothValueState::ACTIVE);
        if (ending_ && hidden()) release();
        return moved;
    }

private:
    bool hidden() const { return share_->state() == SmoothValueState::NOT_ACTIVE; }
    void go(bool visible, bool immediately) {
        if (ending_) return;
        share_->setActive(visible);
        if (!immediately) return;
        // A jump skips the slide, so the child is placed here rather than at the next step. Its
        // visible flag still waits for that step.
        share_->jumpTo(visible);
        place();
    }
    void place() {
        child_->setPosition(way_->produce(share_->position(), child_->width(), child_->height()));
    }

    Ref<view::IActiveClock> clock_;
    Ref<IPointInRectByRatio> way_;
    Ref<DisplayObject> child_;
    Ref<SmoothValue> share_;
    Slot resizes_;
    bool ending_ = false;
    bool removeObject_ = false;
    std::function<void()> callback_;
};

}  // namespace

Ref<view::IPresentation> PresentationGroup::initPresentation(const Ref<view::IActiveClock>& clock,
                                                             const Ref<IPointInRectByRatio>& way,
                                                             double seconds) {
    if (presentation_) throw IllegalOperationError("Already init");
    // The child is taken now, so it must have been added before this call.
    presentation_ = make<PresentationGroupPresentation>(clock, way, childAt(0), seconds);
    return presentation_;
}

void PresentationGroup::dispose() {
    // Released without sliding out, and before the base class disposes of the group, so that the
    // clock stops driving a child that is going away.
    if (presentation_) std::exchange(presentation_, nullptr)->release();
    LayoutGroup::dispose();
}

}  // namespace assets
