#include "platform/core/context.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "platform/core/error.h"

namespace {

using Log = std::vector<std::string>;

struct IClock : virtual Object {
    virtual int hour() const = 0;
};
struct Clock final : IClock {
    int hour() const override { return 7; }
};
struct Person final : virtual Object {
    explicit Person(Inject in, std::string given = {})
        : clock(in), guest(in.named("guest").optional()), age(in.value<int>("age")), name(given) {}
    Ref<IClock> clock;
    Ref<IClock> guest;
    int age;
    std::string name;
};

TEST(Injector, FillsConstructors) {
    const auto injector = make<Injector>();
    injector->map<IClock>().toSingleton<Clock>();
    injector->map<int>("age").toValue(40);
    const Ref<Person> person = injector->create<Person>("Ida");
    EXPECT_EQ(person->clock->hour(), 7);
    EXPECT_FALSE(person->guest);
    EXPECT_EQ(person->age, 40);
    EXPECT_EQ(person->name, "Ida");
    EXPECT_EQ(person->clock, injector->get<IClock>());
}

struct Egg;
struct Hen final : virtual Object {
    explicit Hen(Inject in);
    Ref<Egg> egg;
};
struct Egg final : virtual Object {
    explicit Egg(Inject in) : hen(in) {}
    Ref<Hen> hen;
};
Hen::Hen(Inject in) : egg(in) {}

std::string messageOfAsking(Injector& injector) {
    try {
        (void)injector.get<Hen>();
    } catch (const Error& error) {
        return error.message();
    }
    return "no error";
}

TEST(Injector, NamesBothClassesOfWhatCantBeFilled) {
    const auto injector = make<Injector>();
    injector->map<Hen>().toSingleton();
    std::string message = messageOfAsking(*injector);
    EXPECT_NE(message.find("::Hen needs "), std::string::npos) << message;
    EXPECT_NE(message.find("::Egg, which isn't mapped"), std::string::npos) << message;
    injector->map<Egg>().toSingleton();
    message = messageOfAsking(*injector);
    EXPECT_NE(message.find("circle"), std::string::npos) << message;
    EXPECT_NE(message.find("::Hen -> "), std::string::npos) << message;
    EXPECT_NE(message.find("::Egg -> "), std::string::npos) << message;
    EXPECT_THROW(injector->map<Egg>().toSingleton(), Error) << "mapped twice";
}

TEST(Injector, RefusesACircleOfObjectsMadePerRequest) {
    const auto injector = make<Injector>();
    injector->map<Hen>().toType();
    injector->map<Egg>().toType();
    EXPECT_NE(messageOfAsking(*injector).find("circle"), std::string::npos);
}

/// A name that `Object` must leave to the game.
struct Flag {
    int colors = 3;
};
struct Tower final : virtual Object {
    explicit Tower(Inject in) : clock(in) {}
    Later<IClock> clock;
    Flag flag{.colors = 2};
};

TEST(Injector, ALaterRefusesWhatNobodyKeeps) {
    const auto injector = make<Injector>();
    const auto tower = injector->create<Tower>();
    injector->map<IClock>().toType<Clock>();
    EXPECT_THROW(tower->clock.get(), Error);
    injector->unmap<IClock>();
    injector->map<IClock>().toValue(nullptr);
    EXPECT_EQ(tower->clock.get(), nullptr);
}

TEST(Injector, OneKeyGivesAnothersInstanceAndNoneIsAValue) {
    const auto injector = make<Injector>();
    injector->map<Clock>().toSingleton();
    injector->map<IClock>("tower").toMapping<Clock>();
    injector->map<IClock>().toValue(nullptr);
    EXPECT_EQ(injector->get<IClock>("tower"), injector->get<Clock>());
    EXPECT_TRUE(injector->has<IClock>());
    EXPECT_FALSE(injector->get<IClock>());
}

TEST(Injector, UnmappingEndsWhatTheMappingMade) {
    const auto injector = make<Injector>();
    injector->map<Clock>().toSingleton();
    const Ref<Clock> made = injector->get<Clock>();
    const Ref<Clock> given = make<Clock>();
    injector->map<IClock>().toValue(given);
    injector->unmap<Clock>();
    injector->unmap<IClock>();
    EXPECT_TRUE(made->destroyed());
    EXPECT_FALSE(given->destroyed());
    EXPECT_FALSE(injector->has<Clock>());
}

struct Sent final : Notice<int, Ref<Clock>> {};
Log* commandLog = nullptr;

struct IsOdd final : Guard {
    explicit IsOdd(Inject in) : number(in.value<int>()) {}
    bool approve() override { return number % 2 == 1; }
    int number;
};
struct Write final : Command {
    explicit Write(Inject in) : number(in.value<int>()), clock(in) {}
    void execute() override {
        commandLog->push_back("write " + std::to_string(number) + " at " +
                              std::to_string(clock->hour()));
    }
    int number;
    Ref<Clock> clock;
};
struct Shout final : Command {
    void execute() override { commandLog->push_back("shout"); }
};

TEST(CommandMap, RunsCommandsInOrderWithTheSignalsPayload) {
    Log log;
    commandLog = &log;
    const auto context = make<Context>();
    context->commands().map<Sent, Write, IsOdd>();
    context->commands().map<Sent, Shout>();
    const Ref<Sent> sent = context->injector().get<Sent>();
    sent->call(1, make<Clock>());
    sent->call(2, make<Clock>());
    context->commands().unmap<Sent, Shout>();
    sent->call(3, make<Clock>());
    EXPECT_EQ(log, (Log{"write 1 at 7", "shout", "shout", "write 3 at 7"}));
    context->destroy();
}

struct IWindow : virtual Object {};
struct ITip : virtual Object {};
struct View : IWindow {};
struct Tip final : View, ITip {};

template <int N>
struct Watcher final : Mediator {
    explicit Watcher(Inject in) : view(in) {}
    void init() override { commandLog->push_back("begin " + std::to_string(N)); }
    void onDestroy() override { commandLog->push_back("end " + std::to_string(N)); }
    Ref<IWindow> view;
};

TEST(MediatorMap, MediatesByClassAndInterfaceInBindingOrder) {
    Log log;
    commandLog = &log;
    const auto context = make<Context>();
    MediatorMap& mediators = context->mediators();
    mediators.map<IWindow, Watcher<2>>();
    mediators.mapUnless<IWindow, ITip, Watcher<1>>();
    const Ref<View> view = make<View>();
    const Ref<Tip> tip = make<Tip>();
    mediators.mediate(*view);
    mediators.mediate(*view);
    mediators.mediate(*tip);
    mediators.unmediate(*view);
    EXPECT_EQ(log, (Log{"begin 2", "begin 1", "begin 2", "end 2", "end 1"}));
    log.clear();
    context->destroy();
    EXPECT_EQ(log, Log{"end 2"});
}

/// Remembers the order in which views have ended.
struct Leaver final : Mediator {
    explicit Leaver(Inject in) : view(in) {}
    void onDestroy() override { ended.push_back(view); }
    Ref<IWindow> view;
    static inline std::vector<Ref<IWindow>> ended;
};

TEST(MediatorMap, EndsTheNewestViewFirst) {
    const auto context = make<Context>();
    context->mediators().map<IWindow, Leaver>();
    // Of a few, a hash table happens to list the newest first anyway.
    std::vector<Ref<IWindow>> views;
    for (int i = 0; i < 50; ++i) {
        views.push_back(make<View>());
        context->mediators().mediate(*views.back());
    }
    context->destroy();
    std::ranges::reverse(views);
    EXPECT_TRUE(std::exchange(Leaver::ended, {}) == views);
}

/// Shows something new when its own view goes.
struct Successor final : Mediator {
    explicit Successor(Inject in) : mediators(in.get<Context>()->mediators()) {}
    void onDestroy() override { mediators.mediate(*next); }
    MediatorMap& mediators;
    const Ref<View> next = make<View>();
};

TEST(MediatorMap, TakesNothingNewWhileItEnds) {
    Log log;
    commandLog = &log;
    const auto context = make<Context>();
    context->mediators().map<IWindow, Watcher<1>>();
    context->mediators().map<Clock, Successor>();
    const auto clock = make<Clock>();
    context->mediators().mediate(*clock);
    context->destroy();
    EXPECT_EQ(log, Log());
}

struct Third final : Config {
    using Config::Config;
    void configure() override { commandLog->push_back("third"); }
};
struct First final : Config {
    using Config::Config;
    void configure() override {
        Config::configure<First, Third>();
        commandLog->push_back("first");
        context().addConfigHandler<Clock>(
            [](Clock& clock) { commandLog->push_back("clock " + std::to_string(clock.hour())); });
    }
};

TEST(Context, ConfigurationsTakeEffectOnceAndDepthFirst) {
    Log log;
    commandLog = &log;
    const auto context = make<Context>();
    context->configure<First>();
    context->configure<Third>();
    context->configure(make<Clock>());
    EXPECT_EQ(log, (Log{"third", "first", "clock 7"}));
    context->destroy();
}

TEST(Context, LeavesNothingAliveWhenItEnds) {
    const int before = Object::livingCount();
    {
        const auto context = make<Context>();
        context->injector().map<IClock>().toSingleton<Clock>();
        (void)context->injector().get<IClock>();
        context->commands().map<Sent, Shout>();
    }
    EXPECT_EQ(Object::livingCount(), before);
}

}  // namespace
