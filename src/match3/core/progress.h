#pragma once

#include <bit>
#include <cstdint>
#include <vector>

#include "platform/core/object.h"

namespace match3 {

/// What the managers and goals of a level know besides the board, as plain numbers in the order in
/// which they were written.
class ProgressWriter {
public:
    void write(int number) { numbers_.push_back(number); }
    void writeReal(double number) { numbers_.push_back(std::bit_cast<int64_t>(number)); }
    void writeList(const std::vector<int>& list) {
        write(static_cast<int>(list.size()));
        for (int each : list) write(each);
    }
    const std::vector<int64_t>& numbers() const { return numbers_; }

private:
    std::vector<int64_t> numbers_;
};

class ProgressReader {
public:
    explicit ProgressReader(const std::vector<int64_t>& numbers) : numbers_(numbers) {}

    int read() { return static_cast<int>(numbers_.at(next_++)); }
    double readReal() { return std::bit_cast<double>(numbers_.at(next_++)); }
    std::vector<int> readList() {
        std::vector<int> list(static_cast<size_t>(read()));
        for (int& each : list) each = read();
        return list;
    }

private:
    const std::vector<int64_t>& numbers_;
    size_t next_ = 0;
};

/// Something in a level that has a state of its own, besides that of the cells. The automatic
/// player takes it along when it tries moves and goes back. Board objects are named by their cells.
class IInLevelProgress {
public:
    virtual void saveProgress(ProgressWriter& out) const = 0;
    /// Reads exactly what `saveProgress` wrote. The board has been rebuilt before.
    virtual void loadProgress(ProgressReader& in) = 0;

protected:
    ~IInLevelProgress() = default;
};

}  // namespace match3
