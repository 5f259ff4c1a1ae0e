// How fast the board plays: any of the possible moves, up to the stable board, again and again.

#include <cstdlib>
#include <new>

#include "bench.h"
#include "match3/random_levels.h"

namespace {

thread_local size_t allocations = 0;

}  // namespace

// The sanitizers have a `new` and a `delete` of their own, and nobody measures under them.
#ifndef __SANITIZE_ADDRESS__
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}
#endif

namespace {

using namespace match3;
using namespace match3::test;

struct Speed {
    double movesPerSecond;
    double allocationsPerMove;
};

/// Games of 25 moves. Looking for the possible moves counts, setting up the board doesn't.
template <class MakeLevel>
Speed measure(int games, MakeLevel&& makeLevel) {
    Random random(1);
    double moves = 0, ms = 0, allocated = 0;
    for (int game = 0; game < games; ++game) {
        Board board(makeLevel(random), static_cast<uint64_t>(game));
        board.field.checkGameObjectsToCreate();
        const size_t before = allocations;
        const double start = threadMs();
        for (int i = 0; i < 25 && playRandomMove(board.field, random); ++i) ++moves;
        ms += threadMs() - start;
        allocated += static_cast<double>(allocations - before);
    }
    return {moves * 1000 / ms, allocated / moves};
}

const Benchmark board("board", [](const Benchmark::Options&) {
    const Speed plain = measure(4000, [](Random&) { return levelOf(plainDrawing(9, 11)); });
    const Speed mixed = measure(1000, mixedLevel);
    return Benchmark::Figures{{"moves_per_s", plain.movesPerSecond},
                              {"allocations_per_move", plain.allocationsPerMove},
                              {"all_kinds_moves_per_s", mixed.movesPerSecond}};
});

}  // namespace
