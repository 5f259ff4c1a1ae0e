#include "platform/display/stage.h"

#include <algorithm>

#include "platform/core/error.h"

namespace {

/// Two taps no further apart than this are a double tap.
constexpr double DOUBLE_TAP_SECONDS = 0.3;

constexpr int MOUSE = 0;

constexpr int MOST_ROUNDS = 20;

}  // namespace

Stage::Stage(double width, double height) : width_(width), height_(height), clock_(make<Clock>()) {
    stage_ = this;
}

void Stage::onDestroy() {
    removeChildren();
    touches_.clear();
    mouse_ = {};
    frameListeners_.clear();
    invalid_.clear();
    clock_->destroy();
    Container::onDestroy();
}

void Stage::setStageSize(double width, double height) {
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    setRequiresRedraw();
    dispatch(DisplayEvent::Type::Resize);
}

void Stage::setColor(uint32_t rgb) {
    color_ = rgb;
    setRequiresRedraw();
}

// ---- Time.

void Stage::advanceTime(double seconds) {
    Turn turn;
    clock_->advanceTime(seconds);

    constexpr auto type = DisplayEvent::Type::EnterFrame;
    const auto listens = [this](const Weak<DisplayObject>& each) {
        return each && each->stage() == this && each->hasListeners(type);
    };
    std::erase_if(frameListeners_, std::not_fn(listens));
    const std::vector<Weak<DisplayObject>> listening = frameListeners_;
    for (const Weak<DisplayObject>& each : listening) {
        if (listens(each)) uncaught::guard([&] { each->dispatch(type, false, seconds); });
    }
    validate();
}

void Stage::tellFramesTo(DisplayObject& object) {
    const auto same = [&](const Weak<DisplayObject>& each) { return each.get() == &object; };
    if (std::ranges::none_of(frameListeners_, same)) frameListeners_.emplace_back(&object);
}

// ---- Validation.

void Stage::validateLater(DisplayObject& object) {
    invalid_.emplace_back(&object);
}

void Stage::validate() {
    Turn turn;
    // Validating one makes others wait: those whose place or room depends on it. Two that never
    // agree are left as they are until the next picture.
    for (int round = 0; !invalid_.empty() && round < MOST_ROUNDS; ++round) {
        std::vector<std::pair<int, DisplayObject*>> waiting;
        for (const Weak<DisplayObject>& each : std::exchange(invalid_, {})) {
            if (!each || each->stage() != this) continue;
            int depth = 0;
            for (const DisplayObject* outer = each->parent(); outer; outer = outer->parent())
                ++depth;
            waiting.emplace_back(depth, each.get());
        }
        std::ranges::stable_sort(waiting, {}, [](const auto& each) { return each.first; });
        for (const auto& [depth, object] : waiting) uncaught::guard([&] { object->settle(); });
    }
}

// ---- Touches.

DisplayObject* Stage::hitTest(const Point& point) {
    DisplayObject* hit = Container::hitTest(point);
    return hit ? hit : this;
}

std::vector<Weak<DisplayObject>> Stage::pathTo(const Point& place) {
    std::vector<Weak<DisplayObject>> path;
    for (DisplayObject* each = hitTest(place); each; each = each->parent()) path.emplace_back(each);
    return path;
}

void Stage::tell(const Touch& changed, const std::vector<Weak<DisplayObject>>& path) {
    std::vector<Touch> all{changed};
    for (const Touch& each : touches_) {
        if (each.id == changed.id) continue;
        all.push_back(each);
        all.back().phase = Touch::Phase::Stationary;
    }
    TouchEvent event(std::move(all));
    for (const Weak<DisplayObject>& each : path) {
        if (event.stopped()) return;
        if (!each) continue;
        if (!event.target) event.target = each.get();
        each->call(event);
    }
}

Touch* Stage::findTouch(int id) {
    const auto found = std::find_if(touches_.begin(), touches_.end(),
                                    [id](const Touch& each) { return each.id == id; });
    return found == touches_.end() ? nullptr : &*found;
}

void Stage::touchBegan(int id, const Point& place) {
    Turn turn;
    touchCancelled(id);  // if the end of an earlier touch got lost
    if (!multiTouch_ && !touches_.empty()) return;

    Touch touch;
    touch.id = id;
    touch.phase = Touch::Phase::Began;
    touch.position = touch.previous = touch.start = place;
    touch.time = clock_->elapsedTime();
    const bool again = touch.time - lastTap_.time <= DOUBLE_TAP_SECONDS &&
                       (place - lastTap_.position).length() <= tapReach();
    touch.tapCount = again ? lastTap_.tapCount + 1 : 1;
    touch.path = pathTo(place);
    if (focus_ && !touch.isTouching(focus_.get())) {
        // What was being written counts first: it may enable the very button that is touched.
        setFocus(nullptr);
        touch.path = pathTo(place);
    }
    touches_.push_back(touch);
    tell(touch, touch.path);
}

void Stage::moveTouch(Touch& touch, const Point& place) const {
    touch.previous = std::exchange(touch.position, place);
    touch.time = clock_->elapsedTime();
    if ((place - touch.start).length() > tapReach()) touch.tapCount = 0;
}

void Stage::touchMoved(int id, const Point& place) {
    Turn turn;
    Touch* touch = findTouch(id);
    if (!touch || touch->position == place) return;
    moveTouch(*touch, place);
    touch->phase = Touch::Phase::Moved;
    const Touch moved = *touch;
    tell(moved, moved.path);
}

void Stage::touchEnded(int id, const Point& place) {
    endTouch(id, place, false);
}

void Stage::touchCancelled(int id) {
    if (const Touch* touch = findTouch(id)) endTouch(id, touch->position, true);
}

void Stage::endTouch(int id, const Point& place, bool cancelled) {
    Turn turn;
    const Touch* touch = findTouch(id);
    if (!touch) return;
    Touch ended = *touch;
    std::erase_if(touches_, [id](const Touch& each) { return each.id == id; });
    moveTouch(ended, place);
    ended.phase = Touch::Phase::Ended;
    ended.cancelled = cancelled;
    if (cancelled) ended.tapCount = 0;
    if (ended.tapCount > 0) lastTap_ = ended;
    lastTap_.path.clear();
    // The mouse stays over the same objects until it moves on.
    if (id == MOUSE) mouse_ = ended;
    tell(ended, ended.path);
}

void Stage::mouseHovers(const Point& place) {
    Turn turn;
    if (findTouch(MOUSE)) return;
    const Touch before = std::move(mouse_);
    mouse_ = {};
    mouse_.position = place;
    mouse_.previous = before.position;
    mouse_.time = clock_->elapsedTime();
    mouse_.path = pathTo(place);
    const Touch mouse = mouse_;
    // Objects that the mouse has left hear of it first: a touch event without a touch on them.
    std::vector<Weak<DisplayObject>> left = before.path;
    std::erase_if(left,
                  [&](const Weak<DisplayObject>& each) { return mouse.isTouching(each.get()); });
    tell(mouse, left);
    tell(mouse, mouse.path);
}

void Stage::wheelTurned(const Point& place, const Point& notches) {
    WheelEvent event(place, notches);
    hitTest(place)->dispatchEvent(event);
}

void Stage::setCursor(Cursor cursor) {
    if (cursor_ == cursor) return;
    cursor_ = cursor;
    cursorChanged.dispatch();
}

// ---- The focus.

void Stage::setFocus(DisplayObject* object) {
    if (focus_.get() == object) return;
    Turn turn;
    DisplayObject* before = focus_.get();
    focus_ = object;
    if (before) before->dispatch(DisplayEvent::Type::FocusOut);
    // The object that lost the focus may have passed it on to another one.
    if (object && focus_.get() == object) object->dispatch(DisplayEvent::Type::FocusIn);
    focusChanged.dispatch();
}

void Stage::keyPressed(KeyInput& input) {
    KeyEvent event(input);
    if (focus_) focus_->dispatchEvent(event);
}

void Stage::textEntered(const TextInput& input) {
    TextEvent event(input);
    if (focus_) focus_->dispatchEvent(event);
}
