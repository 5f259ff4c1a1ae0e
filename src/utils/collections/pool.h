#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/object.h"
#include "platform/core/value.h"

namespace utils {

/// Keeps objects that are costly to build, such as pictures and skeletons, for the next use.
/// Releasing it ends all that it holds.
template <class T>
class Pool final : public ISuspended {
public:
    using Supplier = std::function<Ref<T>()>;
    using Utilizer = std::function<void(const Ref<T>&)>;
    /// Runs a step later, on another frame for instance.
    using Scheduler = std::function<void(std::function<void()> step)>;

    /// `supplier` makes an object, `utilizer` ends one for which there is no place. The first
    /// `initialSize` objects are made at once.
    Pool(int initialSize, int maxSize, Supplier supplier, Utilizer utilizer);
    void init() override;

    /// The object that came back last, or a new one.
    Ref<T> pop();
    void push(Ref<T> object);

    /// Makes objects ahead of need, one a step, until so many were made since the beginning; those
    /// that `pop` had to make count as well.
    void saturateTo(int size, Scheduler scheduler);

    /// Ends the objects beyond the first `size`.
    void flushTo(int size);
    void flush() { flushTo(initialSize_); }
    void release() override;

private:
    Ref<T> produce();

    const int initialSize_;
    int maxSize_;
    Supplier supplier_;
    Utilizer utilizer_;

    std::vector<Ref<T>> objects_;
    int capacity_;  // grows by doubling, shrinks with a flush
    int produced_ = 0;
};

template <class T>
Pool<T>::Pool(int initialSize, int maxSize, Supplier supplier, Utilizer utilizer)
    : initialSize_(initialSize),
      maxSize_(maxSize),
      supplier_(std::move(supplier)),
      utilizer_(std::move(utilizer)),
      capacity_(2 * initialSize) {
    if (initialSize < 0) throw RangeError("initialSize < 0");
    if (maxSize < initialSize) throw RangeError("maxSize < initialSize");
}

template <class T>
void Pool<T>::init() {
    for (int i = 0; i < initialSize_; ++i) objects_.push_back(produce());
    produced_ = 0;
}

template <class T>
Ref<T> Pool<T>::produce() {
    ++produced_;
    Ref<T> object = supplier_();
    if (!object) throw Error("item is not " + Value(classOf<T>()).toText());
    return object;
}

template <class T>
Ref<T> Pool<T>::pop() {
    if (objects_.empty()) return produce();
    Ref<T> object = std::move(objects_.back());
    objects_.pop_back();
    return object;
}

template <class T>
void Pool<T>::push(Ref<T> object) {
    if (!object) throw Error("item is not " + Value(classOf<T>()).toText());
    const int count = static_cast<int>(objects_.size());
    if (count >= capacity_) {
        const int grown = std::min(maxSize_, std::max(1, capacity_) * 2);
        if (grown <= count) {
            utilizer_(object);
            return;
        }
        capacity_ = grown;
    }
    objects_.push_back(std::move(object));
}

template <class T>
void Pool<T>::saturateTo(int size, Scheduler scheduler) {
    scheduler([pool = Weak<Pool>(this), size, scheduler] {
        if (!pool || !pool->supplier_ || pool->produced_ >= size) return;
        pool->push(pool->produce());
        pool->saturateTo(size, scheduler);
    });
}

template <class T>
void Pool<T>::flushTo(int size) {
    const auto kept = std::min(static_cast<size_t>(std::max(size, 0)), objects_.size());
    const std::vector<Ref<T>> surplus(objects_.begin() + static_cast<std::ptrdiff_t>(kept),
                                      objects_.end());
    objects_.resize(kept);
    capacity_ = static_cast<int>(kept);
    for (const Ref<T>& each : surplus) utilizer_(each);
}

template <class T>
void Pool<T>::release() {
    maxSize_ = 0;  // what comes back from now on ends
    supplier_ = nullptr;
    flushTo(0);
}

}  // namespace utils
