#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/value.h"
#include "utils/package.h"

namespace model::journal {

/// Why a count of coins or items changes. Every change carries one, and the journals read it. Each
/// cause has a class of its own, beside the code that causes it:
///
///     class ChapterRewardContext final : public journal::IEventContext {
///     public:
///         explicit ChapterRewardContext(int id) : IEventContext("chapter_reward", {{"chapter",
///         id}}) {}
///     };
class IEventContext : public virtual Object {
public:
    explicit IEventContext(std::string name, std::vector<ValueRecord::Field> args = {})
        : name_(std::move(name)), args_(make<ValueRecord>(std::move(args))) {}

    /// The kind of cause: "level_complete".
    const std::string& name() const { return name_; }
    /// Texts, numbers or nulls that say more. May be empty.
    const Ref<ValueRecord>& args() const { return args_; }

    std::string toString() const override { return "[context " + name_ + "]"; }

private:
    const std::string name_;
    const Ref<ValueRecord> args_;
};

}  // namespace model::journal
