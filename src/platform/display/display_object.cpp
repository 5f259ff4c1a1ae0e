/*
 * Keeps an object's transform, layout data, stage membership and listeners. Moving patches the
 * cached transform, while scaling and turning only invalidate it, to be rebuilt when it is next
 * read. Changes of scale go up to the parent through childResized and out as a Resize event.
 * Events first collect the objects that listen along the parent chain and then call them. Arrival
 * on a stage sets the whole subtree up before anybody is told, and toldOfStage_ pairs the messages
 * of arriving and leaving.
 */
#include "platform/display/display_object.h"

#include <algorithm>
#include <cmath>

#include "platform/core/error.h"
#include "platform/display/stage.h"

namespace {

/// The scale that gives something the size `wanted` when it measures `size` at scale `now`.
double scaleFor(double wanted, double size, double now) {
    // Something 50 wide at scale 2 that shall be 75 wide gets 2 * 75 / 50 = 3. A negative scale
    // keeps its sign, because sizes are positive. At size 0 no scale could help, so the present
    // one stays.
    return size > 0 ? now * wanted / size : now;
}

/// The most passes over a tree that is validated. Two objects may never agree on their sizes.
constexpr int MOST_VALIDATIONS = 20;

// Serves both reading and writing of the layout record, so a name added here works in both
// directions. A name that is missing here is refused when written.
constexpr std::pair<std::string_view, double LayoutData::*> LAYOUT_DATA[] = {
    {"left", &LayoutData::left},
    {"right", &LayoutData::right},
    {"top", &LayoutData::top},
    {"bottom", &LayoutData::bottom},
    {"centerX", &LayoutData::centerX},
    {"centerY", &LayoutData::centerY},
    {"percentWidth", &LayoutData::percentWidth},
    {"percentHeight", &LayoutData::percentHeight}};

// The order must be that of the enum, because blendModeName uses the mode's value as an index.
constexpr std::pair<BlendMode, std::string_view> BLEND_MODES[] = {{BlendMode::Auto, "auto"},
                                                                  {BlendMode::Normal, "normal"},
                                                                  {BlendMode::Additive, "add"},
                                                                  {BlendMode::None, "none"}};

}  // namespace

DisplayObject::~DisplayObject() {
    // Gives back the count taken in setMask; otherwise a mask that lives on would never be shown
    // again.
    if (mask_) --mask_->masked_;
}

void DisplayObject::onDestroy() {
    removeFromParent();
}

// ---- Place and look.

void DisplayObject::updateTransform() const {
    // Unturned objects are spared the sine and cosine.
    if (rotation_ == 0) {
        transform_.a = scaleX_;
        transform_.b = transform_.c = 0;
        transform_.d = scaleY_;
    } else {
        const double cos = std::cos(rotation_);
        const double sin = std::sin(rotation_);
        transform_.a = scaleX_ * cos;
        transform_.b = scaleX_ * sin;
        transform_.c = -scaleY_ * sin;
        transform_.d = scaleY_ * cos;
    }
    transformValid_ = true;
    // Chosen so that the pivot lands on (x, y): unturned, with x 100, scale 2 and pivot 10, tx is
    // 100 - 2 * 10 = 80, and the pivot comes to 2 * 10 + 80 = 100.
    transform_.tx = x_ - transform_.a * pivotX_ - transform_.c * pivotY_;
    transform_.ty = y_ - transform_.b * pivotX_ - transform_.d * pivotY_;
}

/// Updates only the place in the transform: moving is what happens most, and needs no new sine.
void DisplayObject::placeChanged() {
    // An invalid transform needs no patch: updateTransform works out the place as well.
    if (transformValid_) {
        transform_.tx = x_ - transform_.a * pivotX_ - transform_.c * pivotY_;
        transform_.ty = y_ - transform_.b * pivotX_ - transform_.d * pivotY_;
    }
    setRequiresRedraw();
}

void DisplayObject::setX(double x) {
    if (x_ == x) return;
    x_ = x;
    placeChanged();
}

void DisplayObject::setY(double y) {
    if (y_ == y) return;
    y_ = y;
    placeChanged();
}

void DisplayObject::setPivot(double x, double y) {
    if (pivotX_ == x && pivotY_ == y) return;
    pivotX_ = x;
    pivotY_ = y;
    placeChanged();
}

// The own bounds needn't start at 0: from -10 and 100 wide, a share of 0.5 puts the pivot at 40.
// As x and y stay the same, the object itself shifts in its parent.
void DisplayObject::alignPivot(double horizontal, double vertical) {
    const Rectangle own = ownBounds();
    setPivot(own.x + own.width * horizontal, own.y + own.height * vertical);
}

void DisplayObject::setScaleX(double scale) {
    if (scaleX_ == scale) return;
    scaleX_ = scale;
    // Scale is a factor in the matrix and in the pivot's offset, so patching the place isn't
    // enough.
    transformValid_ = false;
    setRequiresRedraw();
    // Comes last, so that the parent and the listeners already measure with the new scale.
    resized();
}

void DisplayObject::setScaleY(double scale) {
    if (scaleY_ == scale) return;
    scaleY_ = scale;
    transformValid_ = false;
    setRequiresRedraw();
    resized();
}

void DisplayObject::setRotation(double radians) {
    if (rotation_ == radians) return;
    rotation_ = radians;
    transformValid_ = false;
    setRequiresRedraw();
}

void DisplayObject::setAlpha(double alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    setRequiresRedraw();
}

void DisplayObject::setVisible(bool visible) {
    if (visible_ == visible) return;
    visible_ = visible;
    setRequiresRedraw();
}

void DisplayObject::setTouchable(bool touchable) {
    // Has no effect on the picture, so no redraw is asked for.
    touchable_ = touchable;
}

void DisplayObject::setBlendMode(BlendMode mode) {
    if (blendMode_ == mode) return;
    blendMode_ = mode;
    setRequiresRedraw();
}

std::string DisplayObject::blendModeName() const {
    return std::string(BLEND_MODES[static_cast<size_t>(blendMode_)].second);
}

void DisplayObject::setBlendModeName(const std::string& name) {
    for (const auto& [mode, modeName] : BLEND_MODES) {
        if (modeName == name) {
            setBlendMode(mode);
            return;
        }
    }
    // An unknown name leaves the present mode as it was.
    throw Error("There is no blend mode \"" + name + "\"");
}

void DisplayObject::setName(const std::string& name) {
    name_ = name;
}

void DisplayObject::setWidth(double width) {
    // An object of scale 0 has no size to compare with.
    if (scaleX_ == 0) setScaleX(1);
    setScaleX(scaleFor(width, this->width(), scaleX_));
}

void DisplayObject::setHeight(double height) {
    if (scaleY_ == 0) setScaleY(1);
    setScaleY(scaleFor(height, this->height(), scaleY_));
}

void DisplayObject::setMask(Ref<DisplayObject> mask) {
    if (mask_ == mask) return;
    // The old mask's count goes down before the reference is replaced, since that may be the last
    // one holding it. It is a count and not a flag because several objects can share a mask.
    if (mask_) --mask_->masked_;
    mask_ = std::move(mask);
    if (mask_) ++mask_->masked_;
    setRequiresRedraw();
}

void DisplayObject::resetToDefaults() {
    removeAllListeners();
    // Goes through the setter so that the mask's count is given back.
    setMask(nullptr);
    // The fresh matrix fits the values set below, so it can be marked valid at once. Parent and
    // stage are left alone here.
    transform_ = {};
    transformValid_ = true;
    x_ = y_ = pivotX_ = pivotY_ = rotation_ = 0;
    alpha_ = scaleX_ = scaleY_ = 1;
    visible_ = touchable_ = true;
    blendMode_ = BlendMode::Auto;
    layoutData_ = nullptr;
    // Lets dispose work again in the object's next life; with the flag still set it would return
    // at once and keep the listeners.
    disposed_ = false;
    name_.clear();
    setRequiresRedraw();
}

const PropertyTable* DisplayObject::properties() const {
    using T = DisplayObject;
    // Built on the first call and shared by all objects from then on.
    static const PropertyTable table =
        PropertyTable()
            .add<&T::x, &T::setX>("x")
            .add<&T::y, &T::setY>("y")
            .add<&T::pivotX, &T::setPivotX>("pivotX")
            .add<&T::pivotY, &T::setPivotY>("pivotY")
            .add<&T::scale, &T::setScale>("scale")
            .add<&T::scaleX, &T::setScaleX>("scaleX")
            .add<&T::scaleY, &T::setScaleY>("scaleY")
            .add<&T::rotation, &T::setRotation>("rotation")
            .add<&T::width, &T::setWidth>("width")
            .add<&T::height, &T::setHeight>("height")
            .add<&T::alpha, &T::setAlpha>("alpha")
            .add<&T::visible, &T::setVisible>("visible")
            .add<&T::touchable, &T::setTouchable>("touchable")
            .add<&T::blendModeName, &T::setBlendModeName>("blendMode")
            .add<&T::mask, &T::setMask>("mask")
            .add<&T::layoutDataValue, &T::setLayoutDataValue>("layoutData")
            .add<&T::includeInLayout, &T::setIncludeInLayout>("includeInLayout")
            .add<&T::name, &T::setName>("name");
    return &table;
}

// ---- Spaces.

Rectangle DisplayObject::bounds(const DisplayObject* space) const {
    return boundsUnder(transformTo(space));
}

Matrix DisplayObject::transformTo(const DisplayObject* space) const {
    Matrix result;
    const DisplayObject* object = this;
    // Climbs until it meets the wanted space or an object without a parent. The transform of the
    // object where it stops isn't applied, as its own space is the goal.
    for (; object != space && object->parent_; object = object->parent_) {
        result = result.then(object->transform());
        // The parent's shift comes on top of the child's place: a child at x 30 in a container
        // shifted by -100 lies at -70.
        result.tx += object->parent_->shift_.x;
        result.ty += object->parent_->shift_.y;
    }
    if (!space || object == space) return result;
    // The climb missed the wanted space, so that is no ancestor. Both are taken to the topmost
    // ancestor and the second way is reversed: from an object at x 30 to its sibling at x 10 the
    // offset is 30 - 10 = 20.
    return result.then(space->transformTo(nullptr).inverted());
}

bool DisplayObject::maskCovers(const Point& point) const {
    if (!mask_) return true;
    const Matrix toObject = mask_->parent_ ? mask_->transformTo(this) : mask_->transform();
    // A mask squeezed to nothing has determinant 0 and can't be inverted; it covers no point.
    return toObject.determinant() != 0 && mask_->covers(toObject.inverted().apply(point));
}

DisplayObject* DisplayObject::hitTest(const Point& point) {
    return visible_ && touchable_ && maskCovers(point) && covers(point) ? this : nullptr;
}

// ---- Layouts.

const LayoutData& DisplayObject::layoutData() const {
    // Objects without layout data share this one, so reading never allocates.
    static const LayoutData free;
    return layoutData_ ? *layoutData_ : free;
}

LayoutData& DisplayObject::changeLayoutData() {
    if (!layoutData_) layoutData_ = std::make_unique<LayoutData>();
    // The parent hears of it before the caller writes through the returned reference. A
    // childResized that read the data at once would still see the old values, so it should only
    // note that a layout is due.
    if (parent_) parent_->childResized(*this);
    return *layoutData_;
}

void DisplayObject::setLayoutData(const LayoutData& data) {
    changeLayoutData() = data;
}

void DisplayObject::setIncludeInLayout(bool included) {
    // The comparison spares an object that stays at the default both the allocation and a new
    // layout of its parent.
    if (included != includeInLayout()) changeLayoutData().included = included;
}

Value DisplayObject::layoutDataValue() const {
    const Value result = Value::makeRecord();
    for (const auto& [name, member] : LAYOUT_DATA) {
        const double value = layoutData().*member;
        // NaN marks a value that isn't given, so the record holds only those that are.
        if (!std::isnan(value)) result.record()->set(name, value);
    }
    return result;
}

void DisplayObject::setLayoutDataValue(const Value& value) {
    // Starts from empty data, so names missing from the record become unset instead of keeping
    // their old values. Only the included flag is carried over, as the record has no field for it.
    LayoutData data;
    data.included = includeInLayout();
    const ValueRecord* record = value.record();
    if (!record) throw Error("\"layoutData\" is no record");
    for (const auto& [name, number] : record->fields()) {
        const auto known =
            std::ranges::find(LAYOUT_DATA, name, [](const auto& each) { return each.first; });
        if (known == std::end(LAYOUT_DATA)) throw Error("Layouts know no \"" + name + "\"");
        data.*known->second = number.toNumber();
    }
    // Reached only when every field was understood; an error above leaves the old data untouched.
    setLayoutData(data);
}

void DisplayObject::resized() {
    if (parent_) parent_->childResized(*this);
    dispatch(DisplayEvent::Type::Resize);
}

void DisplayObject::validate() {
    Turn turn;
    // What is inside may turn out to need more room than those around it have given.
    for (int round = 0; round < MOST_VALIDATIONS; ++round) {
        Objects all;
        // Listed anew in each round, because settling may add or remove objects.
        listSubtree(all);
        bool changed = false;
        // The operator |= doesn't short-circuit, so each object is settled even after an earlier
        // one has changed. A round in which nothing changes ends the work.
        for (DisplayObject* each : all) changed |= each->settle();
        if (!changed) return;
    }
}

// ---- The tree.

DisplayObject* DisplayObject::root() {
    DisplayObject* object = this;
    while (object->parent_) object = object->parent_;
    return object;
}

// With a null ancestor the climb runs off the top and the answer is false.
bool DisplayObject::isInside(const DisplayObject* ancestor) const {
    const DisplayObject* object = this;
    while (object && object != ancestor) object = object->parent_;
    return object != nullptr;
}

void DisplayObject::removeFromParent(bool dispose) {
    if (parent_) {
        parent_->removeChild(this, dispose);
    } else if (dispose) {
        this->dispose();
    }
}

DisplayObject* DisplayObject::findByName(const std::string& name) {
    return name_ == name ? this : nullptr;
}

void DisplayObject::dispose() {
    if (disposed_) return;
    disposed_ = true;
    removeAllListeners();
}

void DisplayObject::reachStage(Stage& stage) {
    Objects reached;
    listSubtree(reached);
    // The first pass gives the whole subtree its stage, so that a listener told in the second
    // finds none of these objects half arrived.
    for (DisplayObject* each : reached) {
        each->stage_ = &stage;
        each->stageReached();
        // Frame listeners added while the object was off the stage are reported now; signal
        // reports those added later.
        if (each->findSignal(DisplayEvent::Type::EnterFrame)) stage.tellFramesTo(*each);
    }
    for (DisplayObject* each : reached) {
        // Listeners may take other objects off the stage again.
        if (each->stage_ != &stage || each->toldOfStage_) continue;
        // Set before anyone is told, so that a listener who causes another pass over the same
        // object doesn't have it told twice.
        each->toldOfStage_ = true;
        stage.objectAdded.dispatch(*each);
        // A listener of objectAdded may have taken the object away, which clears the flag; then
        // its own listeners hear nothing of an arrival.
        if (each->toldOfStage_) each->dispatch(DisplayEvent::Type::AddedToStage);
    }
}

void DisplayObject::tellLeavingStage() {
    // The object must still be on a stage here, as the pointer is followed without a check.
    Stage& stage = *stage_;
    Objects leaving;
    listSubtree(leaving);
    for (DisplayObject* each : leaving) {
        if (!leaving_) return;  // somebody who was told has finished the removal
        // Who was never told of arriving isn't told of leaving. Clearing the flag before the calls
        // below also keeps a nested removal from telling it twice.
        if (!each->toldOfStage_) continue;
        each->toldOfStage_ = false;
        if (stage.focus() == each) stage.setFocus(nullptr);
        stage.objectRemoved.dispatch(*each);
        each->dispatch(DisplayEvent::Type::RemovedFromStage);
    }
}

// ---- Events.

DisplaySignal* DisplayObject::findSignal(DisplayEvent::Type type) const {
    for (const auto& each : signals_) {
        // A signal whose listeners have all left counts as none, so callers can skip building an
        // event.
        if (each->type == type) return each->numListeners() > 0 ? each.get() : nullptr;
    }
    return nullptr;
}

DisplaySignal& DisplayObject::signal(DisplayEvent::Type type) {
    // An object that isn't on a stage yet is reported by reachStage when it gets there.
    if (type == DisplayEvent::Type::EnterFrame && stage_) stage_->tellFramesTo(*this);
    for (const auto& each : signals_) {
        if (each->type == type) return *each;
    }
    // Each signal is allocated on its own, so its address holds when the vector grows, even if a
    // listener adds a new type while another signal is dispatching.
    return *signals_.emplace_back(std::make_unique<DisplaySignal>(type));
}

void DisplayObject::removeAllListeners() {
    // The signals are emptied but not deleted, as one of them may be dispatching right now.
    for (const auto& each : signals_) each->removeAll();
}

bool DisplayObject::hasListeners(DisplayEvent::Type type) const {
    return findSignal(type);
}

void DisplayObject::call(DisplayEvent& event) {
    // Looked up again, because a listener called earlier may have removed the ones found when the
    // way was collected.
    DisplaySignal* signal = findSignal(event.type);
    if (!signal) return;
    event.currentTarget = this;
    signal->dispatch(event);
}

void DisplayObject::dispatchEvent(DisplayEvent& event) {
    Turn turn;
    event.target = this;
    // The way up is fixed before anyone is told: listeners may rebuild the tree.
    Objects listening;
    // An event that doesn't bubble ends the loop after the target itself.
    for (DisplayObject* each = this; each; each = event.bubbles ? each->parent_ : nullptr) {
        if (each->findSignal(event.type)) listening.push_back(each);
    }
    for (DisplayObject* each : listening) {
        // Asked between objects only, so the remaining listeners of the object that stopped the
        // event are still called.
        if (event.stopped()) return;
        each->call(event);
    }
}

void DisplayObject::dispatch(DisplayEvent::Type type, bool bubbles, const Value& data) {
    // Without bubbling only the object's own listeners count, and without those no event is built.
    // A bubbling event must still look further up, where an ancestor may be listening.
    if (!bubbles && !findSignal(type)) return;
    DisplayEvent event(type, bubbles, data);
    dispatchEvent(event);
}
