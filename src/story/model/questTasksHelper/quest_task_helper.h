#pragma once

#include "utils/errors.h"
#include "utils/package.h"

namespace model::questTasksHelper {

/// Takes the player to where a task can be done.
class IQuestTaskHelper : public virtual Object {
public:
    virtual bool available() const = 0;
    /// Only when it is `available`.
    virtual void execute() = 0;
};

class NoQuestTaskHelper final : public IQuestTaskHelper {
public:
    static const Ref<NoQuestTaskHelper> INSTANCE;

    bool available() const override { return false; }
    void execute() override { throw NotImplementsError(this, "execute"); }
};
inline const Ref<NoQuestTaskHelper> NoQuestTaskHelper::INSTANCE = make<NoQuestTaskHelper>();

}  // namespace model::questTasksHelper
