/*
 * Follows the timed quests that run and binds the module's services, commands and mediators.
 * TimedQuestsList mirrors the quest list's timed category into a list of its own, leaving out
 * final quests, and finds the chapter groups that the injector has at the moment. A request for
 * local notifications makes RegisterExpireNotify compute its warning from the time left to the
 * first quest of that category.
 */
#include "events/model/questsTimedChain/timed_quests.h"

#include "events/model/questsTimedChain/show_timed_quests_events.h"
#include "events/view/questsTimedChain/timed_quest_notifies.h"
#include "events/view/questsTimedChain/timed_quest_panel_view.h"
#include "services/model/localNotify/local_notify.h"
#include "social/model/social/shared.h"

namespace model::questsTimedChain {
namespace {

using quests::QuestCategoryType;

class TimedQuestRecords final : public quests::IQuestRecords {
public:
    Ref<quests::QuestAsset> createAsset(assets::IAssetsContainer& container,
                                        XmlElement& element) const override {
        // Records of this category become TimedQuestAsset, the class that groupByChapter() demands
        // of each quest in a chain.
        return make<TimedQuestAsset>(container, element);
    }
};

/// Warns the player an hour before the time of his quest runs out.
class RegisterExpireNotify final : public Command {
public:
    explicit RegisterExpireNotify(Inject in) : request_(in), quests_(in), clock_(in), texts_(in) {}

    void execute() override {
        const auto timed = quests_->questsByCategory(QuestCategoryType::TIMED_EVENT);
        if (timed.length() == 0) return;
        // Just the first quest of the category is looked at, and a final quest counts here too,
        // though activeQuests() leaves it out. One of another class gets no warning.
        const auto* quest = dynamic_cast<ITimedQuest*>(timed[0]);
        if (!quest) return;
        // With 90 minutes left, the wait is 30 minutes, or 1,800,000 ms. With 40 minutes left it
        // is negative, the moment for the warning has passed, and nothing is registered.
        const double wait =
            quest->activeTimeout()->timeLeft(clock_->ms()) - IntervalUnits::HOUR->toMS(1);
        if (wait < 0) return;
        request_->register_(Priority::HIGH, social::sharedText(*texts_, "gnomesExpires"),
                            IntervalUnits::MS, wait);
    }

private:
    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<quests::IQuestsList> quests_;
    Ref<time::ITime> clock_;
    Ref<text::ITextStorage> texts_;
};

}  // namespace

void TimedQuestsList::init() {
    const auto all = quests_->questsByCategory(QuestCategoryType::TIMED_EVENT);
    hold(make<ListViewWrapper>(
        all,
        [this](quests::IQuest& quest) {
            const auto timed = cast<ITimedQuest>(Ref(&quest));
            if (timed && !timed->record()->finalInChain) active_->addItem(timed);
        },
        [this](quests::IQuest& quest) {
            // Final quests and those of another class were never added above, so their removal
            // must be skipped here.
            if (active_->getItemIndex(Ref(&quest)) >= 0) active_->removeItem(Ref(&quest));
        }));
}

std::vector<Ref<ITimedGroup>> TimedQuestsList::groups() const {
    std::vector<Ref<ITimedGroup>> live;
    for (const Ref<quests::QuestBunchAsset>& bunch : bunches_->list()) {
        const auto chain = cast<TimedQuestBunchAsset>(bunch);
        if (!chain) continue;
        for (const Ref<TimedQuestGroup>& each : chain->groups) {
            const std::string& chapter = each->chapter->name();
            // The assets name every chapter, but a group exists only once the injector has it
            // under that name; asking first leaves out the others.
            if (injector_.has<ITimedGroup>(chapter))
                live.push_back(injector_.get<ITimedGroup>(chapter));
        }
    }
    return live;
}

void QuestsTimedChainConfig::configure() {
    using namespace view::questsTimedChain;
    using panelNotifies::IPanelNotifyView;
    using panelNotifies::IsLeftPanel;

    // The category's name is the key for its records, as "timed_chain" below is the key for the
    // factory that makes the bunch.
    map<quests::IQuestRecords>(QuestCategoryType::TIMED_EVENT->name())
        .toSingleton<TimedQuestRecords>();
    map<quests::IQuestBunchFactory>("timed_chain").toSingleton<TimedChainFactory>();
    map<ITimedQuestsList>().toSingleton();
    variables::VariablesProvider::mapToInjector(injector(), TimedGroup::VARIABLES_GROUP);
    map<ITimedQuestPanel>().toSingleton();
    map<ITimedQuestBanner>().toSingleton();

    command<displayScreen::NtfRequestScreenEnterTasks, ShowTimedQuestsEvents>();
    command<localNotify::NtfRequestLocalNotify, RegisterExpireNotify>();
    mediator<ITimedQuestProgressPlaceView, TimedQuestProgressPlaceMediator>();
    mediator<IPanelNotifyView, TimedQuestNotifyMediator, IsLeftPanel>();
    mediator<IPanelNotifyView, TimedQuestOfflineNotifyMediator, IsLeftPanel>();
}

}  // namespace model::questsTimedChain
