#include "platform/core/context.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "utils/context/create_class.h"
#include "utils/context/list_dependency_provider.h"
#include "utils/context/suspended_map.h"
#include "utils/purse.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;

class Opened final : public Notice<> {};

struct Count final : Command {
    explicit Count(Inject in) : purse_(in) {}
    void execute() override { purse_->setCoins(purse_->coins() + 1); }
    Ref<Purse> purse_;
};

struct Greeter final : Mediator {
    explicit Greeter(Inject in) : purse_(in) {}
    void init() override { purse_->setName("greeted"); }
    Ref<Purse> purse_;
};

TEST(SuspendedMap, LastsUntilItsHandleIsReleased) {
    const Ref<Context> context = make<Context>();
    Injector& injector = context->injector();
    const Ref<Purse> purse = make<Purse>(0);
    const Ref<ISuspended> value = suspendedValueMap<Purse>(injector, purse);
    const Ref<ISuspended> command = suspendedCommandMap<Opened, Count>(context->commands());
    const Ref<ISuspended> mediator = suspendedMediatorMap<Opened, Greeter>(context->mediators());
    const Ref<ISuspended> singleton = suspendedSingletonMap<Opened>(injector, "other");

    injector.get<Opened>()->call();
    command->release();
    injector.get<Opened>()->call();
    EXPECT_EQ(purse->coins(), 1);
    const Ref<Opened> view = injector.get<Opened>("other");
    context->mediators().mediate(*view);
    EXPECT_EQ(purse->name(), "greeted");
    mediator->release();
    singleton->release();
    value->release();
    EXPECT_FALSE(injector.has<Purse>() || injector.has<Opened>("other"));
    EXPECT_TRUE(view->destroyed());
}

TEST(HandleType, WaitsForAMapping) {
    const Ref<Injector> injector = make<Injector>();
    int calls = 0;
    const auto wait = [&] {
        handleType(
            nullptr, *injector, classOf<Purse>(), [&] { ++calls; }, "a");
    };
    wait();
    injector->map<Purse>("b").toValue(make<Purse>(0));
    EXPECT_EQ(calls, 0);
    injector->map<Purse>("a").toValue(make<Purse>(0));
    EXPECT_EQ(calls, 1);
    wait();
    EXPECT_EQ(calls, 2);
    injector->unmap<Purse>("a");
    injector->map<Purse>("a").toValue(make<Purse>(0));
    EXPECT_EQ(calls, 2);
}

struct Door final : virtual Object {
    void inject(Inject in) {
        purse = in.named("key").get<Purse>();
        ++injected;
    }
    Ref<Purse> purse;
    int injected = 0;
};

TEST(LazyValueProvider, InjectsAtTheFirstRequest) {
    const Ref<Injector> injector = make<Injector>();
    const Ref<Door> door = make<Door>(), unused = make<Door>();
    injector->map<Door>().toProvider(make<LazyValueProvider<Door>>(door));
    injector->map<Door>("unused").toProvider(make<LazyValueProvider<Door>>(unused));
    injector->map<Purse>("key").toValue(make<Purse>(1));
    for (int i = 0; i < 3; ++i) EXPECT_EQ(injector->get<Door>(), door);
    EXPECT_EQ(door->injected, 1);
    injector->unmap<Door>();
    injector->unmap<Door>("unused");
    EXPECT_TRUE(door->destroyed());
    EXPECT_FALSE(unused->destroyed());
}

/// Each of two named purses needs the other.
struct CircularPurses final : ListDependencyProvider<Purse, int> {
    explicit CircularPurses(Injector& in) : ListDependencyProvider(in, {0, 1}) {}
    std::string getMappedName(const int& number) const override { return std::to_string(number); }
    Ref<Purse> getMappedValue(const int& number) override {
        return injector().get<Purse>(getMappedName(1 - number));
    }
};

TEST(ListDependencyProvider, NamesACircleAmongItsObjects) {
    const Ref<Injector> injector = make<Injector>();
    const auto purses = make<CircularPurses>(*injector);
    purses->map();
    try {
        purses->initAll();
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_NE(error.message().find("Purse named \"1\" -> "), std::string::npos)
            << error.message();
    }
}

/// Purses named by their coins.
struct Purses final : ListDependencyProvider<Purse, int> {
    Purses(Injector& in, Log& calls) : ListDependencyProvider(in, {3, 1, 2}), log(calls) {}
    std::string getMappedName(const int& coins) const override { return std::to_string(coins); }
    Ref<Purse> getMappedValue(const int& coins) override {
        log.push_back("make " + std::to_string(coins));
        return injector().create<Purse>(coins);
    }
    void destroyMappedValue(Purse& purse) override {
        log.push_back("end " + std::to_string(purse.coins()));
    }
    void postMapped() override { log.push_back("mapped"); }
    void preUnmapped() override { log.push_back("unmapping"); }
    Log& log;
};

TEST(ListDependencyProvider, MakesEachElementWhenAsked) {
    const Ref<Injector> injector = make<Injector>();
    Log log;
    const Ref<Purses> purses = make<Purses>(*injector, log);
    purses->map();
    const Ref<Purse> two = injector->get<Purse>("2");
    EXPECT_EQ(injector->get<Purse>("2"), two);
    EXPECT_EQ(purses->valueList()[2], two);
    EXPECT_EQ(purses->valueMap().at("2"), two);
    purses->unmap();
    EXPECT_EQ(
        log, (Log{"mapped", "make 2", "make 3", "make 1", "unmapping", "end 3", "end 1", "end 2"}));
    EXPECT_FALSE(injector->has<Purse>("2"));
}

struct Eleven final : virtual Object {
    Eleven(int a, int b, int c, int d, int e, int f, int g, int h, int i, int j, std::string k)
        : sum(std::to_string(a + b + c + d + e + f + g + h + i + j) + k) {}
    std::string sum;
};

TEST(CreateClass, TakesUpToElevenArguments) {
    const Constructor purse = constructorOf<Purse, int, std::string>();
    const Ref<Purse> made = cast<Purse>(createClass(purse, {"5", "mine"}));
    EXPECT_EQ(made->coins(), 5);
    EXPECT_EQ(made->name(), "mine");
    EXPECT_EQ(cast<Purse>(createClass(purse, {}))->coins(), 0);

    const Constructor eleven =
        constructorOf<Eleven, int, int, int, int, int, int, int, int, int, int, std::string>();
    const std::vector<Value> arguments{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, "!"};
    EXPECT_EQ(cast<Eleven>(createClass(eleven, arguments))->sum, "55!");
    try {
        (void)createClass(eleven, std::vector<Value>(12));
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "Constructor with 12 args not supported");
    }
}

}  // namespace
