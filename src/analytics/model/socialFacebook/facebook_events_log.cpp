#include "analytics/model/socialFacebook/facebook_events_log.h"

#include <cstdlib>

#include "home/model/location/location_signals.h"
#include "match3/level/level_scope.h"
#include "match3/notify/match3_signals.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_status.h"
#include "platform/system/phone_services.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/profile.h"
#include "services/config/client_version.h"
#include "services/model/platformAB/ab_test_status.h"
#include "shop/model/bank/bank.h"
#include "social/model/social/social_data.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/questTasks/quest_task.h"
#include "story/model/quests/quest_assets.h"
#include "tutorial/model/tutorial/tutorial.h"
#include "utils/trigger/on_triggered.h"

namespace model::socialFacebook {
namespace {

using profile::Currency;
using Fields = std::vector<ValueRecord::Field>;

/// All values are texts, but for the amounts of coins and items.
class FacebookEventsLogMediator final : public Mediator {
public:
    explicit FacebookEventsLogMediator(Inject in)
        : injector_(in.injector()),
          log_(in),
          social_(in),
          version_(in),
          abStatus_(in.optional()),
          tutorial_(in),
          status_(in),
          level_(in.named("level")),
          health_(in.named("health")) {}

    void init() override {
        if (version_->developerMode || log_->phone() == PhoneKind::OTHER) return;
        onTriggered(this, social_->readyStatus(), [this] { listen(); });
    }

private:
    void listen() {
        listenToLevels();
        listenToPossessions();
        listenToStory();
        follow(*level_, [this](int) { send("Levelup"); });
        follow(*health_, [this](int lives) {
            if (lives == 0) send("Health ended");
        });
        on<bank::NtfBankProductProduced>(
            [this](const bank::IBankTransaction& transaction, const Ref<ValueRecord>&) {
                const bank::IBankProductView& product = *transaction.bankItem;
                send("Bank purchase",
                     {{"product", product.productId()},
                      {"currency", Currency::SPECIAL->name()},
                      {"bank_currency", product.currency()->render()},
                      {"bank_price", product.price()->render()}},
                     100.0 * product.displayRewards()->getCoinsReward(Currency::SPECIAL));
            });
    }

    void listenToLevels() {
        on<match3::NtfGameStarted>([this] { send("Game started", {{"game", "match3"}}); });
        on<match3::NtfGameCompleted>([this] { send("Game completed", {{"game", "match3"}}); });
        const auto end = [this](const char* event) {
            return [this, event](const profile::IGameCompleteResult& result) {
                log_->logEvent(
                    event, AppEventLog::NO_VALUE,
                    *make<ValueRecord>(Fields{
                        {"game", "match3"},
                        {"level", std::to_string(result.level->index())},
                        {"seq", result.level->sequenceId()},
                        {"progress", numberToText(result.progress)},
                        {"steps", std::to_string(result.steps)},
                        {"steps_spend", std::to_string(result.stepsSpended)},
                        {"steps_left", std::to_string(result.steps - result.stepsSpended)}}));
            };
        };
        on<profile::NtfGameWinned>(end("Game win"));
        on<profile::NtfGameFaulted>(end("Game fault"));
    }

    void listenToPossessions() {
        on<profile::NtfCoinsChanged>([this](Currency* currency, const ValueChange& coins,
                                            const Ref<journal::IEventContext>& context) {
            const int change = coins.currentValue - coins.lastValue;
            if (change == 0) return;
            const bool crystalsSpent = change < 0 && currency == Currency::SPECIAL;
            send(change > 0 ? "Coins increase" : "Coins spend",
                 {{"currency", currency->name()},
                  {"diff", std::abs(change)},
                  {"reason", context->name()}},
                 crystalsSpent ? -change : AppEventLog::NO_VALUE, context.get());
        });
        using Change = inventory::IInventoryItemChangedResult;
        on<inventory::NtfInventoryItemGived>([this](const Change& change) {
            send("Item gived",
                 {{"item", change.inventoryItem()->asset()->name()},
                  {"diff", change.changed()},
                  {"reason", change.context()->name()}},
                 AppEventLog::NO_VALUE, change.context().get());
        });
        on<inventory::NtfInventoryItemTaked>([this](const Change& change) {
            send("Item taked",
                 {{"item", change.inventoryItem()->asset()->name()},
                  {"reason", change.context()->name()}},
                 AppEventLog::NO_VALUE, change.context().get());
        });
    }

    void listenToStory() {
        const auto quest = [this](const char* event) {
            return [this, event](const quests::IQuest& done) {
                if (done.asset()) send(event, {{"quest", done.asset()->name()}});
            };
        };
        on<quests::NtfQuestCompleted>(quest("Quest completed"));
        on<quests::NtfQuestClosed>(quest("Quest closed"));
        const auto task = [this](const char* event) {
            return [this, event](const questTasks::IQuestTask& done) {
                send(event, {{"quest", done.parentQiestId()}, {"task", done.id()}});
            };
        };
        on<questTasks::NtfQuestTaskCompleted>(task("Quest task completed"));
        on<questTasks::NtfQuestTaskClosed>(task("Quest task closed"));
        const auto place = [this](const char* event) {
            return [this, event](const Ref<location::LocationAsset>& location) {
                send(event, {{"location", location->name()}});
            };
        };
        on<location::NtfLocationUnlocked>(place("Location unlocked"));
        on<location::NtfLocationOpened>(place("Location opened"));
        on<tutorial::NtfTutorialCompleted>([this](const std::string& step) {
            send("Tutorial", {{"name", step}});
        });
        on<diary::NtfDialogStarted>(
            [this](const diary::DialogAsset& dialog, diary::IDialogController& controller) {
                if (tutorial_->active() && !dialog.name().empty()) {
                    followDialog(dialog.name(), controller);
                }
            });
    }

    /// Tells of each line, counted from 0.
    void followDialog(const std::string& name, diary::IDialogController& controller) {
        const auto tell = [this, name](int line) {
            send("Tutorial dialog", {{"dialog", name}, {"replic", std::to_string(line)}});
        };
        tell(0);
        controller.addListener(this, [tell, line = 0](auto&&...) mutable { tell(++line); });
    }

    template <class Sent, class Handler>
    void on(Handler handler) {
        injector_.get<Sent>()->add(this, handler);
    }
    template <class Handler>
    void follow(profile::IProfilePropertyScale& scale, Handler handler) {
        scale.propertyChangedSignal().add(
            this,
            [handler, last = static_cast<int>(scale.value())](
                INotifyPropertyChanged&, std::string_view property, const Value& value) mutable {
                if (property != "value" || value.toInt() == last) return;
                handler(last = value.toInt());
            });
    }

    /// Adds how the player is and, during a level, where he stands in it.
    void send(const std::string& event, Fields fields = {}, double value = AppEventLog::NO_VALUE,
              const journal::IEventContext* context = nullptr) {
        const auto parameters = make<ValueRecord>(std::move(fields));
        const auto setNumber = [&](const char* name, double number) {
            parameters->set(name, std::to_string(static_cast<int>(number)));
        };
        setNumber("user_level", level_->value());
        setNumber("user_health", health_->value());
        if (abStatus_) parameters->set("ab_flags", abStatus_->asQueryString());
        if (context) {
            for (const auto& [name, argument] : context->args()->fields()) {
                // A purchase is known by its token, with which others could claim it.
                if (!argument.isNone() && name != "order") parameters->set(name, argument.toText());
            }
        }
        if (status_->isPlayPhase()) {
            const auto board = injector_.get<match3::LevelScope>();
            const match3::IGameStepsCounter& steps = board->stepsCounter();
            parameters->set("game_active", "match3");
            setNumber("game_steps_limit", board->asset().movesLimit);
            setNumber("game_step", steps.stepsComleted());
            setNumber("game_steps_left", steps.stepsLeft());
        }
        log_->logEvent(event, value, *parameters);
    }

    Injector& injector_;
    Ref<AppEventLog> log_;
    Ref<social::SocialData> social_;
    Ref<config::IClientVersion> version_;
    Ref<platformAB::IABTestStatus> abStatus_;
    Ref<tutorial::ITutorial> tutorial_;
    Ref<match3::tasks::IGameStatus> status_;
    Ref<profile::IProfilePropertyScale> level_;
    Ref<profile::IProfilePropertyScale> health_;
};

}  // namespace

void SocialFacebookEventLogConfig::configure() {
    Config::configure<bank::BankConfig>();
    mediator<profile::IProfileView, FacebookEventsLogMediator>();
}

}  // namespace model::socialFacebook
