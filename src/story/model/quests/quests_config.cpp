/*
 * Wires quests into the container: their signals, lists, scenes, kinds of bunches and displays,
 * the "questClosed" rule, and commands that answer requests made while the game starts. One
 * command adds the quest files to the static data, one passes quest signals on as game events, and
 * one maps a provider for each bunch in the loaded assets. The bunch itself comes into being when
 * its provider is applied, and that is also when end scenes the player missed are queued. The
 * static data must be loaded before the bunches are mapped, as the mapping goes through their
 * list.
 */
#include "story/model/quests/quests_config.h"

#include "datafiles/model/rules/rule_types.h"
#include "screens/model/gameNotify/notify_sprite.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/events/game_events.h"
#include "services/model/profile/profile_services.h"
#include "services/model/variables/variables.h"
#include "story/model/questTasks/quest_tasks_config.h"
#include "story/model/quests/quest_bunch.h"
#include "story/model/quests/quest_display.h"
#include "story/model/quests/quest_scenes.h"
#include "story/model/questsDecor/quests_decor.h"
#include "story/model/questsEvents/events_window.h"
#include "story/model/questsGoals/quests_goals.h"
#include "story/model/questsNotify/quests_notify.h"
#include "story/view/questsChapters/chapter_reward_window.h"

namespace model::quests {
namespace {

using questTasks::IQuestTask;
using questTasks::NtfQuestTaskActivated;
using questTasks::NtfQuestTaskClosed;
using questTasks::NtfQuestTaskCompleted;

class LoadQuestsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // Four lists read the same file, each for its own part, while the decor has a file of its
        // own.
        const AssetsResource file = assets().xmlDataFile("quests.xml");
        appendXMLStorage<questsGoals::QuestsGoalsAssetsList>(file);
        appendXMLStorage<questsGoals::QuestVariablesAssetsList>(file);
        appendXMLStorage<questsChapters::QuestChapterAssetsList>(file);
        appendXMLStorage<QuestBunchAssetsList>(file);
        appendXMLStorage<questsDecor::QuestsDecorAssetsList>(
            assets().xmlDataFile("questsDecor.xml"));
        appendTextLibrary("text/%s/quests_plot.xml");
    }
};

// Makes the bunch when it is first asked for, gives the same one from then on, and destroys it in
// dispose.
class BunchProvider final : public IProvider {
public:
    explicit BunchProvider(Ref<QuestBunchAsset> asset) : asset_(std::move(asset)) {}

    Ref<Object> apply(const Inject& in) override {
        if (bunch_) return bunch_;
        // The bunch keeps its settings in the variables named "quest", the name under which
        // QuestScenes gets its marks as well. The member is set before the scenes are queued, so
        // whoever asks for the bunch during that gets this one and not a second.
        bunch_ = asset_->factory->produce(asset_, in.named("quest").get<variables::IVariables>());
        const auto scenes = in.injector().get<QuestScenes>();
        // This goes through all quests of the asset and not just the open ones, since a missed end
        // belongs to a quest that is already closed. Those without a mark are passed over by
        // playMissedEnd.
        for (const Ref<QuestAsset>& each : asset_->quests->list()) scenes->playMissedEnd(each);
        return bunch_;
    }
    void dispose() override {
        // The member is cleared before the bunch is destroyed, so nobody can get a dying bunch
        // from here.
        if (bunch_) std::exchange(bunch_, nullptr)->destroy();
    }

private:
    const Ref<QuestBunchAsset> asset_;
    Ref<IQuestBunch> bunch_;
};

class InitQuests final : public Command {
public:
    explicit InitQuests(Inject in) : request_(in), bunches_(in) {}

    void execute() override {
        for (const Ref<QuestBunchAsset>& each : bunches_->list()) {
            // The name of the asset is the key, so two bunches need two names.
            request_->mapProvider<IQuestBunch>(true, make<BunchProvider>(each), each->name());
        }
    }

private:
    Ref<profile::IProfileServicesRequest> request_;
    Ref<QuestBunchAssetsList> bunches_;
};

/// "questClosed": some quests are done, and others not yet.
class QuestClosedAsset final : public rules::ConditionsRuleAsset {
public:
    // Names stay plain text here and are resolved in conditions, when the rule is put to use.
    // Wrong ones are refused earlier, by checkNames.
    QuestClosedAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element),
          closed_(getPropertyList("quest")),
          opened_(getPropertyList("openedQuest")) {}

protected:
    // Pairs the closed trigger of each named quest with the value it should have. With "quest" a
    // and "openedQuest" b, the result is a closed: true and b closed: false, so the rule waits for
    // a and ends with b. An absent list adds nothing.
    std::vector<Condition> conditions(Injector& injector) const override {
        const auto isClosed = [&](const std::string& name) {
            // The asset comes from the environment of the static data, but the closed list from
            // the injector passed in, which is the one the rule is made for.
            const auto quest = env().injector().get<QuestBunchAssetsList>()->getQuestFromName(name);
            return injector.get<IClosedQuestsList>()->closedQuestsTrigger(quest);
        };
        std::vector<Condition> all;
        for (const std::string& name : closed_) all.push_back({isClosed(name), true});
        for (const std::string& name : opened_) all.push_back({isClosed(name), false});
        return all;
    }

private:
    const std::vector<std::string> closed_;
    const std::vector<std::string> opened_;
};

/// Tells data files of quests, by their names, and of tasks, as "quest/task".
class QuestEvents final : public virtual Object {
public:
    // These are the names under which init sends, so a change in one place needs the same in the
    // other.
    static constexpr const char* EVENTS[] = {"QuestActivated",     "QuestCompleted",
                                             "QuestClosed",        "QuestTaskActivated",
                                             "QuestTaskCompleted", "QuestTaskClosed"};

    explicit QuestEvents(Inject in) : injector_(in.injector()) {}

    void init() override {
        passOn<NtfQuestActivated>("QuestActivated", &IQuest::name);
        passOn<NtfQuestCompleted>("QuestCompleted", &IQuest::name);
        passOn<NtfQuestClosed>("QuestClosed", &IQuest::name);
        passOn<NtfQuestTaskActivated>("QuestTaskActivated", &IQuestTask::globalId);
        passOn<NtfQuestTaskCompleted>("QuestTaskCompleted", &IQuestTask::globalId);
        passOn<NtfQuestTaskClosed>("QuestTaskClosed", &IQuestTask::globalId);
    }

private:
    // The type of the subject follows from the method given, which must fit what the signal sends.
    // When a quest named "intro" closes, "QuestClosed" is called with "intro"; for a task it is
    // the global id.
    template <class Sent, class Subject>
    void passOn(const char* name, std::string (Subject::*id)() const) {
        // The event is looked up once, here, and the listener keeps it. The listener is added in
        // the name of this object.
        const auto event = injector_.get<events::IGameEventSignal>(name, classOf<QuestEvents>());
        injector_.get<Sent>()->add(this,
                                   [event, id](Subject& subject) { event->call((subject.*id)()); });
    }

    Injector& injector_;
};

class RegisterQuestsEvents final : public Command {
public:
    explicit RegisterQuestsEvents(Inject in) : request_(in) {}
    void execute() override { request_->registerObserver<QuestEvents>(); }

private:
    Ref<events::IGameEventsRequest> request_;
};

}  // namespace

void QuestsConfig::configure() {
    // The signals are set up first, since the lists and the events below listen to them.
    injector().ensure<NtfQuestActivated>();
    injector().ensure<NtfQuestCompleted>();
    injector().ensure<NtfQuestClosed>();
    injector().ensure<NtfQuestTaskActivated>();
    injector().ensure<NtfQuestTaskCompleted>();
    injector().ensure<NtfQuestTaskClosed>();

    map<IQuestsList>().toSingleton();
    // There must be one closed list for all, because bunches, rules and the running list have to
    // agree on what is closed.
    map<IClosedQuestsList>().toSingleton();
    map<questsChapters::IChapterRewardWindow>()
        .toSingleton<view::questsChapters::ChapterRewardWindow>();
    map<HomeQueue>().toSingleton();
    map<QuestScenes>().toSingleton();
    // QuestScenes and BunchProvider ask for variables by this name.
    variables::VariablesProvider::mapToInjector(injector(), "quest");

    // Bunch factories and displays are found by these strings, which the quest file uses, so
    // renaming one breaks the data.
    map<IQuestBunchFactory>("chain").toSingleton<ChainFactory>();
    map<IQuestBunchFactory>("group").toSingleton<GroupFactory>();
    map<IQuestDisplay>("normal").toSingleton<Normal>();
    map<IQuestDisplay>("someTaskCompleted").toSingleton<SomeTaskCompleted>();
    rules::Type::add<QuestClosedAsset>("questClosed");

    command<NtfRequestStaticData, LoadQuestsStaticData>();
    command<events::NtfRequestGameEvents, RegisterQuestsEvents>();
    command<profile::NtfRequestProfileServices, InitQuests>();

    Config::configure<gameNotify::GameNotifyConfig, questTasks::QuestTasksConfig,
                      questsGoals::QuestsGoalsConfig, questsNotify::QuestNotifyConfig,
                      questsDecor::QuestsDecorConfig, questsEvents::QuestsEventsConfig>();
}

}  // namespace model::quests
