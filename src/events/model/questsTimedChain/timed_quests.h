#pragma once

#include <vector>

#include "events/model/questsTimedChain/timed_chain.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/flags/flag_set.h"

namespace model::questsTimedChain {

/// The timed quests of the player, whatever bunch they are in.
class TimedQuestsList final : public virtual Object {
public:
    explicit TimedQuestsList(Inject in) : injector_(in.injector()), quests_(in), bunches_(in) {}
    void init() override;

    /// Those that run, without the last ones of their chains.
    ListOf<ITimedQuest> activeQuests() const { return active_; }
    /// In the order of the file. Empty before the player's profile is loaded.
    std::vector<Ref<ITimedGroup>> groups() const;

private:
    Injector& injector_;
    Ref<quests::IQuestsList> quests_;
    Ref<quests::QuestBunchAssetsList> bunches_;
    const Ref<ViewedArrayList> active_ = make<ViewedArrayList>();
};
using ITimedQuestsList = TimedQuestsList;

/// The quests whose panels somebody wants to be seen.
class TimedQuestPanel final : public virtual Object {
public:
    /// Shows the panel of a quest until the handle is released.
    [[nodiscard]] Ref<ISuspended> requestTimedChain(const Ref<ITimedQuest>& quest) {
        return requested_->put(quest);
    }
    const Ref<SuspendedSet>& timedChainSet() const { return requested_; }

private:
    const Ref<SuspendedSet> requested_ = make<SuspendedSet>();
};
using ITimedQuestPanel = TimedQuestPanel;

class QuestsTimedChainConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsTimedChain
