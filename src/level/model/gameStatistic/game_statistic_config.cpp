/*
 * Wires up the statistics of players and levels. configure() ties commands to signals and maps the
 * longer-lived services. CurrentGameStatistic is mapped when a game starts and unmapped when it
 * completes, so each game gets an object of its own.
 */
#include "level/model/gameStatistic/game_statistic_config.h"

#include "level/model/gameStatistic/current_game_statistic.h"
#include "level/model/gameStatistic/journal_statistics.h"
#include "level/model/gameStatistic/player_class.h"
#include "match3/notify/match3_signals.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/variables/variables.h"

namespace model::gameStatistic {
namespace {

class LoadPlayerClassStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<PlayerClassAssetsList>(
            assets().xmlDataFile("games/Match3Game/levels.xml"));
    }
};

class RegisterCurrentGameStatistic final : public Command {
public:
    explicit RegisterCurrentGameStatistic(Inject in) : injector_(in.injector()) {}
    void execute() override {
        injector_.map<CurrentGameStatistic>().toOwned(injector_.create<CurrentGameStatistic>());
    }

private:
    Injector& injector_;
};

class UnregisterCurrentGameStatistic final : public Command {
public:
    explicit UnregisterCurrentGameStatistic(Inject in) : injector_(in.injector()), game_(in) {}
    void execute() override {
        // The reference in game_ was taken when the command was built, so the object outlives its
        // mapping and can still record. If the completion trigger has already recorded the result,
        // the call changes nothing.
        injector_.unmap<CurrentGameStatistic>();
        game_->record();
    }

private:
    Injector& injector_;
    Ref<CurrentGameStatistic> game_;
};

}  // namespace

void GameStatisticConfig::configure() {
    command<NtfRequestStaticData, LoadPlayerClassStaticData>();
    command<match3::NtfGameStarted, RegisterCurrentGameStatistic>();
    command<match3::NtfGameCompleted, UnregisterCurrentGameStatistic>();
    map<IJournalStatistics>().toSingleton();
    // GameLevelStatisticsStorage asks for its variables under this very name, to read the old
    // figures.
    variables::VariablesProvider::mapToInjector(injector(), "levelStatistics");
    map<IGameLevelStatisticsStorage>().toSingleton();
    map<IPlayerRank>().toSingleton();
    // PlayerClassFromBilling has this injected, so it must be available too.
    injector().ensure<billing::IBillingStatistic>();
    map<IPlayerClass>().toSingleton();
}

}  // namespace model::gameStatistic
