#include "analytics/model/journal/journal_config.h"

#include <cmath>

#include "analytics/model/journal/journal_log.h"
#include "level/model/gameStatistic/current_game_statistic.h"
#include "level/model/gameStatistic/journal_statistics.h"
#include "level/model/gameStatistic/player_class.h"
#include "platform/core/call_stack.h"
#include "platform/core/encoding/json.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "services/model/logger/logger.h"
#include "services/model/platformAB/ab_test_status.h"
#include "services/model/profile/profile_services.h"
#include "services/model/service/error_reports.h"

namespace model::journal {
namespace {

using match3::BonusType;
using match3::PowerupCategory;

class LogError final : public Command {
public:
    explicit LogError(Inject in)
        : error_(in.value<std::exception_ptr>()), reports_(in), journal_(in) {}

    void execute() override {
        if (!reports_->claim(error_)) return;
        journal_->log("error", {{"message", service::anonymous(messageOf(error_))},
                                {"name", service::nameOf(error_)},
                                {"stack", callsTo(error_)}});
    }

private:
    std::exception_ptr error_;
    Ref<service::ErrorReports> reports_;
    Ref<IJournalLog> journal_;
};

/// The player's level, as whole as he sees it.
int userLevel(const profile::IProfilePropertyScale& level) {
    return static_cast<int>(std::floor(level.value()));
}

class LogCoinsChanged final : public Command {
public:
    explicit LogCoinsChanged(Inject in)
        : currency_(in),
          change_(in.value<ValueChange>()),
          context_(in),
          level_(in.named("level")),
          journal_(in) {}

    void execute() override {
        journal_->log("coins_changed", {{"user_level", userLevel(*level_)},
                                        {"currency", currency_->name()},
                                        {"last_value", change_.lastValue},
                                        {"value", change_.currentValue},
                                        {"change", change_.currentValue - change_.lastValue},
                                        {"context", context_->name()},
                                        {"context_args", toJson(context_->args())}});
    }

private:
    Ref<profile::Currency> currency_;
    ValueChange change_;
    Ref<IEventContext> context_;
    Ref<profile::IProfilePropertyScale> level_;
    Ref<IJournalLog> journal_;
};

class LogInventoryItemChanged final : public Command {
public:
    explicit LogInventoryItemChanged(Inject in)
        : result_(in), level_(in.named("level")), journal_(in) {}

    void execute() override {
        const inventory::IInventoryItem& item = *result_->inventoryItem();
        journal_->log("items_changed", {{"user_level", userLevel(*level_)},
                                        {"item", item.asset()->name()},
                                        {"last_value", item.amount() - result_->changed()},
                                        {"value", item.amount()},
                                        {"change", result_->changed()},
                                        {"context", result_->context()->name()},
                                        {"context_args", toJson(result_->context()->args())}});
    }

private:
    Ref<inventory::IInventoryItemChangedResult> result_;
    Ref<profile::IProfilePropertyScale> level_;
    Ref<IJournalLog> journal_;
};

/// The counts of boosters that the record of a level has.
constexpr struct {
    const char* field;
    BonusType type;
    PowerupCategory category;
} USED_POWERUPS[] = {
    {"pw_hm", BonusType::HAMMER, PowerupCategory::COMMON},
    {"pw_shm", BonusType::SUPER_HAMMER, PowerupCategory::COMMON},
    {"pw_b", BonusType::BOMB, PowerupCategory::COMMON},
    {"pw_bl", BonusType::BLENDER, PowerupCategory::COMMON},
    {"pw_bbl", BonusType::BOMB_BLENDER, PowerupCategory::COMMON},
    {"pw_b_ad", BonusType::BOMB, PowerupCategory::ADS},
    {"pw_bl_ad", BonusType::BLENDER, PowerupCategory::ADS},
    {"pw_bbl_ad", BonusType::BOMB_BLENDER, PowerupCategory::ADS},
};

/// Tells the journal how a level went, unless it was left before the first move.
class LogGameCompleteInfo final : public Command {
public:
    explicit LogGameCompleteInfo(Inject in)
        : result_(in), statistic_(in.optional()), abStatus_(in), playerClass_(in), journal_(in) {}

    void execute() override {
        if (result_->stepsSpended == 0 || !statistic_) return;
        std::vector<ValueRecord::Field> body = {
            {"client_ab_status", abStatus_->asQueryString()},
            {"client_player_class", playerClass_->className().value()},
            {"seq_id", result_->level->sequenceId()},
            {"level_id", std::to_string(result_->level->index())},
            {"rank", statistic_->rank()},
            {"pattern", statistic_->pattern()},
            {"success", result_->success},
            {"progress", result_->progress},
            {"powerups", statistic_->powerupsUsedFlags()},
            {"steps", result_->steps},
            {"steps_spend", result_->stepsSpended}};
        for (const auto& each : USED_POWERUPS) {
            body.emplace_back(each.field,
                              statistic_->powerupsUsedByCategory(each.type, each.category));
        }
        journal_->log("level_complete", std::move(body));
    }

private:
    Ref<profile::IGameCompleteResult> result_;
    Ref<gameStatistic::ICurrentGameStatistic> statistic_;
    Ref<platformAB::IABTestStatus> abStatus_;
    Ref<gameStatistic::IPlayerClass> playerClass_;
    Ref<IJournalLog> journal_;
};

/// Begins the statistics. They count the starts and the levels of every player, whichever journal
/// will tell of them.
class StartStatistics final : public Command {
public:
    explicit StartStatistics(Inject in) : services_(in) {}
    void execute() override { services_->map<gameStatistic::IJournalStatistics>(); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

}  // namespace

void JournalConfig::configure() {
    command<logger::NtfErrorHappend, LogError>();
    command<profile::NtfGameWinned, LogGameCompleteInfo>();
    command<profile::NtfGameFaulted, LogGameCompleteInfo>();
    command<profile::NtfCoinsChanged, LogCoinsChanged>();
    command<inventory::NtfInventoryItemGived, LogInventoryItemChanged>();
    command<inventory::NtfInventoryItemTaked, LogInventoryItemChanged>();
    command<profile::NtfRequestProfileServices, StartStatistics>();
}

}  // namespace model::journal
