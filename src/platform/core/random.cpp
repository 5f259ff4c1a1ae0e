/*
 * Produces repeatable pseudo-random numbers: a seed is spread over four state words, and each draw
 * reads and then advances them.
 */
#include "platform/core/random.h"

#include <random>

// xoshiro256+, seeded through splitmix64.

Random::Random() {
    std::random_device device;
    setSeed((static_cast<uint64_t>(device()) << 32) | device());
}

void Random::setSeed(uint64_t seed) {
    // Each round mixes a different input reversibly, so at most one word can be 0; an all-zero
    // state would yield 0 forever.
    for (uint64_t& word : state_) {
        seed += 0x9E3779B97F4A7C15u;
        uint64_t mixed = seed;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
        word = mixed ^ (mixed >> 31);
    }
}

double Random::next() {
    const uint64_t result = state_[0] + state_[3];
    const uint64_t shifted = state_[1] << 17;
    state_[2] ^= state_[0];
    state_[3] ^= state_[1];
    state_[1] ^= state_[2];
    state_[0] ^= state_[3];
    state_[2] ^= shifted;
    state_[3] = (state_[3] << 45) | (state_[3] >> 19);
    // The top 53 bits fill a double exactly, so the largest result stays below 1.
    return static_cast<double>(result >> 11) * 0x1.0p-53;
}

Random& Random::shared() {
    static const Ref<Random>* source = new Ref<Random>(make<Random>());
    return **source;
}
