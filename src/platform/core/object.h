#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/core/class_info.h"
#include "platform/core/turn.h"

class PropertyTable;
class Tie;
class Value;
template <class T>
class Ref;
template <class T>
class Weak;

/// The base of everything that is shared. An object lives as long as somebody holds a `Ref` to it
/// and ends once: by `destroy()` or with its last `Ref`, whichever comes first.
///
/// Interfaces and classes inherit it `virtual`, so an object reached through two interfaces is one
/// identity with one count. Constructors only store; whatever calls out (virtual functions,
/// signals, callbacks) waits for `init()`, which `make` calls.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// The second step of construction. Callbacks and virtual calls are allowed from here on.
    virtual void init() {}

    /// Ends the object: runs `onDestroy()`, then releases what it holds, last first, and takes its
    /// listeners, timers and requests away. Harmless when repeated. The memory stays readable for
    /// as long as somebody holds a `Ref`, and at least until the turn ends.
    void destroy();
    bool destroyed() const { return destroyed_; }

    /// The class that the object was made as.
    Class classInfo() const { return class_; }

    /// Properties by name, for bindings, text templates and data rules. Reading an unknown name
    /// gives an undefined value; writing one is an error.
    virtual const PropertyTable* properties() const { return nullptr; }
    virtual bool hasProperty(std::string_view name) const;
    virtual Value getProperty(std::string_view name) const;
    virtual void setProperty(std::string_view name, const Value& value);

    /// How the object reads in messages; its class name unless it knows better.
    virtual std::string toString() const;

    /// Living objects by class name, for finding leaks.
    static std::map<std::string, int> living();
    static int livingCount() { return livingCount_; }

protected:
    Object() = default;
    virtual ~Object();

    virtual void onDestroy() {}

    /// Keeps `held` until this object ends. A release handle is then released, anything else let
    /// go.
    template <class T>
    T* hold(Ref<T> held);

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    friend class Tie;
    friend class Injector;

    /// Tells `Weak` pointers whether their object is still there.
    struct WeakFlag {
        bool ended = false;
        int watchers = 0;
    };
    struct Belongings;

    void addRef() const { ++refs_; }
    void dropRef() const {
        if (--refs_ == 0) const_cast<Object*>(this)->loseLastRef();
    }
    void loseLastRef();
    void letGo();
    void keep(Ref<Object> held, void (*release)(Object&));
    WeakFlag* flag() const;
    static void freeRemains(void* object);

    /// Counts the object as living and starts it.
    void start(Class made);
    void setClass(Class made);

    mutable int refs_ = 1;
    bool destroyed_ = false;
    bool remains_ = false;
    mutable WeakFlag* flag_ = nullptr;
    Class class_ = nullptr;
    Tie* ties_ = nullptr;
    Belongings* belongings_ = nullptr;

    static inline int livingCount_ = 0;
};

/// Owns an object together with everybody else who has a `Ref` to it. A forward declaration of `T`
/// is enough for a member.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(const_cast<std::remove_const_t<T>*>(object)), pointer_(object) {
        if (object_) object_->addRef();
    }
    Ref(const Ref& other) : object_(other.object_), pointer_(other.pointer_) {
        if (object_) object_->addRef();
    }
    Ref(Ref&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)),
          pointer_(std::exchange(other.pointer_, nullptr)) {}
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : object_(other.object_), pointer_(other.pointer_) {
        if (object_) object_->addRef();
    }
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(Ref<U>&& other)
    noexcept : object_(std::exchange(other.object_, nullptr)), pointer_(other.pointer_) {
        other.pointer_ = nullptr;
    }
    /// Filled by the container: the first parameter of a constructor turns into what is needed.
    template <class In>
    requires requires { typename In::FillsRefs; }
    Ref(const In& in) : Ref(in.template get<T>()) {}

    ~Ref() {
        if (object_) object_->dropRef();
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        std::swap(pointer_, other.pointer_);
        return *this;
    }

    T* get() const { return pointer_; }
    T* operator->() const { return pointer_; }
    T& operator*() const { return *pointer_; }
    explicit operator bool() const { return pointer_ != nullptr; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return object_ == other.object_;
    }
    bool operator==(const T* other) const { return pointer_ == other; }
    bool operator==(std::nullptr_t) const { return pointer_ == nullptr; }

private:
    template <class U>
    friend class Ref;
    template <class U, class... Args>
    friend Ref<U> make(Args&&... args);
    friend class Injector;

    struct Adopt {};
    Ref(T* object, Adopt) : object_(object), pointer_(object) {}

    Object* object_ = nullptr;
    T* pointer_ = nullptr;
};

/// Watches an object without keeping it: `get()` gives null from the moment it ends.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : pointer_(object), flag_(object ? object->flag() : nullptr) {
        if (flag_) ++flag_->watchers;
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}
    Weak(const Weak& other) : pointer_(other.pointer_), flag_(other.flag_) {
        if (flag_) ++flag_->watchers;
    }
    Weak(Weak&& other) noexcept
        : pointer_(std::exchange(other.pointer_, nullptr)),
          flag_(std::exchange(other.flag_, nullptr)) {}
    ~Weak() {
        if (flag_ && --flag_->watchers == 0) delete flag_;
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(pointer_, other.pointer_);
        std::swap(flag_, other.flag_);
        return *this;
    }

    T* get() const { return flag_ && !flag_->ended ? pointer_ : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* pointer_ = nullptr;
    Object::WeakFlag* flag_ = nullptr;
};

/// Makes a shared object: constructs it, then calls its `init()`.
template <class T, class... Args>
[[nodiscard]] Ref<T> make(Args&&... args) {
    Ref<T> made(new T(std::forward<Args>(args)...), typename Ref<T>::Adopt{});
    made.object_->start(classOf<T>());
    return made;
}

/// The same object as another class or interface, or null when it is none.
template <class T, class U>
Ref<T> cast(const Ref<U>& object) {
    return Ref<T>(dynamic_cast<T*>(object.get()));
}

/// Undoes what its giver started: a listener, a hold, a timer, a mapping, a window. Its giver keeps
/// what it stands for alive, so dropping a handle changes nothing; undoing is always `release()`.
class ISuspended : public virtual Object {
public:
    virtual void release() = 0;
};

template <class T>
T* Object::hold(Ref<T> held) {
    T* pointer = held.get();
    if constexpr (std::is_base_of_v<ISuspended, T>) {
        keep(std::move(held), [](Object& object) { dynamic_cast<ISuspended&>(object).release(); });
    } else {
        keep(std::move(held), nullptr);
    }
    return pointer;
}

/// Something that acts for an owner and must stop when the owner ends: a listener, a timer, a
/// tween, a request on its way.
class Tie {
public:
    Tie(const Tie&) = delete;
    Tie& operator=(const Tie&) = delete;

protected:
    Tie() = default;
    virtual ~Tie() { untie(); }

    /// An owner that has ended already ends the tie at once.
    void tieTo(Object* owner);
    void untie();
    Object* owner() const { return owner_; }

    virtual void ownerEnded() = 0;

private:
    friend class Object;

    Object* owner_ = nullptr;
    Tie* previous_ = nullptr;
    Tie* next_ = nullptr;
};
