#include "events/model/weeklyEventsCrown/crown_event.h"

#include <algorithm>

#include "board/notify/game/game_signals.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "events/view/weeklyEventsCrown/crown_images.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/model/displayImage/image_wrappers.h"
#include "screens/model/windows/banner_window.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "services/model/timers/timer_views.h"
#include "social/model/friends/friends.h"
#include "utils/async/async_results.h"
#include "utils/context/suspended_map.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"

namespace model::weeklyEventsCrown {
namespace {

using displayImage::IImage;
using gameLevels::ILevelsSequence;

// Players' tables have these keys.
constexpr const char* lastEventKey = "lastEventIndex";
constexpr const char* crownsKey = "crown_steps";
constexpr const char* movedKey = "step_maked";
constexpr const char* bannerKey = "last_shown_banner_step";

}  // namespace

CrownStreak::CrownStreak(Ref<settings::ISettingsIO> storage)
    : storage_(std::move(storage)),
      crowns_(make<settings::IntValueFromIO>(storage_, crownsKey, 0)),
      moved_(make<settings::BooleanIO>(storage_, movedKey, false)) {}

void CrownStreak::resume(int eventIndex) {
    const bool isNew = storage_->readIntDef(lastEventKey, -1) != eventIndex;
    if (!isNew && !moved_->value()) return;
    storage_->writeInt(lastEventKey, eventIndex);
    crowns_->set(0);
    moved_->setValue(false);
    if (isNew) storage_->writeInt(bannerKey, -1);
}

void CrownStreak::follow(gameStatus::IGame& game, match3::NtfGameStepCompeted& moved) {
    const Slot move = moved.addOnce(this, [this] { moved_->setValue(true); });
    game.result()->handle(this, [self = Ref(this), move](const Value&, const Value& result) {
        Slot(move).remove();
        const auto* outcome = result.object<gameStatus::GameResult>();
        self->levelOver(outcome && outcome->success());
    });
}

void CrownStreak::levelOver(bool won) {
    if (won) {
        if (crowns_->get() < MOST) crowns_->inc(1);
        moved_->setValue(false);
    } else if (moved_->value()) {
        crowns_->set(0);
    }
}

CrownEvent::CrownEvent(Inject in, int eventIndex, Ref<weeklyEvents::WeeklyEventAsset> asset,
                       Ref<text::ITextItem> timeLeft)
    : injector_(in.injector()),
      storage_(in.named("crown_event")),
      levels_(in),
      game_(in),
      index_(eventIndex),
      asset_(std::move(asset)),
      timeLeft_(std::move(timeLeft)),
      streak_(make<CrownStreak>(storage_)) {}

void CrownEvent::init() {
    streak_->resume(index_);
    streak_->crowns()->connectNow(this, [this](int crowns, int) {
        playButtonPicture_->setValue(format("ui_button_play_crown%s.png", crowns));
    });
    hold(make<TriggerHandler>(game_->isPlayPhase(), [this](bool playing) {
             if (playing && isMain(game_->levelId()->sequenceId()))
                 streak_->follow(*game_, *injector_.get<match3::NtfGameStepCompeted>());
         })->keepValueOnRelease());

    hold(suspendedValueMap<ICrownEvent>(injector_, Ref(this)));
    hold(suspendedValueMap<character::IAnimationPlayerProvider>(
        injector_, Ref<character::IAnimationPlayerProvider>(this)));
    hold(suspendedValueMap<gameLevels::IAlertImageProducer>(
        injector_, Ref<gameLevels::IAlertImageProducer>(this)));
    hold(bannerImage()->preload(this));
}

bool CrownEvent::isMain(const std::string& sequence) const {
    return sequence == levels_->mainSequence()->id();
}

Ref<ISuspended> CrownEvent::displayNotify(panelNotifies::IPanelNotifyView& panel) {
    const auto icon = panel.display(asset_->notificationIcon(), timeLeft_);
    icon->notifyClickedSignal().add(this, [this] { displayBanner(); });
    return icon;
}

Ref<view::IOfferHandle> CrownEvent::displayBanner() {
    const int seen = std::max(0, storage_->readIntDef(bannerKey, -1));
    const char* sound = crowns() > seen ? "crown_won" : crowns() < seen ? "crown_lost" : "";
    storage_->writeInt(bannerKey, crowns());
    text::ITextStorage& texts = *injector_.get<text::ITextStorage>();
    const auto banner = injector_.get<windows::IBannerWindow>()->display(
        data::Ui::crown_banner_title_text(texts), data::Ui::crown_banner_description_text(texts),
        bannerImage(), sound);
    const auto play = [this] {
        // He may have gone on by himself while he waited.
        const auto atHome = injector_.get<view::IActiveScreenTriggerFabric>()->getTrigger("home");
        if (!atHome->triggerValue()) return;
        if (injector_.get<view::IApplicationView>()->windowsQueue().topWindow()) return;
        // At a friend's there is no play button either.
        if (injector_.get<friends::IFriends>()->currentFriend()) return;
        injector_.get<notify::NtfGameButtonClicked>()->call(nullptr, nullptr);
    };
    banner->result()->handle(this, [this, play](const Value&, const Value& result) {
        if (result != view::WindowResult::SUCCESS) return;
        // Other banners and the story may still have their turn.
        const auto queue = injector_.get<display::IAsyncScreenTasksQueue>();
        onTriggered(this, notTrue(queue->isWorking()), play);
    });
    return banner;
}

void CrownEvent::displayCrownChangedBanner(const Ref<ISuspended>& done) {
    if (crowns() == storage_->readIntDef(bannerKey, -1)) return done->release();
    displayBanner()->result()->handle(done.get(),
                                      [done](const Value&, const Value&) { done->release(); });
}

Ref<IImage> CrownEvent::bannerImage() {
    return make<view::weeklyEventsCrown::CrownAnimatedImage>(
        injector_.get<displayAnimation::IDisplayAnimationsFactory>(),
        injector_.get<Clock>(view::APPLICATION_CLOCK), "ui_event_crown", streak_->crowns(),
        storage_);
}

Ref<IImage> CrownEvent::getPlayButtonDecor(const ILevelsSequence& sequence) {
    if (!isMain(sequence.id())) return displayImage::NoImage::INSTANCE;
    return make<displayImage::ImageWhileTriggered>(
        running_,
        make<displayImage::ImageFromValue>(injector_.get<IGameAssets>(), playButtonPicture_));
}

Ref<IAsyncResult> CrownEvent::applyBonuses(const ILevelsSequence& sequence,
                                           IGameStepsCounter& gameSteps,
                                           IGamePowerupsManager& gamePowerupsManager,
                                           GameStepsMediator& gameStepsView) {
    if (!isMain(sequence.id()) || crowns() == 0) return SuccessedAsyncResult::TRUE;
    return make<AsyncResult>([&](const Ref<IPromise>& applied) {
        // While the sign flies, the time of the event may run out, or the player may leave.
        const auto give = [=, bonuses = injector_.get<ICrownBonusSet>(), crowns = crowns(),
                           &gameSteps, &gamePowerupsManager, counter = Weak(&gameStepsView)] {
            if (!counter) return;
            bonuses->getBonus(crowns, gameSteps, gamePowerupsManager, *counter)
                ->handle(counter.get(), handleToPromise(applied));
        };
        if (crowns() < CrownStreak::MOST) return give();
        view::weeklyEventsCrown::flyMoves(injector_, gameStepsView, give);
    });
}

Ref<displayAnimation::IDisplayAnimation> CrownEvent::getAnimationPlayer(
    ILevelsSequence& sequence, displayAnimation::IDisplayAnimationsFactory& figures,
    const std::string& name) {
    const auto figure = figures.getCharacter(name);
    const bool isSmallPet = name.starts_with("character_lim_tiny_");
    if (!isMain(sequence.id()) || !isSmallPet) return figure;
    return make<view::weeklyEventsCrown::CrownLumAnimationPlayer>(figure, streak_->crowns());
}

Ref<IImage> CrownEvent::produce(ILevelsSequence& sequence) {
    if (!isMain(sequence.id()) || !streak_->atStake()) return nullptr;
    return make<view::weeklyEventsCrown::CrownAlertImage>(injector_, crowns());
}

Ref<weeklyEvents::IWeeklyEventHandle> CrownWeeklyEventProvider::startEvent(
    int eventIndex, const Ref<weeklyEvents::WeeklyEventAsset>& asset, const Ref<time::ITime>& clock,
    const Ref<timers::ITimerView>& timer) {
    return injector_.create<CrownEvent>(eventIndex, asset,
                                        make<timers::TimerText>(clock, timer, toHHMMorMMSS));
}

}  // namespace model::weeklyEventsCrown
