#include "screens/module/display/flyaway/fly_away_path.h"

#include "platform/core/random.h"
#include "platform/display/tween.h"
#include "screens/utils/curves/bezier_ease.h"

namespace module::display::flyaway {
namespace {

/// The steps that all paths are made of. Each gives a tween that isn't on the clock yet.
class Flight {
public:
    /// Puts the view where the thing is shown.
    explicit Flight(const FlyAwayPath& path) : path_(path) {
        const Rectangle content = path.view->ownBounds();
        if (!content.empty()) {
            scale_ = {path.start.width / content.width, path.start.height / content.height};
        }
        centre_ = {content.centre().x * scale_.x, content.centre().y * scale_.y};
        path.view->setScaleX(scale_.x);
        path.view->setScaleY(scale_.y);
        path.view->setPosition(path.start.centre() - centre_);
    }

    Ref<Tween> tween(double seconds, Easing curve) const {
        return make<Tween>(path_.view, seconds, std::move(curve));
    }
    /// Lets the view grow to a multiple of the size that it began with.
    Ref<Tween> grow(double factor, double seconds, Easing curve) const {
        const Ref<Tween> made = tween(seconds, std::move(curve));
        made->animate(Tween::ScaleX, scale_.x * factor).animate(Tween::ScaleY, scale_.y * factor);
        return made;
    }
    /// Lets the view grow about the centre of a rectangle.
    Ref<Tween> growAt(const Rectangle& place, double factor, double seconds, Easing curve) const {
        const Ref<Tween> made = grow(factor, seconds, std::move(curve));
        const Point origin = place.centre() - centre_ * factor;
        made->moveTo(origin.x, origin.y);
        return made;
    }

    /// Starts the way to the target, which bends because the two axes go at their own pace. Gives
    /// the tween that ends last.
    Tween& travel(double seconds, Easing across, Easing down) const {
        const Point end = path_.target().centre() - centre_;
        start(tween(seconds, std::move(down))).animate(Tween::Y, end.y);
        return start(tween(seconds, std::move(across))).animate(Tween::X, end.x);
    }
    /// Starts the way to the target, on which the view fades until nothing is left of it.
    void travelAndFade() const {
        start(tween(0.3, easing::easeOut)).fadeTo(0).setDelay(0.5);
        travel(0.8, easing::easeOut, easing::easeInOut).onComplete(nullptr, path_.onComplete);
    }
    /// The last step, at the target.
    Ref<Tween> settle(double factor, double seconds) const {
        const Ref<Tween> made = growAt(path_.target(), factor, seconds, easing::easeOut);
        made->onComplete(nullptr, path_.onComplete);
        return made;
    }

    Tween& start(const Ref<Tween>& tween) const {
        path_.clock->add(tween);
        return *tween;
    }

private:
    FlyAwayPath path_;
    Point scale_{1, 1};
    /// From the view's origin to its centre, at the size that it began with.
    Point centre_;
};

void bumpAndFly(const FlyAwayPath& path, double pace) {
    const Flight flight(path);
    flight.start(flight.growAt(path.start, 1.1, 0.3 * pace, easing::easeOutBack))
        .setDelay(path.delay)
        .setRepeatCount(2)
        .setReverse(true)
        .onStart(nullptr, path.onStart)
        .onComplete(nullptr, [flight, pace] {
            flight.travel(0.8 * pace, easing::easeInOut, easing::easeOutBack)
                .setNext(flight.settle(0.5, 0.3 * pace));
        });
}

}  // namespace

void FlyAwayPathProc::standard(const FlyAwayPath& path) {
    bumpAndFly(path, 1);
}

void FlyAwayPathProc::fast(const FlyAwayPath& path) {
    bumpAndFly(path, 0.5);
}

void FlyAwayPathProc::commonFromTrash(const FlyAwayPath& path) {
    const Flight flight(path);
    const double pause = 0.5 * Random::shared().next();
    const double r = 0.4 + 0.2 * Random::shared().next();
    path.clock->delayCall(path.view, pause, [flight, r, onStart = path.onStart] {
        flight.start(flight.grow(1.4, 0.6, easing::easeOutBack)).setRepeatCount(2).setReverse(true);
        flight.travel(1.2, BezierEase(r, 1 - r, r, 1 - r), BezierEase(1 - r, r, 1 - r, r))
            .onStart(nullptr, onStart)
            .setNext(flight.settle(1.1, 0.3));
    });
}

void FlyAwayPathProc::fromFoodboardToFoodbasket(const FlyAwayPath& path) {
    const Flight flight(path);
    flight.start(flight.growAt(path.start, 1.1, 0.4, easing::easeOutIn))
        .setDelay(path.delay)
        .onStart(nullptr, path.onStart)
        .onComplete(nullptr, [flight] { flight.travelAndFade(); });
}

void FlyAwayPathProc::flyAwayFromSceneToTrash(const FlyAwayPath& path) {
    Flight(path).travelAndFade();
}

}  // namespace module::display::flyaway
