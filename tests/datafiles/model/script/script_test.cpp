/*
 * Runs scripts parsed from XML and looks at the marks that their commands leave in `done`. The
 * fixture ties command names to the small commands below, while Log turns warnings into marks and
 * errors into exceptions. Time is virtual, so a waiting script goes on only when the test advances
 * the clock and then runs the timers. Counting rewards takes a second path, `applyReward`, which
 * leaves no marks. The last test reads arguments through a validator without running a script.
 */
#include <gtest/gtest.h>

#include "datafiles/model/script/command_validator.h"
#include "datafiles/model/script/script_context.h"
#include "platform/core/time.h"
#include "utils/date/interval_units.h"

namespace model {

// Defined without members, because the tests need only an object to hand over as the reason for a
// script.
class journal::IEventContext : public virtual Object {};

/// Counts what scripts would give.
class rewards::IRewardsRequest {
public:
    int coins = 0;
    // Holds an empty function rather than nothing, since calling a std::function without a target
    // throws.
    std::function<void()> item = [] {};
};

namespace script {
namespace {

/// What the commands did, in order.
std::string done;

class Log final : public ILogger {
public:
    void log(LogLevel level, const Value& message, const Args& args) override {
        // Lower levels are graver: Error and whatever lies below it throw, Warn leaves a mark, and
        // the rest is dropped.
        if (level <= LogLevel::Error) throw LoggerError(logText(message, args));
        if (level == LogLevel::Warn) done += logText(message, args);
    }
};

class Say final : public IScriptCommand {
public:
    explicit Say(Inject in) : call_(in) {}
    // Needs at least one argument, as the first is taken without a check.
    void execute() override { done += call_->command().args()[0]->value(); }
    void applyReward(rewards::IRewardsRequest& request) override { ++request.coins; }

private:
    Ref<ICommandCall> call_;
};

class Wait final : public IScriptCommand {
public:
    explicit Wait(Inject in) : call_(in) {}
    void execute() override {
        // The script is suspended before `execute` returns, which is what keeps the next command
        // back. The timer's function holds the suspension until it releases it.
        const Ref<ISuspended> hold = call_->suspend(nullptr);
        Timers::once(nullptr, 1000, [hold] { hold->release(); });
    }

private:
    Ref<ICommandCall> call_;
};

class Fail final : public IScriptCommand {
public:
    void execute() override { throw Error("failed"); }
};

/// Gives an item, whose own scripts then run.
class Give final : public IScriptCommand {
public:
    void execute() override { give(); }
    void applyReward(rewards::IRewardsRequest& request) override { request.item(); }
    // Static, so it outlives the test that sets it. Such a test must put the empty function back,
    // or later scripts would call into objects that are gone.
    static inline std::function<void()> give = [] {};
};

class MapTestCommands final : public Command {
public:
    explicit MapTestCommands(Inject in) : request_(in) {}
    void execute() override {
        request_->map<Say>("say");
        // Mapped twice on purpose: both commands run for one call, so "twice:b" leaves "bb".
        request_->map<Say>("twice");
        request_->map<Say>("twice");
        request_->map<Wait>("wait");
        request_->map<Fail>("fail");
        request_->map<Give>("give");
    }

private:
    Ref<IScriptCommandRequest> request_;
};

class ScriptTest : public testing::Test {
protected:
    // `done` and the time source are shared by all tests and are set anew here. MapTestCommands is
    // tied to its notification before ScriptConfig is configured, so it is ready whenever the
    // names are asked for.
    ScriptTest() {
        done.clear();
        TimeSource::setCurrent(time_);
        injector_.map<ILogger>().toValue(make<Log>());
        context_->commands().map<NtfReqeustScripts, MapTestCommands>();
        context_->configure<ScriptConfig>();
    }
    // Timers left by a script that never finished would otherwise fire in a later test, so they go
    // before the virtual clock is taken away.
    ~ScriptTest() override {
        Timers::clear();
        TimeSource::setCurrent(nullptr);
    }

    /// "say:a wait" as commands of a script on "use".
    Ref<ScriptAssetsList> scripts(const std::string& commands, const std::string& more = {}) {
        std::string text = "<item><Script on='use'>";
        std::stringstream words(commands);
        for (std::string word; words >> word;) {
            // "say:a" becomes a call of say with the argument a. Without a colon `find` gives
            // npos, so `substr` takes the whole word and no Arg is written.
            const size_t colon = word.find(':');
            text += "<Command call='" + word.substr(0, colon) + "'>";
            if (colon != word.npos) text += "<Arg>" + word.substr(colon + 1) + "</Arg>";
            text += "</Command>";
        }
        document_ = XmlElement::parse(text + "</Script>" + more + "</item>");
        return make<ScriptAssetsList>(*root_, *document_);
    }
    bool run(const Ref<ScriptAssetsList>& scripts) {
        // Looks at the trigger right after the call, so it tells whether the scripts had finished
        // by then.
        return scripts->apply("use", injector_, reason_)->triggerValue();
    }

    Ref<VirtualTime> time_ = make<VirtualTime>();
    Ref<Context> context_ = make<Context>();
    // Refers into `context_`, which must therefore be declared before it, as `root_` must come
    // after both.
    Injector& injector_ = context_->injector();
    Ref<assets::AssetEnvironmentRoot> root_ = make<assets::AssetEnvironmentRoot>(injector_);
    EventContext reason_ = make<journal::IEventContext>();
    Ref<XmlElement> document_;
};

TEST_F(ScriptTest, CommandsRunInOrder) {
    EXPECT_TRUE(
        run(scripts("say:a twice:b nobody say:c",
                    "<Script on='Use'><Command call='fail'/></Script>"
                    "<Script on='use'><Command call='say'><Arg>d</Arg></Command></Script>")));
    // A command that nobody takes leaves a warning and the script goes on to c. The script on
    // 'Use' stays silent because event names are matched by case, and the second one on 'use' runs
    // after the first.
    EXPECT_EQ(done, "abbNo command recievers for nobodycd");
    EXPECT_TRUE(run(scripts("")));
}

TEST_F(ScriptTest, ACommandMayKeepTheNextOnesWaiting) {
    const auto list = scripts("say:a wait say:b");
    const auto handle = injector_.get<IScriptContext>()->execute(list->list()[0], reason_);
    handle->addCompleteHandler([] { done += '!'; });
    EXPECT_EQ(done, "a");
    time_->advance(999);
    Timers::run();
    // At 999 of the 1000 that Wait asks for, neither b nor the handler may have run.
    EXPECT_EQ(done, "a");
    time_->advance(1);
    Timers::run();
    EXPECT_EQ(done, "ab!");
    handle->addCompleteHandler([] { done += '?'; });
    // A handler added after the end is called at once.
    EXPECT_EQ(done, "ab!?");
}

TEST_F(ScriptTest, AFailureEndsTheScript) {
    EXPECT_THROW(run(scripts("say:a fail say:b")), Error);
    EXPECT_EQ(done, "a");
}

TEST_F(ScriptTest, RewardsAreCountedWithoutGivingThem) {
    const auto inner = scripts("say:x twice:y");
    const auto outer = scripts("give give say:z");
    rewards::IRewardsRequest request;
    request.item = [&] { inner->applyRewards("use", request, injector_, reason_); };
    outer->applyRewards("use", request, injector_, reason_);
    // Each give counts the inner scripts once: one coin for x and two for y. Twice 3 plus 1 for z
    // makes 7.
    EXPECT_EQ(request.coins, 7);
    // Adds Object to the request, so that `getReward` can make one and return it by reference.
    struct Tally final : virtual Object, rewards::IRewardsRequest {};
    EXPECT_EQ(inner->getReward<Tally>("use", injector_, reason_)->coins, 3);
    EXPECT_EQ(inner->getReward<Tally>("give", injector_, reason_)->coins, 0);
    EXPECT_EQ(done, "");
}

/// An item that gives itself would never end.
TEST_F(ScriptTest, AScriptCannotSetItselfOff) {
    const auto list = scripts("say:a give");
    Give::give = [&] { run(list); };
    EXPECT_THROW(run(list), Error);
    // The inner run is refused before its first command, so a is written once and not twice.
    EXPECT_EQ(done, "a");
    Give::give = [] {};
    // The exception must have lifted the mark of a running script, or this second run would be
    // refused too.
    EXPECT_TRUE(run(list));

    rewards::IRewardsRequest request;
    request.item = [&] { list->applyRewards("use", request, injector_, reason_); };
    // Counting is guarded in the same way: give calls `request.item` again while the list is still
    // being counted.
    EXPECT_THROW(request.item(), Error);
}

/// Reads arguments for the test.
class Reader final : public virtual Object {
public:
    explicit Reader(Inject in) : args(in) {}
    const CommandValidator args;
};

TEST_F(ScriptTest, ArgumentsAreReadByName) {
    document_ = XmlElement::parse(
        "<Command call='x'><Arg name='n'>3.7</Arg><Arg>plain</Arg><Arg name='w'>abc</Arg>"
        "<Arg name='l'>1</Arg><Arg name='l'>2.5</Arg><Arg name='u'>day</Arg></Command>");
    const auto command = make<ScriptCommandAsset>(*root_, *document_);
    // Without a name, only arguments that have no name are selected, so "plain" comes first here
    // although it stands second.
    EXPECT_EQ(command->selectArgs()[0]->value(), "plain");
    EXPECT_EQ(command->numArgs("l"), 2);

    const auto reader =
        injector_.createWith<Reader>(Given().put(make<CommandCall>(command, reason_)));
    const CommandValidator& args = reader->args;
    EXPECT_EQ(args.intArg("n"), 3);
    // The fallback serves only an absent argument. One that is present but not a number gives 0.
    EXPECT_EQ(args.intArg("w", 5), 0);
    EXPECT_EQ(args.intArg("none", 5), 5);
    EXPECT_EQ(args.stringArg("w"), "abc");
    EXPECT_EQ(args.enumArg<IntervalUnits>("u"), IntervalUnits::DAY);
    EXPECT_EQ(args.floatList("l", 1, 2), (std::vector<double>{1, 2.5}));
    // No arguments pass with a maximum of -1, so that maximum does not act as a limit.
    EXPECT_EQ(args.intList("none", 0, -1), std::vector<int>());

    // Gives the text that Log threw, or an empty string if nothing was thrown. Other kinds of
    // exceptions pass through and fail the test.
    const auto message = [](const std::function<void()>& call) {
        try {
            call();
        } catch (const LoggerError& error) {
            return error.message();
        }
        return std::string();
    };
    EXPECT_EQ(message([&] { args.intArg("none"); }), "Не найден аргумент none");
    // A fallback does not excuse a name that comes twice.
    EXPECT_EQ(message([&] { args.intArg("l", 1); }), "Найдено больше одного аргумента l");
    EXPECT_EQ(message([&] { args.floatList("none", 1); }), "Число аргументов none меньше чем 1");
    EXPECT_EQ(message([&] { args.floatList("l", 0, 1); }), "Число аргументов l больше чем 1");
    // An empty optional means that the value could not be converted, and the message names the
    // first such value.
    EXPECT_EQ(message([&] {
                  args.mapList("l", 0, 0, [](const std::string&) { return std::optional<int>(); });
              }),
              "Аргумент l=1 не удалось преобразовать к требуемому типу");
}

}  // namespace
}  // namespace script
}  // namespace model
