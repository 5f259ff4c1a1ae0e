#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "utils/collections/chain.h"
#include "utils/workflow/suspended.h"

namespace utils {

/// Something that runs for a while and tells when it has ended: the animations of the board,
/// windows that wait among them, the editor's player. Whoever starts a command keeps it until then.
class ICommand : public virtual Object {
public:
    using Completed = std::function<void(ICommand&)>;

    virtual void start(Completed onComplete = {}) = 0;
    virtual void stop() = 0;
    virtual bool executing() const = 0;
};

// A namespace of its own, as the container's commands are called `Command`, too.
namespace commands {

/// The base of commands that do something: `execute()` begins it, `complete()` ends it.
class Command : public virtual ICommand {
public:
    void start(Completed onComplete = {}) override;
    /// A command that is stopped but completes all the same still tells so.
    void stop() override { executing_ = false; }
    bool executing() const override { return executing_; }

protected:
    virtual void execute() {}
    void complete();

    bool executing_ = false;

private:
    Completed onComplete_;
};

}  // namespace commands

/// A command made of others. It is executing while any of them is.
class CompositeCommand : public commands::Command {
public:
    using Commands = std::vector<Ref<ICommand>>;

    explicit CompositeCommand(Commands commands) : commands_(std::move(commands)) {}
    template <class... Children>
    explicit CompositeCommand(const Ref<Children>&... children) : commands_{children...} {}

    /// More can be added at any time.
    Commands& commands() { return commands_; }

    void stop() override;
    bool executing() const override;

protected:
    /// Starts a child that calls `childCompleted()` at its end.
    void startChild(size_t index);
    virtual void childCompleted() {}

private:
    Commands commands_;
};

/// Runs its commands one after another.
class SerialCommand : public CompositeCommand {
public:
    using CompositeCommand::CompositeCommand;
    void stop() override;

protected:
    void execute() final;
    void childCompleted() final;

private:
    void startNext();

    size_t completed_ = 0;
    Chain chain_;
};

/// Runs its commands at once and has ended when all have.
class ParallelCommand : public CompositeCommand {
public:
    using CompositeCommand::CompositeCommand;

protected:
    void execute() final;
    void childCompleted() final;

private:
    size_t completed_ = 0;
};

/// Keeps a place among commands: it completes when it is released, before or after its start. The
/// start handler may open a window whose end releases it.
class SuspendedCommand final : public ICommand, public ISuspended {
public:
    explicit SuspendedCommand(std::function<void()> onStart = {}) : onStart_(std::move(onStart)) {}

    void start(Completed onComplete = {}) override;
    void stop() override;
    bool executing() const override { return started_; }
    /// A second release is an error.
    void release() override;

private:
    std::function<void()> onStart_;
    bool started_ = false;
    bool released_ = false;
    Completed onComplete_;
};

/// Calls a function, at its first start only, and completes at once.
class HandledCommand final : public ICommand {
public:
    explicit HandledCommand(std::function<void()> function) : function_(std::move(function)) {}

    void start(Completed onComplete = {}) override;
    void stop() override {}
    bool executing() const override { return false; }

private:
    std::function<void()> function_;
};

/// A function where a command of the container is expected.
class CommandFromFunction final : public ::Command {
public:
    explicit CommandFromFunction(std::function<void()> function) : function_(std::move(function)) {}
    void execute() override { function_(); }

private:
    std::function<void()> function_;
};

}  // namespace utils
