/*
 * Derives the state of goals and variables from the running and the closed quests, and offers each
 * as a profile service under the name of its record. When the profile asks for its services, a
 * command maps one provider for each record, and the provider creates the live object on its first
 * request. `Goal` and `QuestVariable` then read the present state in `init`, listen to the quest
 * lists and work out their value afresh on each change. Since nothing is saved here, a change to
 * the quest records also changes what an existing player has reached.
 */
#include "story/model/questsGoals/quests_goals.h"

#include <algorithm>

#include "datafiles/model/rules/rule_types.h"
#include "player/model/profile/profile_data.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/view/application/application_view.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quest_scenes.h"
#include "story/model/quests/quests_list.h"
#include "utils/trigger/on_triggered.h"

namespace model::questsGoals {
namespace {

using quests::QuestAsset;

/// Reached while a quest that requests it runs, once one that completes it is closed, and while
/// somebody holds it.
class Goal final : public IQuestGoal {
public:
    Goal(Inject in, Ref<QuestsGoalsAsset> asset)
        : asset_(std::move(asset)),
          bunches_(in),
          running_(in),
          closed_(in),
          profile_(in),
          view_(in),
          panel_(in) {}

    // The order matters. The closed triggers are connected before anything listens to
    // `anyClosed_`, and `announce` is added only after the first `update`, so a goal that already
    // holds at this point is not announced as new.
    void init() override {
        for (const Ref<QuestAsset>& quest : bunches_->questsList()) {
            if (isAmong(quest->completeGoal))
                anyClosed_->connect(closed_->closedQuestsTrigger(quest));
        }
        anyClosed_->triggerSignal().add(this, [this] { update(); });
        running_->questsList()->collectionChanged().add(this, [this] { update(); });
        update();
        reached_->triggerSignal().add(this, [this] { announce(); });
    }

    Ref<ITrigger> completed() const override { return reached_; }
    Ref<ISuspended> suspend(Object* owner) override { return reached_->suspend(owner); }

private:
    // Compares references, so it relies on quests and goals sharing the same record objects from
    // the storage.
    bool isAmong(const std::vector<Ref<QuestsGoalsAsset>>& goals) const {
        return std::ranges::count(goals, asset_) > 0;
    }

    // Works out the quests' own hold on the goal. If a quest requests the goal and then ends, the
    // hold is dropped again unless some closed quest lists the goal in `completeGoal`. Owners that
    // came through `suspend` have holds of their own, which this does not release.
    void update() {
        const bool requested = std::ranges::any_of(running_->quests(), [this](const auto& quest) {
            // A running quest may have no asset, so the null check has to come before
            // `requestGoal` is read.
            return quest->asset() && isAmong(quest->asset()->requestGoal);
        });
        byQuests_->setSuspend(requested || anyClosed_->triggerValue());
    }

    // Runs on every change of the goal, so it first leaves out the change back to not reached and
    // the goals without a message.
    void announce() {
        if (!reached_->triggerValue() || !asset_->hasUnlockMessage) return;
        // Changes that come while the profile is still being made ready are not told to the
        // player.
        if (!profile_->readyStatus()->triggerValue()) return;
        // The message waits until no window is open, so it does not compete with one. The icon and
        // text are built only then.
        onTriggered(this, notTrue(view_->windowsQueue().hasWindows()),
                    [this] { panel_->display(asset_->unlockIcon(), asset_->unlockMessage()); });
    }

    const Ref<QuestsGoalsAsset> asset_;
    Ref<quests::QuestBunchAssetsList> bunches_;
    Ref<quests::IQuestsList> running_;
    Ref<quests::IClosedQuestsList> closed_;
    Later<profile::IProfileData> profile_;
    Later<view::IApplicationView> view_;
    Later<displayInformation::IInformationPanel> panel_;

    const Ref<OrTrigger> anyClosed_ = make<OrTrigger>();
    // One trigger gathers all the reasons for the goal to hold: `byQuests_` for the quests and one
    // suspension for each outside owner.
    const Ref<SuspendedTrigger> reached_ = make<SuspendedTrigger>(true);
    const Ref<Suspender> byQuests_ = make<Suspender>(Ref<ISuspendable>(reached_));
};

/// Of the closed quests that set it, the last of their bunch counts, in whatever order the player
/// has closed them.
class QuestVariable final : public IQuestVariable, public ObservableObject {
public:
    QuestVariable(Inject in, Ref<QuestVariablesAsset> asset)
        : asset_(std::move(asset)),
          bunches_(in),
          closed_(in),
          scenes_(in),
          logger_(in),
          value_(asset_->value) {}

    // Collects the quests that set this variable, in the order of the bunch list. `lastSet`
    // depends on that order, so `setters_` must not be sorted or filled as quests close.
    void init() override {
        for (const Ref<QuestAsset>& quest : bunches_->questsList()) {
            // Finds the first matching entry of the quest; a second one for the same variable
            // would have no effect.
            const auto set =
                std::ranges::find(quest->setVariables, asset_, &SetVariableAsset::variable);
            if (set == quest->setVariables.end()) continue;
            setters_.push_back({quest, (*set)->value});
            hold(closed_->closedQuestsTrigger(quest))->triggerSignal().add(this, [this] {
                update();
            });
        }
        update();
    }

    const std::string& name() const override { return asset_->name(); }
    const std::string& value() const override { return value_; }
    // Worked out on each call and not announced: "value" is notified for `value()` alone, so a
    // caller that shows this text has to ask again once the player has seen the end of a quest.
    std::string valueSeen() const override {
        return lastSet([this](const QuestAsset& quest) { return !scenes_->isEndMissed(quest); });
    }

    const PropertyTable* properties() const override {
        static const PropertyTable table = PropertyTable().add<&QuestVariable::value>("value");
        return &table;
    }

private:
    struct Setter {
        Ref<QuestAsset> quest;
        std::string value;
    };

    /// By the closed quests that count.
    std::string lastSet(const std::function<bool(const QuestAsset&)>& counts) const {
        std::string value = asset_->value;
        for (const Setter& each : setters_) {
            if (closed_->isClosed(each.quest) && counts(*each.quest)) value = each.value;
        }
        return value;
    }

    void update() {
        const std::string value = lastSet([](const QuestAsset&) { return true; });
        // Closing an earlier quest of the bunch often changes nothing, and listeners are then left
        // alone.
        if (value == value_) return;
        // Stored before `notify`, so that a listener which reads `value()` already gets the new
        // text.
        value_ = value;
        logger_->info("{0} is {1}", {name(), value});
        notify("value", value);
    }

    const Ref<QuestVariablesAsset> asset_;
    Ref<quests::QuestBunchAssetsList> bunches_;
    Ref<quests::IClosedQuestsList> closed_;
    Later<quests::QuestScenes> scenes_;
    Ref<ILogger> logger_;
    std::vector<Setter> setters_;
    std::string value_;
};

/// "questGoalCompleted": a goal of the story is reached, or not yet.
class QuestGoalCompletedAsset final : public rules::SubjectRuleAsset<ITrigger> {
public:
    QuestGoalCompletedAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          goal_(assetFromStorage<QuestsGoalsAssetsList>("goal")),
          value_(getFirstBool("value", true)) {}

protected:
    Ref<ITrigger> subject(Injector&) const override { return goal_->getInstance()->completed(); }
    // With "value" set to false in the record, the rule holds while the goal is not reached. Left
    // out, it counts as true.
    bool holds(const ITrigger& completed) const override {
        return completed.triggerValue() == value_;
    }

private:
    const Ref<QuestsGoalsAsset> goal_;
    const bool value_;
};

/// Gives the live object of one record.
template <class Live, class Record>
class LiveRecordProvider final : public IProvider {
public:
    explicit LiveRecordProvider(Ref<Record> record) : record_(std::move(record)) {}

    // The object is made on first use and then shared, so everybody who asks for this name listens
    // to the same goal or variable.
    Ref<Object> apply(const Inject& in) override {
        if (!live_) live_ = in.injector().create<Live>(record_);
        return live_;
    }
    void dispose() override {
        // The reference is cleared before `destroy` runs, so a second `dispose` finds nothing to
        // do and a later `apply` would make a new object.
        if (live_) std::exchange(live_, nullptr)->destroy();
    }

private:
    const Ref<Record> record_;
    Ref<Live> live_;
};

/// Each of some records becomes a service of the profile, under its name.
template <class Records, class Service, class Live>
class InitLiveRecords final : public Command {
public:
    explicit InitLiveRecords(Inject in) : request_(in), records_(in) {}

    // Only providers are made here. The quest lists that the live objects need are not touched
    // until one of them is requested.
    void execute() override {
        for (const auto& each : records_->list()) {
            request_->mapProvider<Service>(
                true, make<LiveRecordProvider<Live, typename Records::Asset>>(each), each->name());
        }
    }

private:
    Ref<profile::IProfileServicesRequest> request_;
    Ref<Records> records_;
};
using InitQuestsGoals = InitLiveRecords<QuestsGoalsAssetsList, IQuestGoal, Goal>;
using InitQuestsVariables =
    InitLiveRecords<QuestVariablesAssetsList, IQuestVariable, QuestVariable>;

}  // namespace

// The rule type is registered by name for the data files, while both commands run when the profile
// collects its services.
void QuestsGoalsConfig::configure() {
    rules::Type::add<QuestGoalCompletedAsset>("questGoalCompleted");
    command<profile::NtfRequestProfileServices, InitQuestsGoals>();
    command<profile::NtfRequestProfileServices, InitQuestsVariables>();
}

}  // namespace model::questsGoals
