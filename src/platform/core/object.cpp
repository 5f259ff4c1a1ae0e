/*
 * Runs the life of counted objects: starting, ending, letting go and, as a separate last step,
 * freeing. An object that loses its last `Ref` is first ended through `destroy()`, then put on a
 * list shared by all objects, and deleted when `Turn::freeRemains()` works that list off. Ending
 * runs `onDestroy()`, then releases belongings and finally unhooks ties. The shared list and
 * counters have no lock, so all this must stay on one thread.
 */
#include "platform/core/object.h"

#include <vector>

#include "platform/core/error.h"
#include "platform/core/names.h"
#include "platform/core/properties.h"
#include "platform/core/value.h"

namespace {

struct Remains {
    void* object;
    void (*free)(void*);
};

// Never destroyed: objects may end while the program does.
std::vector<Remains>& allRemains() {
    static auto* remains = new std::vector<Remains>;
    return *remains;
}

Class firstClass = nullptr;

}  // namespace

void Turn::leave(void* remains, void (*free)(void*)) {
    allRemains().push_back({remains, free});
    pending_ = true;
}

void Turn::freeRemains() {
    // Destructors let go of further objects, which join the list while it is worked off.
    std::vector<Remains>& remains = allRemains();
    std::vector<Remains> batch;
    while (!remains.empty()) {
        // The swap keeps the vector being walked unchanged while `leave()` appends to the other
        // one; appending to the walked one could move its storage.
        batch.swap(remains);
        for (const Remains& each : batch) each.free(each.object);
        batch.clear();
    }
    pending_ = false;
}

struct Object::Belongings {
    struct Held {
        Ref<Object> object;
        void (*release)(Object&);
    };
    std::vector<Held> held;
};

Object::~Object() {
    // Ties are left here when `destroy()` never ran, as when a derived constructor throws. `ties_`
    // is read afresh each round because `ownerEnded()` may unhook further ties.
    while (ties_) {
        Tie* tie = ties_;
        tie->untie();
        tie->ownerEnded();
    }
    delete belongings_;
    if (flag_) {
        flag_->ended = true;
        if (--flag_->watchers == 0) delete flag_;
    }
}

void Object::destroy() {
    if (destroyed_) return;
    destroyed_ = true;
    Turn turn;
    const Ref<Object> self(this);
    // From here on a `Weak` to this object gives null, even inside `onDestroy()`.
    if (flag_) flag_->ended = true;
    try {
        onDestroy();
    } catch (...) {
        letGo();
        throw;
    }
    letGo();
}

void Object::letGo() {
    if (belongings_) {
        while (!belongings_->held.empty()) {
            const Belongings::Held last = std::move(belongings_->held.back());
            belongings_->held.pop_back();
            if (last.release) uncaught::guard([&] { last.release(*last.object); });
        }
    }
    while (ties_) {
        Tie* tie = ties_;
        tie->untie();
        uncaught::guard([&] { tie->ownerEnded(); });
    }
}

void Object::loseLastRef() {
    Turn turn;
    if (!destroyed_) {
        // The count is 0 here; without this 1, the `Ref` that `destroy()` takes to its own object
        // would bring it back to 0 and enter this method again. Now it goes 1, 2, 1, and the
        // decrement below tells whether a new `Ref` has stayed.
        refs_ = 1;
        uncaught::guard([&] { destroy(); });
        if (--refs_ > 0) return;  // somebody has taken a new `Ref` meanwhile
    }
    // A `Ref` taken and dropped before the freeing must not list the object twice, or it would be
    // deleted twice.
    if (remains_) return;
    remains_ = true;
    if (class_) {
        --class_->living_;
        --livingCount_;
    }
    Turn::leave(this, &Object::freeRemains);
}

void Object::freeRemains(void* remains) {
    auto* object = static_cast<Object*>(remains);
    object->remains_ = false;
    if (object->refs_ == 0) {
        delete object;
        return;
    }
    // A `Ref` taken since keeps the object: it counts as living again and is listed anew once its
    // last `Ref` goes.
    if (object->class_) {
        ++object->class_->living_;
        ++livingCount_;
    }
}

void Object::keep(Ref<Object> held, void (*release)(Object&)) {
    if (!held) return;
    // The belongings may have been worked off already, so a late one is released at once.
    if (destroyed_) {
        if (release) release(*held);
        return;
    }
    if (!belongings_) belongings_ = new Belongings;
    belongings_->held.push_back({std::move(held), release});
}

Object::WeakFlag* Object::flag() const {
    // The object itself is the first watcher: with one `Weak` the count is 2, and the last of the
    // two to go deletes the flag. Starting from `destroyed_` makes a `Weak` to an ended object
    // give null.
    if (!flag_) flag_ = new WeakFlag{destroyed_, 1};
    return flag_;
}

void Object::setClass(Class made) {
    class_ = made;
    ++made->living_;
    ++livingCount_;
    if (!made->listed_) {
        made->listed_ = true;
        made->next_ = std::exchange(firstClass, made);
    }
}

void Object::start(Class made) {
    setClass(made);
    Turn turn;
    try {
        init();
    } catch (...) {
        destroy();  // it may have handed itself out already
        throw;
    }
}

std::map<std::string, int> Object::living() {
    std::map<std::string, int> result;
    for (Class each = firstClass; each; each = each->next_) {
        if (each->living_ != 0) result[each->qualifiedName()] += each->living_;
    }
    return result;
}

bool Object::hasProperty(std::string_view name) const {
    return properties() && properties()->find(name);
}

Value Object::getProperty(std::string_view name) const {
    const Property* property = properties() ? properties()->find(name) : nullptr;
    return property && property->get ? property->get(*this) : Value();
}

void Object::setProperty(std::string_view name, const Value& value) {
    const Property* property = properties() ? properties()->find(name) : nullptr;
    if (!property || !property->set) {
        throw Error("Property " + std::string(name) + " of " + toString() + " can't be set");
    }
    property->set(*this, value);
}

std::string Object::toString() const {
    return "[object " + shortName(typeid(*this)) + "]";
}

void Tie::tieTo(Object* owner) {
    untie();
    if (!owner) return;
    if (owner->destroyed_) {
        ownerEnded();
        return;
    }
    owner_ = owner;
    next_ = owner->ties_;
    if (next_) next_->previous_ = this;
    owner->ties_ = this;
}

void Tie::untie() {
    if (!owner_) return;
    if (previous_) {
        previous_->next_ = next_;
    } else {
        owner_->ties_ = next_;
    }
    if (next_) next_->previous_ = previous_;
    owner_ = nullptr;
    previous_ = next_ = nullptr;
}
