/*
 * Keeps a list of views, each with an arrow and a fog picture in the effects container, and
 * advances them from the main clock. A view measures its target afresh at each advance, so nothing
 * has to report the target's moves, and it hides while the target can't be seen. Whoever requests
 * an arrow gets a handle, whose release takes the view off the list and the stage.
 * TutorialArrowHandler is such a caller: while the current step marks its object, it holds an
 * arrow from here or from the step's own display lock.
 */
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/core/random.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/utils/display/image_with_hole.h"

namespace model::tutorialArrow {
namespace {

/// Where the picture of the fog has its hole.
constexpr Rectangle FOG_HOLE = {16, 16, 96, 96};
constexpr double FOG_ALPHA = 0.5;
/// The hole's side, measured by the longer side of what is in it.
constexpr double HOLE_ROOM = 1.4;
constexpr double PULSE = 0.1;
/// Usually the arrow comes from the upper middle of the screen.
const Ref<IPointInRect> USUAL_PLACE = make<PointByRatio>(0.5, 0.35);

}  // namespace

/// One arrow and its fog.
class TutorialArrowView final : public ISuspended {
public:
    TutorialArrowView(Container& layer, DisplayObject& target, Ref<IPointInRect> from,
                      Ref<IScreenResolution> resolution, display::IScreenAssetsGroup& pictures)
        : layer_(&layer),
          target_(&target),
          from_(std::move(from)),
          resolution_(std::move(resolution)),
          fog_(make<ImageWithHole>(pictures.getTexture("system_tutorial_fog"), FOG_HOLE)),
          arrow_(make<Image>(pictures.getTexture("system_tutorial_arrow"))) {}

    void init() override {
        // The pivot is the middle of the lower edge, where the tip is, so setPosition places the
        // tip, and turns and pulses leave it there.
        arrow_->setPivot(arrow_->ownBounds().width / 2, arrow_->ownBounds().height);
        // The fog is added first, so the arrow lies above it. Neither takes touches, which leaves
        // them to the things below.
        for (DisplayObject* each :
             {static_cast<DisplayObject*>(fog_.get()), static_cast<DisplayObject*>(arrow_.get())}) {
            each->setTouchable(false);
            each->setAlpha(0);
            layer_->addChild(each);
        }
    }

    /// Null while it can't be seen: then there is nothing to point at.
    DisplayObject* target() const {
        if (!target_ || !target_->stage()) return nullptr;
        for (const DisplayObject* each = target_.get(); each; each = each->parent()) {
            if (!each->shown()) return nullptr;
        }
        return target_.get();
    }

    void advance(double seconds) {
        const bool points = arrow_->stage() && target();
        fog_->setVisible(points);
        arrow_->setVisible(points);
        if (!points) return;
        const Rectangle place = target_->bounds(layer_.get());
        pointAt(place);

        // The arrow is opaque after one second in view, and the fog then reaches FOG_ALPHA. Time
        // out of view doesn't count.
        arrow_->setAlpha(std::min(arrow_->alpha() + seconds, 1.0));
        fog_->setAlpha(FOG_ALPHA * arrow_->alpha());
        phase_ += seconds * 2 * std::numbers::pi;
        // One pulse takes a second, between 0.9 and 1.1 of the size. Cosine and sine are a quarter
        // turn apart, so the arrow is widest while its length is normal.
        arrow_->setScaleX(1 + PULSE * std::cos(phase_));
        arrow_->setScaleY(1 + PULSE * std::sin(phase_));

        // A target of 100 by 50 gets a square hole with a side of 140 around its centre.
        const double side = HOLE_ROOM * std::max(place.width, place.height);
        fog_->setWidth(resolution_->width());
        fog_->setHeight(resolution_->height());
        fog_->setHole({place.centre().x - side / 2, place.centre().y - side / 2, side, side});
    }

    void release() override { destroy(); }

protected:
    void onDestroy() override {
        fog_->removeFromParent(true);
        arrow_->removeFromParent(true);
    }

private:
    /// The tip touches the ellipse within the thing's bounds.
    void pointAt(const Rectangle& place) {
        const Resolution& screen = resolution_->resolution();
        const Point source = layer_->globalToLocal(
            from_->get(screen.width * screen.scale, screen.height * screen.scale));
        const Point centre = place.centre();
        // With the source straight above a target of 100 by 50 centred at (200, 300), the angle is
        // -π/2: the tip goes to (200, 275) and the rotation is 0, as the unturned picture points
        // down.
        const double angle = std::atan2(source.y - centre.y, source.x - centre.x);
        arrow_->setPosition(centre.x + std::cos(angle) * place.width / 2,
                            centre.y + std::sin(angle) * place.height / 2);
        arrow_->setRotation(angle + std::numbers::pi / 2);
    }

    const Ref<Container> layer_;
    const Weak<DisplayObject> target_;
    const Ref<IPointInRect> from_;
    const Ref<IScreenResolution> resolution_;
    const Ref<ImageWithHole> fog_;
    const Ref<Image> arrow_;
    double phase_ = Random::shared().next() * std::numbers::pi;
};

TutorialArrow::TutorialArrow(Inject in)
    : injector_(in.injector()), view_(in), clock_(in.named(view::MAIN_CLOCK)) {}

void TutorialArrow::init() {
    clock_->add(this);
}

Ref<ISuspended> TutorialArrow::reqeust(DisplayObject& object, const Ref<IPointInRect>& from) {
    const auto arrow = make<TutorialArrowView>(
        view_->effectsContainer(), object, from ? from : USUAL_PLACE,
        injector_.get<IScreenResolution>(), *injector_.get<display::IScreenAssetsGroup>());
    arrows_.push_back(arrow);
    // The handle keeps the view alive but not the TutorialArrow, so it can still be released after
    // that is gone.
    return make<SuspendedWithCallback>([self = Weak(this), arrow] {
        if (self) std::erase(self->arrows_, arrow);
        arrow->release();
    });
}

void TutorialArrow::advanceTime(double seconds) {
    // Walks a copy, so that a release in the middle of the loop can erase from the list.
    for (const auto& each : std::vector(arrows_)) each->advance(seconds);
}

std::vector<DisplayObject*> TutorialArrow::targets() const {
    std::vector<DisplayObject*> found;
    for (const auto& each : arrows_) {
        if (each->target()) found.push_back(each->target());
    }
    return found;
}

void TutorialArrow::onDestroy() {
    clock_->remove(this);
    for (const auto& each : std::exchange(arrows_, {})) each->release();
}

void TutorialArrowHandler::init() {
    tutorial_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property == "currentTutorial") test();
        });
    // The signal tells only of later changes; a step that is already running is found here.
    test();
}

void TutorialArrowHandler::test() {
    const tutorial::ITutorialLock* lock = tutorial_->currentTutorial();
    const bool marked = lock && object_ && lock->test(*object_)->marked;
    if (!marked) {
        // The member is empty before the release starts, so nothing that follows from it can
        // release the arrow twice.
        if (arrow_) std::exchange(arrow_, nullptr)->release();
    } else if (!arrow_) {
        // `own` keeps the step's display lock alive while `pointer` refers to it.
        const Ref<tutorial::ITutorialDisplayLock> own = lock->displayLock();
        tutorial::ITutorialDisplayLock& pointer = own ? *own : *arrows_;
        arrow_ = pointer.reqeust(*displayObject_, lock->position());
    }
}

void TutorialArrowHandler::onDestroy() {
    if (arrow_) std::exchange(arrow_, nullptr)->release();
}

}  // namespace model::tutorialArrow
