#pragma once

#include <string>
#include <vector>

#include "events/model/questsTimedChain/timed_quest_assets.h"
#include "level/model/gameLevels/game_levels.h"
#include "services/model/timers/timer.h"
#include "services/model/variables/variables.h"
#include "story/model/quests/live_quest.h"
#include "story/model/quests/quest_bunch.h"

// Quests against the clock. They come one after another, chapter by chapter, and the time of each
// counts from the moment that it opens before the player's eyes. Whoever misses one can try it
// again after as long a rest; only what he had done of it is lost.

namespace model::questsTimedChain {

class TimedGroup;

/// A timed quest that runs.
class TimedQuest final : public quests::LiveQuest {
public:
    TimedQuest(Inject in, const Ref<TimedQuestAsset>& record, const TimedGroup& group,
               const Ref<settings::ISettingsIO>& settings, Ref<timers::ITimerView> timeout)
        : LiveQuest(in, record, settings, StaticTrigger::TRUE),
          record_(record),
          group_(&group),
          timeout_(std::move(timeout)) {}

    const Ref<TimedQuestAsset>& record() const { return record_; }
    /// Until it is missed.
    const Ref<timers::ITimerView>& activeTimeout() const { return timeout_; }
    /// How many of its tasks are done.
    int progress() const;

    /// The banner of its chain.
    Ref<displayImage::IImage> image() const override;

private:
    const Ref<TimedQuestAsset> record_;
    const Weak<const TimedGroup> group_;
    const Ref<timers::ITimerView> timeout_;
};
using ITimedQuest = TimedQuest;

/// How far the player is with the quests of one chapter. The container gives each group under the
/// name of its chapter.
class TimedGroup final : public virtual Object {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "timed_chain";
    static constexpr const char* VARIABLES_GROUP = "timedGroup";

    /// It begins when its `turn` has come. `settings` keep what its quests remember.
    TimedGroup(Inject in, Ref<TimedQuestGroup> record, Ref<settings::ISettingsIO> settings,
               Ref<ITrigger> turn);
    void init() override;

    const std::string& name() const { return record_->chapter->name(); }
    /// True once the server's time is known, and with it how things stand.
    Ref<ITrigger> readyStatus() const { return timers_->ready(); }
    Ref<ITrigger> completed() const { return completed_; }

    const TimedQuestGroup::Quests& commonQuests() const { return record_->commonQuests; }
    const Ref<TimedQuestAsset>& finalQuest() const { return record_->finalQuest; }
    /// All of them, in the order in which they come.
    TimedQuestGroup::Quests quests() const;
    bool constaintsQuest(const quests::QuestAsset& quest) const;

    /// Runs while it is the quest's turn and the quest has yet to open.
    Ref<timers::ITimerView> getQuestDelayTimer(const TimedQuestAsset& quest) const {
        return delayOf(quest);
    }
    /// Whether a quest may open at all: all but the last ask for levels, and somebody who has won
    /// every level has none to play.
    Ref<ITrigger> mayOpen(const TimedQuestAsset& quest) const;
    bool isQuestRunning(const TimedQuestAsset& quest) const;
    bool isQuestCompleted(const Ref<TimedQuestAsset>& quest) const;
    /// Its time has run out, and it hasn't come again yet.
    bool isQuestFaulted(const TimedQuestAsset& quest) const;

    /// Its background, and a mark for each quest that tells how it went.
    Ref<displayImage::IImage> banner() const;

protected:
    void onDestroy() override;

private:
    /// Goes on with the first quest that isn't closed, wherever the game was left.
    void advance();
    void open(const Ref<TimedQuestAsset>& quest);
    void run(const Ref<TimedQuestAsset>& quest);
    void timeIsUp();
    void finish();
    /// The quest opens at the end of that time.
    void rest(const TimedQuestAsset& quest, const char* state, const assets::IntervalAsset& time);

    Ref<timers::ITimer> delayOf(const TimedQuestAsset& quest) const;
    Ref<timers::ITimer> timeoutOf(const TimedQuestAsset& quest) const;

    Injector& injector_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<quests::IClosedQuestsList> closed_;
    Ref<gameLevels::IGameLevels> levels_;
    Ref<timers::IServerTimers> timers_;
    /// Under the name of the quest whose turn it is: what it does at the moment.
    Ref<variables::IVariables> states_;
    const Ref<TimedQuestGroup> record_;
    const Ref<settings::ISettingsIO> settings_;
    const Ref<ITrigger> turn_;

    /// The last one runs, if any does; windows may still show the others.
    std::vector<Ref<TimedQuest>> opened_;
    const Ref<Trigger> completed_ = make<Trigger>();
};
using ITimedGroup = TimedGroup;

/// "timed_chain": one chapter after another.
class TimedChain final : public quests::QuestBunch {
public:
    TimedChain(Inject in, const Ref<TimedQuestBunchAsset>& asset,
               const Ref<settings::ISettingsIO>& settings)
        : QuestBunch(in, asset, settings),
          injector_(in.injector()),
          record_(asset),
          settings_(settings) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    const Ref<TimedQuestBunchAsset> record_;
    const Ref<settings::ISettingsIO> settings_;
    std::vector<Ref<TimedGroup>> groups_;
};
using TimedChainFactory = quests::BunchFactory<TimedChain, TimedQuestBunchAsset>;

}  // namespace model::questsTimedChain
