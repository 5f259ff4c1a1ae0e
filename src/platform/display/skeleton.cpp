/*
 * Poses a figure of bones and slots from shared animation data and draws it. Starting an animation
 * only rewinds the state; advanceTime moves the time on, gathers the events passed, calls pose()
 * and then tells the listeners. pose() works out bone matrices, slot colours, attachments and
 * drawing order afresh from the current animation, time and skins, and hit tests, bounds and
 * render() read that result. Pointers to skins and attachments lead into the data, which the
 * figure holds through its Ref.
 */
#include "platform/display/skeleton.h"

#include <algorithm>
#include <cmath>

#include "platform/core/missing.h"
#include "platform/display/painter.h"

namespace {

using Animation = SkeletonData::Animation;
using Track = SkeletonData::Track;

/// What a figure does before it is told to do anything, and instead of what it can't do.
const Animation REST;
// The duration of 1 lets a play of missing content still end, so whoever waits for `completed`
// hears of it.
const Animation STAND_IN{"", 1, {}, {}, {}, {}};

// Finds the first key later than `time` and blends towards it from the one before. With 10 at time
// 0 and 20 at time 2, a linear ease gives 12.5 at 0.5. Before the first key its value holds, after
// the last key that one's. Of keys with the same time the last wins, so the division is never by
// zero. `keys` must not be empty; readTrack drops empty tracks.
std::array<double, 4> valueAt(const std::vector<SkeletonData::Key>& keys, double time) {
    const auto next = std::ranges::upper_bound(keys, time, {}, &SkeletonData::Key::time);
    if (next == keys.begin()) return next->value;
    const SkeletonData::Key& from = *(next - 1);
    if (next == keys.end()) return from.value;
    const double share = from.ease((time - from.time) / (next->time - from.time));
    std::array<double, 4> value;
    for (size_t i = 0; i < 4; ++i) value[i] = std::lerp(from.value[i], next->value[i], share);
    return value;
}

bool insideTriangle(const Point& point, const Point& a, const Point& b, const Point& c) {
    const auto side = [&point](const Point& from, const Point& to) {
        return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
    };
    // The three sums add up to twice the signed area of the triangle, wherever the point is. Their
    // signs agree when the point is inside or on an edge; both signs are accepted, because a
    // negative scale turns the corners the other way round.
    const double first = side(a, b);
    const double second = side(b, c);
    const double third = side(c, a);
    // What is scaled to nothing has all corners on a line, and holds no point.
    if (first + second + third == 0) return false;
    return (first >= 0 && second >= 0 && third >= 0) || (first <= 0 && second <= 0 && third <= 0);
}

}  // namespace

Skeleton::Skeleton(Ref<SkeletonData> data)
    : data_(std::move(data)),
      defaultSkin_(data_->skinNamed("default")),
      animation_(&REST),
      places_(data_->bones().size()),
      slots_(data_->slots().size()) {
    // Without this the figure would have no matrices or shown attachments until its first tick,
    // and `over_` starts as true, so a tick alone might not bring them.
    pose();
}

void Skeleton::play(std::string_view animation, bool loop) {
    animation_ = data_->animationNamed(animation);
    if (!animation_) {
        animation_ = &STAND_IN;
        MissingContent::report("animation", data_->name() + " " + std::string(animation));
    }
    loop_ = loop;
    over_ = false;
    time_ = 0;
    nextEvent_ = 0;
    // Makes the next advanceTime go on even with 0 seconds, where it would otherwise return early.
    posed_ = false;
    // Tells an advanceTime that is still calling listeners that its remaining news belongs to an
    // older animation.
    ++plays_;
}

void Skeleton::setSkin(std::string_view name) {
    skin_ = data_->skinNamed(name);
    pose();
}

void Skeleton::resetToDefaults() {
    DisplayObject::resetToDefaults();
    completed.removeAll();
    happened.removeAll();
    animation_ = &REST;
    skin_ = nullptr;
    timeScale_ = 1;
    over_ = true;
    ++plays_;
    // REST has no tracks and no keys, so the old time left in `time_` has no effect on this pose.
    pose();
}

// ---- Time.

void Skeleton::advanceTime(double seconds) {
    seconds *= timeScale_;
    if (posed_ && (over_ || seconds == 0)) return;
    Turn turn;
    // First the figure takes its new pose, then those who listen are told what happened on the way.
    std::vector<const std::string*> news;  // null: a round is complete
    const auto passEvents = [&] {
        const std::vector<SkeletonData::Event>& events = animation_->events;
        // Events are sorted by time, so `nextEvent_` only has to move forward within a round. It
        // stops an event from being told twice in one round.
        while (nextEvent_ < events.size() && events[nextEvent_].time <= time_ + SAME_MOMENT) {
            news.push_back(&events[nextEvent_++].name);
        }
    };
    if (!over_) {
        const double length = animation_->duration;
        time_ += seconds;
        // One long tick can finish several rounds. With a length of 1, a time of 0.9 and 1.3 more
        // seconds, the time is 2.2: two rounds end and 0.2 is left. Each round first moves to its
        // end, so that its last events come before its completion. The test for `time_ > 0` ends
        // the loop for an animation of no length, and keeps a tick of 0 seconds from completing
        // it.
        while (!over_ && time_ > 0 && time_ >= length - SAME_MOMENT) {
            const double rest = std::max(time_ - length, 0.0);
            time_ = length;
            passEvents();
            news.push_back(nullptr);
            over_ = !loop_;
            if (over_) break;
            nextEvent_ = 0;
            // An animation of no length is a single pose: one round for each tick.
            time_ = length > SAME_MOMENT ? rest : 0;
        }
        if (!over_) passEvents();
    }
    pose();
    // A listener may call play() or resetToDefaults(), which both change `plays_`; the rest of the
    // news is then dropped.
    const int play = plays_;
    for (const std::string* each : news) {
        if (play != plays_) return;
        if (each) {
            happened.dispatch(*each);
        } else {
            completed.dispatch();
        }
    }
}

void Skeleton::pose() {
    const auto& bones = data_->bones();
    const auto& slots = data_->slots();
    // Shared by all figures to save allocations. It is filled anew here, so nothing carries over,
    // but two figures must not be posed at the same time on different threads.
    static std::vector<SkeletonData::Pose> poses;
    poses.clear();
    for (const SkeletonData::Bone& each : bones) poses.push_back(each.rest);
    for (size_t i = 0; i < slots.size(); ++i) {
        slots_[i] = {slots[i].attachment, nullptr, slots[i].colour};
    }
    order_ = nullptr;

    // Moves and turns are added to the rest pose and scales multiply it, while a colour replaces
    // that of the slot. As everything starts from rest, calling this twice for the same time gives
    // the same pose.
    for (const Track& each : animation_->tracks) {
        const std::array<double, 4> value = valueAt(each.keys, time_);
        const auto target = static_cast<size_t>(each.target);
        switch (each.kind) {
            case Track::Move:
                poses[target].place = poses[target].place + Point{value[0], value[1]};
                break;
            case Track::Turn:
                poses[target].turn += value[0];
                break;
            case Track::Scale:
                poses[target].scale.x *= value[0];
                poses[target].scale.y *= value[1];
                break;
            case Track::Colour:
                slots_[target].colour = value;
                break;
        }
    }
    for (const SkeletonData::AttachmentKey& each : animation_->attachments) {
        // The keys are sorted by time, so the last one not later than now wins and the loop can
        // stop at the first later one.
        if (each.time > time_ + SAME_MOMENT) break;
        slots_[static_cast<size_t>(each.slot)].attachment = each.attachment;
    }
    for (const SkeletonData::OrderKey& each : animation_->orders) {
        if (each.time > time_ + SAME_MOMENT) break;
        order_ = &each.slots;
    }
    // A parent has a lower number than its children, as the reader accepts only parents it has
    // already read. Its matrix is therefore complete when a child needs it.
    for (size_t i = 0; i < bones.size(); ++i) {
        places_[i] = poses[i].matrix();
        if (bones[i].parent < 0) continue;
        places_[i] = places_[i].then(places_[static_cast<size_t>(bones[i].parent)]);
    }
    for (size_t i = 0; i < slots.size(); ++i) slots_[i].shown = find(i, slots_[i].attachment);
    posed_ = true;
    setRequiresRedraw();
}

const SkeletonData::Attachment* Skeleton::find(size_t slot, int attachment) const {
    if (attachment < 0) return nullptr;
    // The chosen skin goes first, "default" fills its gaps, and either may be null. The index
    // needs no check against the list's length, because fitSkin gives all skins of the data one
    // entry for each attachment name of the slot.
    for (const SkeletonData::Skin* each : {skin_, defaultSkin_}) {
        if (!each) continue;
        const auto& own = each->attachments[slot][static_cast<size_t>(attachment)];
        if (own) return own.get();
    }
    return nullptr;
}

// ---- Looks.

Point Skeleton::pointOf(size_t slot, size_t point) const {
    const SkeletonData::Attachment& shown = *slots_[slot].shown;
    // Without shares the point is in the space of the slot's bone. Otherwise each bone moves its
    // own copy of the point and the results are added by share: halves at (10, 0) and (20, 0) give
    // (15, 0). The slot must show something; callers check that first.
    if (shown.shares.empty()) {
        return places_[static_cast<size_t>(data_->slots()[slot].bone)].apply(shown.points[point]);
    }
    Point result;
    for (const SkeletonData::Attachment::Share& each : shown.shares[point]) {
        result = result + places_[static_cast<size_t>(each.bone)].apply(each.place) * each.share;
    }
    return result;
}

bool Skeleton::slotCovers(int slot, const Point& point) const {
    // slotNamed gives -1 for an unknown name, which covers nothing.
    if (slot < 0) return false;
    const auto number = static_cast<size_t>(slot);
    const SkeletonData::Attachment* shown = slots_[number].shown;
    if (!shown) return false;
    for (size_t i = 0; i + 2 < shown->triangles.size(); i += 3) {
        const uint16_t* corners = &shown->triangles[i];
        if (insideTriangle(point, pointOf(number, corners[0]), pointOf(number, corners[1]),
                           pointOf(number, corners[2]))) {
            return true;
        }
    }
    return false;
}

bool Skeleton::covers(const Point& point) const {
    for (int i = 0; i < static_cast<int>(slots_.size()); ++i) {
        if (slotCovers(i, point)) return true;
    }
    return false;
}

Rectangle Skeleton::ownBounds() const {
    double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    for (size_t slot = 0; slot < slots_.size(); ++slot) {
        if (!slots_[slot].shown) continue;
        for (size_t i = 0; i < slots_[slot].shown->points.size(); ++i) {
            const Point point = pointOf(slot, i);
            left = std::min(left, point.x);
            right = std::max(right, point.x);
            top = std::min(top, point.y);
            bottom = std::max(bottom, point.y);
        }
    }
    // Still infinite the wrong way round: no slot shows a point.
    if (left > right) return {};
    return {left, top, right - left, bottom - top};
}

void Skeleton::render(Painter& painter) {
    static std::vector<Vertex> vertices;
    static std::vector<uint16_t> triangles;
    const BlendMode usual = painter.blendMode();
    const Texture* texture = nullptr;
    const SkeletonData::Colour* colour = nullptr;
    bool additive = false;

    const auto draw = [&] {
        if (triangles.empty()) return;
        const auto part = [&](size_t i) {
            // Some eases overshoot.
            return static_cast<uint32_t>(std::lround(std::clamp((*colour)[i], 0.0, 1.0) * 255));
        };
        painter.setBlendMode(additive ? BlendMode::Additive : usual);
        painter.mesh(texture, vertices, triangles, part(0) << 16 | part(1) << 8 | part(2),
                     (*colour)[3]);
        vertices.clear();
        triangles.clear();
    };
    for (size_t i = 0; i < slots_.size(); ++i) {
        // An order from the data names every slot exactly once, so it is as long as `slots_`.
        const size_t slot = order_ ? static_cast<size_t>((*order_)[i]) : i;
        const SlotState& state = slots_[slot];
        if (!state.shown || state.colour[3] <= 0) continue;
        const SkeletonData::Attachment& shown = *state.shown;
        const bool adds = data_->slots()[slot].additive;
        // What looks alike is drawn together.
        if (texture != shown.texture.get() || !colour || *colour != state.colour ||
            additive != adds || vertices.size() + shown.points.size() > 0xFFFF) {
            // Sends the group so far before its texture, colour or blending changes. The limit of
            // 65535 vertices keeps the 16-bit indices from wrapping round.
            draw();
        }
        texture = shown.texture.get();
        colour = &state.colour;
        additive = adds;
        const auto first = static_cast<uint16_t>(vertices.size());
        for (size_t point = 0; point < shown.points.size(); ++point) {
            const Point place = pointOf(slot, point);
            const Point& source = shown.texturePlaces[point];
            vertices.push_back({static_cast<float>(place.x), static_cast<float>(place.y),
                                static_cast<float>(source.x), static_cast<float>(source.y)});
        }
        for (const uint16_t each : shown.triangles) {
            // Indices of an attachment count from its own first point; here they are moved to
            // where its points begin in the group.
            triangles.push_back(static_cast<uint16_t>(first + each));
        }
    }
    // The last group has no successor that would send it.
    draw();
    painter.setBlendMode(usual);
}
