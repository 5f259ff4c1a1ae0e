#include "level/view/gameWindows/game_enter_window_view.h"

#include "level/view/gameWindows/game_enter_powerup_view.h"
#include "level/view/gameWindows/goal_views.h"
#include "level/view/gameWindows/powerup_offers.h"
#include "level/view/gameWindows/window_parts.h"
#include "match3/assets/xml/games/level_file.h"
#include "platform/core/time.h"
#include "player/model/profile/game_results.h"
#include "screens/view/profile/profile_progress_view.h"
#include "services/config/config_environment.h"
#include "ui/game_enter_window.h"
#include "ui/game_task_ui.h"

namespace view::gameWindows {

GameEnterWindowView::GameEnterWindowView(const Ref<ui::I_game_enter_window>& clip,
                                         Ref<ILevelsSequence> sequence)
    : LayoutWindow(clip),
      clip_(clip),
      sequence_(std::move(sequence)),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void GameEnterWindowView::init() {
    clip_->crownsPlace()->setTouchable(false);
    clip_->developer()->setVisible(false);
    if (!sequence_->displayAsSpecial()) return;
    hold(sequence_->gameEnterWindowBanner()->display(clip_->progressContainer()));
}

Container* GameEnterWindowView::decorPlace() const {
    return clip_->crownsPlace();
}

// ---- Its mediator.

GameEnterWindowMediator::GameEnterWindowMediator(Inject in)
    : injector_(in.injector()), view_(in), state_(in) {}
GameEnterWindowMediator::~GameEnterWindowMediator() = default;

void GameEnterWindowMediator::init() {
    const Ref<ILevelsSequence>& sequence = view_->levelsSequence();
    view_->clip().button_close()->clicked.add(this, CloseWindowWith(*view_, WindowResult::CLOSE));
    view_->clip().button_confirm()->clicked.add(this, [this, sequence] {
        view_->close(make<notify::GameScreenRequest>(sequence, sequence->currentIndex().value(),
                                                     state_->selectedPowerups()));
    });
    addSlots();
    sequence->currentIndex().connectNow(this, [this] { levelChanged(); });
}

void GameEnterWindowMediator::onDestroy() {
    if (loading_) loading_->release();
    if (alert_) alert_->destroy();
}

void GameEnterWindowMediator::addSlots() {
    bool anyOpen = false;
    for (const auto& offered : state_->offered()) {
        slots_.push_back(
            injector_.create<GameEnterPowerupView>(offered, static_cast<int>(slots_.size())));
        view_->clip().powerups_container()->addChild(slots_.back());
        anyOpen |= !slots_.back()->item().locked();
    }
    view_->clip().message()->setVisible(anyOpen);
}

void GameEnterWindowMediator::levelChanged() {
    showLevelNumber(*view_->clip().title(), view_->levelsSequence()->currentIndex().value());
    view_->clip().button_confirm()->setVisible(false);
    view_->levelAsset = nullptr;
    if (!loading_) return load();
    loading_->release();
    if (std::exchange(loadWaits_, true)) return;
    // Developers step through many at a time.
    const bool stepping = injector_.get<config::ConfigEnvironment>()->developerMode();
    Timers::once(this, stepping ? 500 : 0, [this] { load(); });
}

void GameEnterWindowMediator::load() {
    loadWaits_ = false;
    const Ref<ILevelId> level = view_->levelsSequence()->currentLevel();
    if (loading_) loading_->destroy();
    loading_ = make<model::AssetsGroup>(injector_.get<model::IGameAssets>());
    const model::AssetsResource file{level->fileFullName()};
    loading_->addResource(
        file.type(model::ResourceType::XML_STORAGE).withAlias("level").asBackground().asOptional());
    loading_->addCompleteHandler(this, [this, level] {
        if (!loadWaits_) showLevel(*level);
    });
    loading_->start();
}

void GameEnterWindowMediator::showLevel(const ILevelId& level) {
    const auto file = loading_->getResource<model::IXMLStorageResource>("level");
    if (!file || !file->isLoaded()) return;
    const Ref<match3::LevelAsset> asset =
        injector_.get<assets::AssetEnvironmentRoot>()
            ->read<match3::LevelFile>(level.fileFullName(), *file->xml(), level.id())
            ->level();
    view_->levelAsset = asset;

    LayoutGroup& row = *view_->clip().tasks_container();
    row.removeChildren(true);
    for (const match3::GameTaskAsset& goal : asset->tasks) {
        Ref<ui::I_game_task_ui> clip;
        if (level.levelInfo().displayHard()) {
            clip = ui::game_task_ui_hard::create(injector_);
        } else {
            clip = ui::game_task_ui_normal::create(injector_);
        }
        row.addChild(injector_.create<TaskUIView>(clip, goal, goal.getCountFromLevelAsset(*asset)));
    }
    fillRow(row, TaskUIView::LARGEST);
    view_->clip().button_confirm()->setVisible(!asset->tasks.empty());

    if (alert_) alert_->destroy();
    alert_ = injector_.create<PowerupAlert>(view_, slots_, view_->levelsSequence()->currentLevel());
}

// ---- For developers.

void GameEnterWindowDevelopersMediator::init() {
    const ui::I_game_enter_window& clip = view_->clip();
    const auto step = [sequence = view_->levelsSequence()](int by) {
        return [sequence, by] {
            sequence->updateIndex(std::max(1, sequence->currentIndex().value() + by));
        };
    };
    clip.developer()->setVisible(true);
    clip.develop_btn_level_left()->clicked.add(this, step(-1));
    clip.develop_btn_level_right()->clicked.add(this, step(1));
    clip.develop_btn_win()->clicked.add(this, [this] { finish(true); });
    clip.develop_btn_fault()->clicked.add(this, [this] { finish(false); });
}

void GameEnterWindowDevelopersMediator::finish(bool won) {
    using namespace model::profile;
    if (!view_->levelAsset) return;
    const auto result = make<GameResult>(view_->levelsSequence()->currentLevel(), won, won ? 1 : 0,
                                         view_->levelAsset->movesLimit, 0);
    view_->close();
    won ? injector_.get<NtfGameWinned>()->call(*result)
        : injector_.get<NtfGameFaulted>()->call(*result);
}

}  // namespace view::gameWindows
