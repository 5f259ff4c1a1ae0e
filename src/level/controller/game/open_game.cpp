/*
 * Opens a level and ties everything that belongs to it to the life of its screen. The level file
 * is loaded with the screen's resources unless the request brings a ready asset; then a generator
 * is chosen, the level's objects are mapped in the injector, and the game view is created. Each
 * such mapping is recorded in mapped_, and onScreenResult undoes them from the back. A separate
 * command keeps the board's atlases loaded in the background between levels.
 */
#include "level/controller/game/open_game.h"

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/field/game_item_view.h"
#include "board/screen/game_view.h"
#include "level/model/gameStatistic/player_rank.h"
#include "match3/assets/xml/games/energy_file.h"
#include "match3/assets/xml/games/generator_patterns.h"
#include "match3/assets/xml/games/level_file.h"
#include "match3/energy/energy_accumulator.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_check.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "player/model/inventory/inventory.h"
#include "screens/model/display/clounds.h"
#include "ui/game_gui.h"
#include "utils/text/format.h"

namespace controller {
namespace {

using namespace match3;
using namespace view::games;

// Both the game screen and KeptAtlases use this list, so what is kept is what the screen asks for.
const std::vector<std::string> ATLASES = {"game_atlas_1", "game_atlas_2", "game_atlas_3",
                                          "game_atlas_items", "system_interface"};

// Holds a resource group of its own over the atlases, apart from the one of the game screen. The
// injector owns this object, and its end releases the group.
class KeptAtlases final : public virtual Object {
public:
    explicit KeptAtlases(Inject in)
        : kept_(make<model::AssetsGroup>(in.get<model::IGameAssets>())), paths_(in), clouds_(in) {}

    void init() override {
        for (const std::string& each : ATLASES) {
            kept_->addResource(
                paths_->atlasPicture(each).type(model::ResourceType::IMAGE).asBackground());
        }
        // The board's pictures wait until the first screen is seen: they mustn't slow the way
        // there.
        onTriggered(this, clouds_->clearStatus(), [this] { kept_->start(); });
    }

protected:
    void onDestroy() override { kept_->release(); }

private:
    Ref<model::AssetsGroup> kept_;
    Ref<model::IAssets> paths_;
    Ref<model::display::IClounds> clouds_;
};

/// A part of the level, which its scope makes when somebody first asks.
template <class Part>
class LevelPart final : public IProvider {
public:
    // The scope is looked up at the moment of asking, so LevelScope must be mapped by then.
    Ref<Object> apply(const Inject& in) override { return &in.get<LevelScope>()->get<Part>(); }
};

}  // namespace

void KeepBoardAtlases::execute() {
    // The mapping itself marks the work as done, so running the command again changes nothing.
    if (!view::isRealScreen(screen_.get()) || injector_.has<KeptAtlases>()) return;
    injector_.map<KeptAtlases>().toOwned(injector_.create<KeptAtlases>());
}

OpenGame::OpenGame(Inject in) : ShowScreenBase(in, ATLASES), request_(in) {
    mapScreenTo<IGameView>();
}

void OpenGame::prepareScreenGroup(ScreenResources& resources) {
    // Failing here stops a request without an ID before anything is loaded; later steps use the ID
    // without a check.
    if (!request_->levelID) throw DataError("There is no such level");
    if (request_->levelAsset) return;
    const model::AssetsResource file{request_->levelID->fileFullName()};
    // The alias is the key by which readLevel finds the file, whatever its full name.
    resources.addResource(file.type(model::ResourceType::XML_STORAGE).withAlias("level"));
}

Ref<view::IScreenView> OpenGame::createScreen(ScreenResources& resources) {
    // Reading and choosing may throw DataError, so both come before mapLevel: a bad level leaves
    // nothing mapped. The powerups manager is asked for only after it, because it is a part of the
    // level's scope.
    const Ref<LevelAsset> level = readLevel(resources);
    chooseGenerator(*level);
    mapLevel(level);
    injector().get<IGamePowerupsManager>()->setInventory(
        injector().get<model::inventory::IInventory>()->gameBonuses());
    injector().get<IGamePowerupsManager>()->addBonuses(request_->activePowerups);
    // Set before the call, so that NtfGameCompleted is still owed if a listener of NtfGameStarted
    // throws.
    started_ = true;
    injector().get<NtfGameStarted>()->call();
    return make<GameView>(ui::game_gui::create(injector()), request_->levelID, injector());
}

void OpenGame::onScreenResult() {
    // The exchange clears the flag, so a second result can't report the end twice. Listeners are
    // called while the level is still mapped and can ask the injector for its parts.
    if (std::exchange(started_, false)) {
        uncaught::guard([this] { injector().get<NtfGameCompleted>()->call(); });
    }
    for (; !mapped_.empty(); mapped_.pop_back()) {
        // Each step has its own guard, so one that fails doesn't keep the rest of the level
        // mapped.
        uncaught::guard([this] { injector().unmap(mapped_.back()); });
    }
}

Ref<LevelAsset> OpenGame::readLevel(ScreenResources& resources) const {
    Ref<LevelAsset> level = request_->levelAsset;
    if (!level) {
        const model::gameLevels::ILevelId& id = *request_->levelID;
        const auto file = resources.getResource<model::IXMLStorageResource>("level");
        if (!file->isLoaded()) throw DataError(id.fileFullName() + " can't be read");
        level = injector()
                    .get<assets::AssetEnvironmentRoot>()
                    ->read<LevelFile>(id.fileFullName(), *file->xml(), id.id())
                    ->level();
    }
    // The energy comes from a file of its own and replaces whatever a ready asset brought with it.
    level->energy = injector().get<EnergyFile>()->energy();
    return level;
}

void OpenGame::chooseGenerator(LevelAsset& level) const {
    // A level without patterns keeps the generator it came with. Otherwise the player's rank picks
    // a pattern, and the pattern's ID picks the generator, which replaces the level's own. The
    // rank is told whether powerups are active, so it must be asked before play begins.
    if (!level.generatorPatterns.empty()) {
        const model::gameLevels::ILevelId& id = *request_->levelID;
        const int rank = injector()
                             .get<model::gameStatistic::IPlayerRank>()
                             ->enterLevel(id, !request_->activePowerups.empty())
                             .getRank(id);
        const int pattern = level.getPattern(rank).id;
        level.generator = injector().get<GeneratorPatternAssetList>()->getPatternByID(pattern);
        checkGenerator(level, format("%s, GeneratorPattern %s", level.id, pattern));
    }
    if (!level.generator) throw DataError(level.id + " doesn't say how new items are drawn");
}

// The fold runs from left to right, so the parts are recorded in the order listed and unmapped in
// the opposite one.
template <class... Parts>
void OpenGame::mapParts() {
    (mapForLevel<Parts>().toProvider(make<LevelPart<Parts>>()), ...);
}

/// What is mapped here ends in the opposite order: the animations first, the board last.
void OpenGame::mapLevel(const Ref<LevelAsset>& asset) {
    mapForLevel<notify::IGameScreenRequest>().toValue(request_);
    mapForLevel<model::gameLevels::ILevelId>().toValue(request_->levelID);
    mapForLevel<LevelAsset>().toValue(asset);

    const auto level =
        make<LevelScope>(asset, injector().get<Match3Signals>(), injector().get<Random>("board"));
    // The scope is mapped before its parts, so it outlasts their mappings when the level ends.
    mapForLevel<LevelScope>().toOwned(level);
    mapParts<IMatch3GameField, IGameTasksList, IGameStepsCounter, IEnergyAccumulator,
             IGamePowerupsManager, IActivePowerupSelector, IFinalGameBonusCounter>();

    const auto pictures =
        make<GameGuiResourceManager>(injector().get<model::display::IScreenAssetsGroup>());
    mapForLevel<IGameResourceManager>().toOwned(pictures);
    // The pool uses the pictures, so it is mapped after them and goes first.
    mapForLevel<IGameObjectViewPool>().toOwned(make<GameObjectViewPool>(pictures));
    mapForLevel<IAnimationQueue>().toSingleton();
    mapForLevel<IAnimationFactory>().toSingleton();
}

}  // namespace controller
