#pragma once

#include <algorithm>
#include <array>
#include <cassert>
#include <cstddef>

namespace match3 {

/// A list that needs no memory of its own, for answers that are asked thousands of times a move.
template <class T, size_t Capacity>
class FixedList {
public:
    FixedList() {}  // leaves the places unset on purpose

    void push_back(T item) {
        assert(size_ < Capacity);
        items_[size_++] = item;
    }
    void clear() { size_ = 0; }
    void resize(size_t size) { size_ = size; }

    size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    T& operator[](size_t index) { return items_[index]; }
    const T& operator[](size_t index) const { return items_[index]; }
    const T& front() const { return items_[0]; }
    const T& back() const { return items_[size_ - 1]; }
    T* begin() { return items_.data(); }
    T* end() { return items_.data() + size_; }
    const T* begin() const { return items_.data(); }
    const T* end() const { return items_.data() + size_; }
    bool contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

private:
    std::array<T, Capacity> items_;
    size_t size_ = 0;
};

}  // namespace match3
