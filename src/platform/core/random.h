#pragma once

#include <cstdint>
#include <vector>

#include "platform/core/object.h"

/// The source of chance. The game asks one shared source; tests and the bot give it a seed and get
/// the same game again.
class Random : public virtual Object {
public:
    /// Seeded by the system.
    Random();
    explicit Random(uint64_t seed) { setSeed(seed); }

    void setSeed(uint64_t seed);

    /// Uniform in [0, 1).
    double next();
    /// Uniform in 0 … count - 1; 0 when there is nothing to choose from.
    int below(int count) { return count > 0 ? static_cast<int>(next() * count) : 0; }

    template <class T>
    void shuffle(std::vector<T>& items) {
        for (size_t i = items.size(); i > 1; --i) {
            std::swap(items[i - 1], items[static_cast<size_t>(below(static_cast<int>(i)))]);
        }
    }

    /// The source for everything that isn't given one of its own.
    static Random& shared();

private:
    uint64_t state_[4];
};
