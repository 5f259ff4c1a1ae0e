/*
 * Runs commands alone, one after another and side by side, and checks when they report completion.
 * Each event adds a character to a shared log, so the expected text shows the order of starts and
 * completions. A Step stays executing until the test completes it, while a quick() command is done
 * within its start(), so both late and immediate completion are covered.
 */
#include "utils/commands/commands.h"

#include <gtest/gtest.h>

#include "utils/errors.h"

namespace utils {
namespace {

class CommandsTest : public testing::Test {
protected:
    /// Writes its name when it starts and ends when the test says so.
    struct Step final : commands::Command {
        Step(std::string& log, char name) : log_(log), name_(name) {}
        void execute() override { log_ += name_; }
        using Command::complete;

        std::string& log_;
        const char name_;
    };
    Ref<Step> step(char name) { return make<Step>(log_, name); }
    Ref<ICommand> quick(char name) {
        return make<HandledCommand>([this, name] { log_ += name; });
    }
    ICommand::Completed say(char name) {
        return [this, name](ICommand&) { log_ += name; };
    }
    // Clears the log as well, so each call covers only what happened since the one before.
    void expect(const std::string& log) {
        EXPECT_EQ(log_, log);
        log_.clear();
    }

    std::string log_;
};

TEST_F(CommandsTest, SerialCommandsRunInTheirOrder) {
    const auto a = step('a'), b = step('b');
    const auto serial = make<SerialCommand>(a, quick('-'), b);
    serial->start(say('!'));
    EXPECT_TRUE(serial->executing());
    a->complete();
    // Added while the command is running, it still gets its turn after b and before the completion
    // is told.
    serial->commands().push_back(quick('c'));
    expect("a-b");
    b->complete();
    expect("c!");
    EXPECT_FALSE(serial->executing());

    make<SerialCommand>()->start(say('!'));
    const auto many = make<SerialCommand>();
    // These all complete within start(). If each completion started the next child in a nested
    // call, this many would exhaust the stack.
    for (int i = 0; i < 100000; ++i) many->commands().push_back(make<HandledCommand>([] {}));
    many->start(say('?'));
    expect("!?");
}

TEST_F(CommandsTest, StoppedCommandsStopTheirChildren) {
    const auto a = step('a');
    const auto serial = make<SerialCommand>(a, quick('b'));
    serial->start();
    serial->stop();
    EXPECT_FALSE(a->executing());
    expect("a");
    // After a stop the sequence begins anew with its first child instead of going on where it was.
    serial->start(say('!'));
    a->complete();
    expect("ab!");
}

TEST_F(CommandsTest, ParallelCommandsWaitForAll) {
    const auto a = step('a'), b = step('b');
    const auto parallel = make<ParallelCommand>(a, quick('-'), b);
    parallel->start(say('!'));
    expect("a-b");
    b->complete();
    EXPECT_TRUE(parallel->executing());
    expect("");
    a->complete();
    expect("!");
    make<ParallelCommand>()->start(say('!'));
    // Children that complete while the others are still being started must not end the whole
    // early: the "!" comes after both.
    make<ParallelCommand>(quick('a'), quick('b'))->start(say('!'));
    expect("!ab!");
}

TEST_F(CommandsTest, AChildMayOutliveItsParent) {
    const auto a = step('a');
    // The parent is dropped right after its start. When a completes later, neither b nor the "!"
    // may follow.
    make<SerialCommand>(a, quick('b'))->start(say('!'));
    a->complete();
    expect("a");
}

TEST_F(CommandsTest, SuspendedCommandsEndWhenReleased) {
    const auto early = make<SuspendedCommand>([this] { log_ += "never"; });
    EXPECT_THROW(early->stop(), Error);
    early->release();
    EXPECT_THROW(early->release(), AlreadyCalled);
    // Released before its start, the command completes as soon as it starts, and its function is
    // never run.
    early->start(say('a'));
    EXPECT_THROW(early->start(), Error);
    EXPECT_TRUE(early->executing());

    Ref<SuspendedCommand> inside;
    // Captures the variable by reference because it is filled only after the lambda exists; a copy
    // would hold null. The release happens in the middle of start() and must still complete the
    // command.
    inside = make<SuspendedCommand>([&] { inside->release(); });
    inside->start(say('b'));

    const auto late = make<SuspendedCommand>();
    late->start(say('c'));
    expect("ab");
    late->release();
    expect("c");
}

TEST_F(CommandsTest, FunctionsAsCommands) {
    const auto once = quick('f');
    once->start(say('!'));
    // A completed command can be started again and runs its function anew.
    once->start(say('!'));
    expect("f!!");
    const Ref<::Command> command = make<CommandFromFunction>([this] { log_ += 'x'; });
    command->execute();
    expect("x");
}

}  // namespace
}  // namespace utils
