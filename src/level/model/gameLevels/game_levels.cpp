/*
 * Turns the sequences of levels.xml into levels that can be played and joins the main one to the
 * player's progress. An index goes through levelFromIndex, which looks up its element and wraps
 * the folder and the options into an id; the id asks its sequence again for its neighbours. In the
 * main sequence the "level" scale holds the progress: updateIndex writes to the scale, and
 * currentIndex_ only follows it through the handle that init sets up. GameLevels builds that
 * sequence and derives mainGoesOn from its index, while GameLevelsConfig maps the classes and the
 * loading of the file.
 */
#include "level/model/gameLevels/game_levels.h"

#include "level/model/gameLevels/enter_resources.h"
#include "level/model/gameLevels/game_levels_rewards_task.h"
#include "level/model/gameLevels/level_scale.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameStatistic/player_class.h"
#include "level/model/profile/coins_reward.h"
#include "level/view/profile/home_progress.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "screens/view/application/notify.h"
#include "services/config/client_version.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/settings/typed_settings.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model::gameLevels {
namespace {

using gameStatistic::IPlayerClass;

/// A level of the file. Its options are those for the class that the player has when they are asked
/// for.
class LevelInfoFromAsset final : public ILevelInfo {
public:
    LevelInfoFromAsset(Ref<LevelInfoAsset> asset, Ref<IPlayerClass> playerClass)
        : asset_(std::move(asset)), playerClass_(std::move(playerClass)) {}

    bool enabled() const override { return asset_->enabled(); }
    bool displayHard() const override { return options().displayHard; }
    bool amplitudeSendEvent() const override { return asset_->amplitudeSendEvent(); }
    Ref<rewards::IDisplayRewards> displayRewards() const override {
        return asset_->displayRewards();
    }
    // There is no floor: without a value in the file, a previous rank of 0 gives -1, and
    // attemptsMult then answers 1 for it.
    int calcInitialRank(int previousRank) const override {
        return options().initialRank.value_or(previousRank - 1);
    }
    // The file has multipliers for ranks 0 to 3. A rank outside the array, such as -1 or 4, leaves
    // the number of attempts as it is.
    int attemptsMult(int rank) const override {
        const auto all = options().attemptsMult;
        return rank >= 0 && rank < std::ssize(all) ? all[static_cast<size_t>(rank)] : 1;
    }
    int powerupRankBonus() const override { return options().powerupRankBonus; }
    int maxPowerupRankBonus() const override { return options().maxRank; }

private:
    // Looked up anew at each call, so nothing taken from here may be kept across a change of
    // class. A class that the level doesn't mention gets the default options.
    LevelInfoAsset::Options options() const {
        return asset_->options(playerClass_->className().value());
    }

    Ref<LevelInfoAsset> asset_;
    Ref<IPlayerClass> playerClass_;
};

/// Stands for a level that the file doesn't have, such as the one after the last.
class UnknownLevelInfo final : public ILevelInfo {
public:
    explicit UnknownLevelInfo(int index) : index_(index) {}

    // This one answers instead of throwing, so that the id of a level past the end can still be
    // asked whether it may be played. The rank has no sensible answer there and is refused.
    bool enabled() const override { return false; }
    int calcInitialRank(int) const override { refuse(); }
    int powerupRankBonus() const override { refuse(); }

private:
    [[noreturn]] void refuse() const {
        throw NoMatchError(format("levels.xml has no level %s", index_));
    }

    const int index_;
};

class JustLevelId final : public ILevelId {
public:
    JustLevelId(Ref<ILevelsSequence> sequence, std::string folder, int index, Ref<ILevelInfo> info)
        : sequence_(std::move(sequence)),
          folder_(std::move(folder)),
          index_(index),
          info_(std::move(info)) {}

    std::string sequenceId() const override { return sequence_->id(); }
    int index() const override { return index_; }
    // The folder as it was given, without the index. All levels that levelFromIndex makes for one
    // sequence share the same one.
    std::string fileFullPath() const override { return folder_; }

    // The end is set by maxLevelIndex, not by what levelFromIndex can make. With 10 playable
    // levels, level 10 has no next one, though levelFromIndex(11) would return an id.
    Ref<ILevelId> getNextLevel() const override {
        if (index_ >= sequence_->maxLevelIndex()) return nullptr;
        return sequence_->levelFromIndex(index_ + 1);
    }
    // Needs no check of its own for sequences from the file: level 1 asks for index 0, and
    // levelFromIndex answers null.
    Ref<ILevelId> getPrevLevel() const override { return sequence_->levelFromIndex(index_ - 1); }
    const ILevelInfo& levelInfo() const override { return *info_; }

private:
    Ref<ILevelsSequence> sequence_;
    std::string folder_;
    int index_;
    Ref<ILevelInfo> info_;
};

// Counts in file order up to the first level that isn't enabled: on, on, off, on gives 2, or 4 for
// a developer. The result serves as the highest index, while findLevel goes by name, so the two
// agree only if the levels are named 1, 2, 3 and so on in that order.
int countPlayable(const LevelsSequenceAsset& sequence, bool developerMode) {
    const auto& levels = sequence.levelsList();
    const auto end =
        developerMode ? levels.end() : std::ranges::find(levels, false, &LevelInfoAsset::enabled);
    return static_cast<int>(end - levels.begin());
}

class LoadLevelsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<LevelsSequenceAssetsList>(
            assets().xmlDataFile("games/Match3Game/levels.xml"));
    }
};

}  // namespace

// ---- Any sequence of the file.

LevelsSequenceFromAsset::LevelsSequenceFromAsset(Inject in, Ref<LevelsSequenceAsset> asset,
                                                 const Ref<settings::ISettingsIO>& settings)
    : injector_(in.injector()),
      asset_(std::move(asset)),
      playerClass_(in),
      resource_(asset_->createEnterResource(settings)) {}

// Null only below 1. There is no upper bound: an index without an element still gets an id, whose
// info is an UnknownLevelInfo, so callers must not take a non-null result as proof that the level
// exists.
Ref<ILevelId> LevelsSequenceFromAsset::levelFromIndex(int index) {
    if (index < 1) return nullptr;
    Ref<ILevelInfo> info = make<UnknownLevelInfo>(index);
    if (const auto level = asset_->findLevel(index)) {
        info = make<LevelInfoFromAsset>(level, playerClass_);
    }
    return make<JustLevelId>(this, asset_->levelsRoot(), index, info);
}

// The context names the sequence's current index, not a level passed in, so it describes the entry
// rightly only while the player enters the current level.
Ref<profile::ICredit> LevelsSequenceFromAsset::reserve(int amount) {
    return resource_->takeCredit(amount, make<LevelEnteredContext>(id(), currentIndex().value()));
}

// ---- The main one.

MainLevelsSequence::MainLevelsSequence(Inject in, Ref<LevelsSequenceAsset> asset,
                                       bool developerMode)
    : LevelsSequenceFromAsset(in, std::move(asset), make<settings::NoSettingsIO>()),
      maxLevelIndex_(countPlayable(*asset_, developerMode)),
      scale_(in.named("level")),
      price_(in),
      requestHome_(in) {}

void MainLevelsSequence::init() {
    // The scale is the source and currentIndex_ its copy. Setting currentIndex_ directly would not
    // reach the scale.
    hold(make<ValueHandle>(scale_, "value", [this](int index) { currentIndex_->setValue(index); }));
}

// One past the last level is allowed and means that all are won. With 50 levels, 51 is kept as 51,
// while 60 becomes 51 and 0 becomes 1. The scale is read back, so the result is true only if it
// now holds exactly what was asked for.
bool MainLevelsSequence::updateIndex(int index) {
    scale_->setValue(std::clamp(index, 1, maxLevelIndex_ + 1));
    return scale_->value() == index;
}

// A negative price counts as 0, so that an entry can't add to the resource.
int MainLevelsSequence::price() const {
    return std::max(0, toInt32(price_->value()));
}

bool MainLevelsSequence::canSpendResource(const ILevelId&) const {
    return resource()->amount().value() >= price();
}

// The producer is optional and is looked up at each call, so it can be mapped for a while only.
// Null means no warning.
Ref<displayImage::IImage> MainLevelsSequence::getLeaveLevelPopupAlert(const ILevelId&) {
    if (!injector_.has<IAlertImageProducer>()) return nullptr;
    return injector_.get<IAlertImageProducer>()->produce(*this);
}

void MainLevelsSequence::navigateToRootScreen() {
    requestHome_->call();
}

// Developer mode is read once, here, and fixes the last level for the life of the sequence.
GameLevels::GameLevels(Inject in)
    : main_(in.injector().create<MainLevelsSequence>(
          in.get<LevelsSequenceAssetsList>()->getAsset("main"),
          in.get<config::IClientVersion>()->developerMode)) {}

void GameLevels::init() {
    main_->currentIndex().connectNow(this, [this](int index, int) {
        // With 50 levels the trigger is still true at index 50 and turns false at 51, when the
        // last one is won.
        mainGoesOn_->setTriggerValue(index <= main_->maxLevelIndex());
    });
}

void GameLevelsConfig::configure() {
    map<IGameLevels>().toSingleton();
    map<profile::IProfilePropertyFactory>("level").toSingleton<LevelScaleFactory>();
    // The key is what a sequence writes in enterResource, so it can't be renamed without changing
    // the file.
    map<ILevelEnterResourceFactory>("health").toSingleton<HealthResourceFactory>();
    map<IGameLevelsRewardsTaskFactory>().toSingleton();
    map<profile::ILumCoinsReward>().toSingleton();
    map<profile::IGameCompleteCoinsReward>().toType<profile::GameCompleteCoinsReward>();
    command<NtfRequestStaticData, LoadLevelsStaticData>();

    mediator<view::ILevelView, view::ProfileLevelMediator>();
    mediator<view::ICoinsRewardHintView, view::GameCompleteCoinsHintMediator>();
}

}  // namespace model::gameLevels
