/*
 * Keeps items in a buffer within the object until they outgrow it, then in a heap block that
 * doubles whenever it is full. `data_` points to whichever is in use, so access needs no case
 * distinction, and comparing it with `own()` tells whether there is a block to give back. Growing,
 * moving and freeing all rely on that comparison. Pointers and iterators into the list go stale
 * when it grows.
 */
#pragma once

#include <cstddef>
#include <memory>
#include <utility>

namespace match3 {

/// A list whose first `Inline` items lie in the list itself. Almost every hit has one target and
/// almost every cell one object, and there are thousands of them in a second of the bot's play.
template <class T, size_t Inline>
class SmallList {
public:
    SmallList() = default;
    SmallList(std::initializer_list<T> items) {
        for (const T& each : items) push_back(each);
    }
    template <class Iterator>
    SmallList(Iterator first, Iterator last) {
        for (; first != last; ++first) push_back(*first);
    }
    SmallList(const SmallList& other) : SmallList(other.begin(), other.end()) {}
    SmallList(SmallList&& other) noexcept { take(other); }
    ~SmallList() { free(); }

    SmallList& operator=(const SmallList& other) {
        if (this != &other) {
            // Keeps the storage it has, so a list that once grew doesn't need to allocate again
            // for as many items.
            clear();
            for (const T& each : other) push_back(each);
        }
        return *this;
    }
    SmallList& operator=(SmallList&& other) noexcept {
        if (this != &other) {
            free();
            take(other);
        }
        return *this;
    }

    // Takes the item by value, so pushing an element of the list itself works even when the list
    // grows: the copy exists before the old storage goes.
    void push_back(T item) { emplace_back(std::move(item)); }
    template <class... Args>
    T& emplace_back(Args&&... args) {
        if (size_ == capacity_) grow();
        return *std::construct_at(data_ + size_++, std::forward<Args>(args)...);
    }
    // Appends and then swaps the item down to its place, which keeps the others in order: 9 put at
    // 1 in {1, 2, 3} gives {1, 2, 3, 9}, {1, 2, 9, 3}, {1, 9, 2, 3}. `place` may be at most the
    // old size.
    void insert(size_t place, T item) {
        emplace_back(std::move(item));
        for (size_t i = size_ - 1; i > place; --i) std::swap(data_[i], data_[i - 1]);
    }
    // Moves the later items down by one and destroys the moved-from last one. `place` must be
    // below `size_`.
    void erase(size_t place) {
        std::move(data_ + place + 1, data_ + size_, data_ + place);
        pop_back();
    }
    void pop_back() { std::destroy_at(data_ + --size_); }
    void clear() {
        std::destroy_n(data_, size_);
        size_ = 0;
    }

    size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    T* data() { return data_; }
    const T* data() const { return data_; }
    T& operator[](size_t index) { return data_[index]; }
    const T& operator[](size_t index) const { return data_[index]; }
    T& front() { return data_[0]; }
    const T& front() const { return data_[0]; }
    T& back() { return data_[size_ - 1]; }
    const T& back() const { return data_[size_ - 1]; }
    T* begin() { return data_; }
    T* end() { return data_ + size_; }
    const T* begin() const { return data_; }
    const T* end() const { return data_ + size_; }

private:
    T* own() { return reinterpret_cast<T*>(own_); }

    void grow() {
        T* larger = std::allocator<T>().allocate(capacity_ * 2);
        // The new storage is raw memory, so the items are constructed there by moving, and the old
        // ones still have to be destroyed.
        std::uninitialized_move_n(data_, size_, larger);
        std::destroy_n(data_, size_);
        if (data_ != own()) std::allocator<T>().deallocate(data_, capacity_);
        data_ = larger;
        capacity_ *= 2;
    }

    /// Leaves `other` empty. This list holds nothing.
    void take(SmallList& other) {
        // Inline items lie inside the other object and can't change hands by pointer, so they are
        // moved one by one. They fit, as this list has its own buffer in use.
        if (other.data_ == other.own()) {
            std::uninitialized_move_n(other.data_, other.size_, data_);
            size_ = other.size_;
            other.clear();
            return;
        }
        // A heap block just changes its owner. The other list goes back to its inline buffer, or
        // both would free the same block.
        data_ = std::exchange(other.data_, other.own());
        size_ = std::exchange(other.size_, 0);
        capacity_ = std::exchange(other.capacity_, Inline);
    }

    // Leaves a valid empty list on the inline buffer, which is the state that `take` needs in move
    // assignment.
    void free() {
        clear();
        if (data_ != own()) std::allocator<T>().deallocate(data_, capacity_);
        data_ = own();
        capacity_ = Inline;
    }

    // Raw bytes instead of an array of T, so that no item is constructed before it is added and T
    // needs no default constructor.
    alignas(T) std::byte own_[sizeof(T) * Inline];
    T* data_ = own();
    uint32_t size_ = 0;
    uint32_t capacity_ = Inline;
};

}  // namespace match3
