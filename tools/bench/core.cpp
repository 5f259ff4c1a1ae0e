// How dear the runtime's everyday things are: calls, signals, objects, the container.

#include "platform/core/core.h"

#include <algorithm>
#include <functional>

#include "bench.h"

namespace {

struct Service : virtual Object {
    int calls = 0;
};

/// Nanoseconds for one call of `work`: the best of several rounds, for other programs only ever
/// slow one down.
template <class Work>
double nanoseconds(Work&& work) {
    constexpr int rounds = 15;
    constexpr int repeats = 200'000;
    double best = 1e9;
    for (int round = 0; round < rounds; ++round) {
        const double start = threadMs();
        for (int i = 0; i < repeats; ++i) work();
        best = std::min(best, (threadMs() - start) * 1e6 / repeats);
    }
    return best;
}

const Benchmark core("core", [](const Benchmark::Options&) {
    const Ref<Service> service = make<Service>();
    const auto listener = [counter = service.get()](int amount) { counter->calls += amount; };

    std::function<void(int)> function = listener;
    auto* called = &function;
    // Nobody may look through the pointer and call the listener directly.
    asm volatile("" : "+r"(called));

    Signal<int> one, ten;
    one.add(service.get(), listener);
    for (int i = 0; i < 10; ++i) ten.add(service.get(), listener);

    const auto context = make<Context>();
    context->injector().map<Service>().toValue(service);

    return Benchmark::Figures{
        {"plain_call_ns", nanoseconds([&] { (*called)(1); })},
        {"dispatch_1_ns", nanoseconds([&] { one.dispatch(1); })},
        {"dispatch_10_ns", nanoseconds([&] { ten.dispatch(1); })},
        {"make_ns", nanoseconds([&] { (void)make<Service>(); })},
        {"lookup_ns", nanoseconds([&] { context->injector().get<Service>()->calls += 1; })},
    };
});

}  // namespace
