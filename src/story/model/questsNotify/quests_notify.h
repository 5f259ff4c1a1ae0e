#pragma once

#include <vector>

#include "screens/model/gameNotify/notify_group.h"
#include "story/model/quests/quest.h"

namespace model::questsNotify {

/// The player has looked at a quest.
class NtfQuestViewed final : public Notice<quests::IQuest&> {};

/// The badges of quests that have news: one that has started, or one whose task is done. They are
/// kept with the player's data, a group for each button.
class QuestsNotify final : public virtual Object {
public:
    using Group = Ref<gameNotify::INotifyGroupView>;

    explicit QuestsNotify(Inject in);

    const Group& quests() const { return quests_; }
    const Group& achievement() const { return achievement_; }
    const Group& events() const { return events_; }
    const Group& timedEvents() const { return timedEvents_; }

    // Each takes null for no quest.
    bool isMarker(const Ref<quests::IQuest>& quest) const;
    void markQuest(const Ref<quests::IQuest>& quest);
    void questViewed(const Ref<quests::IQuest>& quest);

    /// Takes away the badges of all quests but these.
    void keepOnly(const std::vector<Ref<quests::IQuest>>& running);

private:
    /// Null for a quest that has no badges.
    Group groupOf(const Ref<quests::IQuest>& quest) const;

    const Group quests_, achievement_, events_, timedEvents_;
};
using IQuestsNotify = QuestsNotify;

class QuestNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsNotify
