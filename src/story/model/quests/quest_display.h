#pragma once

#include "story/model/quests/quest.h"

namespace model::quests {

/// Decides whether a quest takes part in badges. The container gives each under the name that a
/// quest's `display` says.
class IQuestDisplay : public virtual Object {
public:
    virtual bool check(const IQuest& quest) const = 0;
};

/// "normal"
class Normal final : public IQuestDisplay {
public:
    bool check(const IQuest&) const override { return true; }
};

/// "someTaskCompleted": a quest that keeps quiet until the player has stumbled into it.
class SomeTaskCompleted final : public IQuestDisplay {
public:
    bool check(const IQuest& quest) const override;
};

}  // namespace model::quests
