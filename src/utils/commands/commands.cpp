/*
 * Runs commands that report their end through a callback, alone, one after another or side by
 * side. A composite starts its children with a callback that leads to childCompleted(), where a
 * count decides whether to go on. Its own complete() then tells whoever started it, so composites
 * can be nested.
 */
#include "utils/commands/commands.h"

#include <algorithm>

#include "utils/errors.h"

namespace utils {

void commands::Command::start(Completed onComplete) {
    const Turn turn;
    onComplete_ = std::move(onComplete);
    executing_ = true;
    execute();
}

void commands::Command::complete() {
    const Turn turn;
    executing_ = false;
    // Emptied before the call, so that a callback which starts this command again can store a new
    // one.
    if (const Completed call = std::exchange(onComplete_, nullptr)) call(*this);
}

bool CompositeCommand::executing() const {
    return std::ranges::any_of(commands_, [](const auto& each) { return each->executing(); });
}

void CompositeCommand::stop() {
    if (executing()) {
        for (const Ref<ICommand>& each : Commands(commands_)) each->stop();
    }
    executing_ = false;
}

void CompositeCommand::startChild(size_t index) {
    const Ref<ICommand> child = commands_[index];
    child->start([self = Weak<CompositeCommand>(this)](ICommand&) {
        if (self) self->childCompleted();
    });
}

void SerialCommand::execute() {
    completed_ = 0;
    startNext();
}

void SerialCommand::startNext() {
    chain_.run([this] {
        // The count is also the index of the next child: with two commands, 0 and 1 start them and
        // 2 completes. An empty list completes at once.
        if (completed_ >= commands().size()) {
            complete();
        } else {
            startChild(completed_);
        }
    });
}

void SerialCommand::childCompleted() {
    ++completed_;
    startNext();
}

void SerialCommand::stop() {
    completed_ = 0;
    CompositeCommand::stop();
}

void ParallelCommand::execute() {
    completed_ = 0;
    // Without children nothing would call childCompleted(), so the end must be told here.
    if (commands().empty()) {
        complete();
        return;
    }
    for (size_t i = 0; i < commands().size(); ++i) startChild(i);
}

void ParallelCommand::childCompleted() {
    if (++completed_ == commands().size()) complete();
}

void SuspendedCommand::start(Completed onComplete) {
    if (std::exchange(started_, true)) throw Error("Already started");
    if (released_) {
        if (onComplete) onComplete(*this);
        return;
    }
    // Stored before the handler runs, as that may release the command right away.
    onComplete_ = std::move(onComplete);
    if (onStart_) onStart_();
}

void SuspendedCommand::stop() {
    if (!std::exchange(started_, false)) throw Error("Not started");
}

void SuspendedCommand::release() {
    if (std::exchange(released_, true)) throw AlreadyCalled();
    if (const Completed call = std::exchange(onComplete_, nullptr)) call(*this);
}

void HandledCommand::start(Completed onComplete) {
    // Taken out before the call, so a start from within the function only completes.
    if (const auto function = std::exchange(function_, nullptr)) function();
    if (onComplete) onComplete(*this);
}

}  // namespace utils
