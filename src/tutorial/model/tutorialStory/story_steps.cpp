/*
 * Commands that each carry out one step of the story tutorial. They share a pattern: point the
 * step's handle at what may be touched, wait for a window or a trigger, perhaps move on to a
 * second target, and then end the step by completing or aborting the handle. Quests are looked up
 * when a command needs them, so one that is closed by then ends the step at once. What has to
 * follow after a step is started by a timer without an owner, so that it does not depend on the
 * command.
 */
#include "tutorial/model/tutorialStory/story_steps.h"

#include "board/notify/game/game_signals.h"
#include "home/view/home/location/location_view.h"
#include "home/view/windows/powerWindow/power_tutorial_window_view.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "screens/model/display/clounds.h"
#include "screens/utils/tween/act.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "screens/view/screen/screen_working_status.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "story/view/questsEvents/events_window_view.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "utils/trigger/on_triggered.h"

namespace model::tutorial {
namespace {

constexpr double PRESENTATION_SECONDS = 3;

/// Null when the player is past it, or not there yet.
Ref<quests::IQuest> openQuest(Injector& injector, const std::string& name) {
    // Goes from the name to the asset and from there to the player's quest. Null covers both a
    // quest that the list does not have and one that is closed.
    const auto record = injector.get<quests::QuestBunchAssetsList>()->getQuestFromName(name);
    const auto quest = injector.get<quests::IQuestsList>()->getQuest(record);
    return quest && !quest->closedStatus()->triggerValue() ? quest : nullptr;
}

}  // namespace

// ---- The first look at the meadow.

StartLocationPresentation::StartLocationPresentation(Inject in, std::string dialog, bool enterGame)
    : injector_(in.injector()), handle_(in), dialog_(std::move(dialog)), enterGame_(enterGame) {}

void StartLocationPresentation::execute() {
    // The lock is set before the scroll is asked for, so the player cannot interfere while the
    // command waits for it. The last callback gives the step up instead of leaving it locked.
    hold(handle_->setTarget(make<LockAll>()));
    injector_.get<view::home::ICurrentLocationView>()->worldScroll()->capture(
        this, [this](const Ref<IScrollHandle>& scroll) { present(scroll); },
        [this] { handle_->abort(); });
}

void StartLocationPresentation::present(const Ref<IScrollHandle>& scroll) {
    hold(scroll);
    // Set before the clouds clear, so that the first thing seen is the end from which the move
    // starts. The animation then takes y from 0 to 1 in three seconds, while x stays at 0.5.
    scroll->moveTo(0.5, 0);
    onTriggered(this, injector_.get<display::IClounds>()->clearStatus(), [this, scroll] {
        // Marks the screen as working for the length of the move. It is held as well, so that it
        // is tied to the command if the animation does not reach its end.
        const Ref<ISuspended> busy = injector_.get<view::IScreenWorkingStatus>()->suspend(this);
        hold(busy);
        ActFactory()
            .add(make<EasingAnimation>(0, 1, easing::easeOut))
            .play(PRESENTATION_SECONDS, injector_.get<Clock>())
            ->onApply(this, [scroll](double y) { scroll->moveTo(0.5, y); })
            ->onComplete(this, [this, scroll, busy] {
                // Scroll and working status are given back before the dialog is built, as the move
                // is over and the talk needs neither.
                scroll->release();
                busy->release();
                speak();
            });
    });
}

void StartLocationPresentation::speak() {
    const auto dialog = injector_.get<diary::DialogAssetsList>()->getAsset(dialog_);
    dialog->build(false, true)->onLayout("screen")->show()->addCompleteListener(this, [this] {
        // The step ends first and the game button is triggered afterwards. The timer has no owner
        // and captures the signal, not `this`, so it works without the command.
        handle_->complete();
        if (!enterGame_) return;
        // The step has ended by then.
        Timers::once(nullptr, 10, [play = injector_.get<notify::NtfGameButtonClicked>()] {
            play->call(nullptr, nullptr);
        });
    });
}

// ---- The events button.

ShowEventIcon::ShowEventIcon(Inject in, std::string quest, bool forcedClose)
    : injector_(in.injector()),
      handle_(in),
      windows_(in),
      name_(std::move(quest)),
      forcedClose_(forcedClose) {}

void ShowEventIcon::execute() {
    const auto busy = injector_.get<view::IApplicationView>()->windowsQueue().hasWindows();
    onTriggered(this, notTrue(busy), [this] {
        // Looked up after the windows have gone and not before, because the quest may have been
        // closed in one of them.
        quest_ = openQuest(injector_, name_);
        quest_ ? pointAtButton() : handle_->complete();
    });
}

void ShowEventIcon::pointAtButton() {
    using view::questsEvents::EventsWindowView;
    // The button bears the name of its quest, so `name_` serves for finding both.
    const Ref<ISuspended> button = handle_->setTarget(TypeAndNameLock::of<Button>(name_));
    windows_->onCatch<EventsWindowView>(this, [this, button](EventsWindowView& window) {
        button->release();
        // Without `forcedClose_` an open window is the aim, and the step is over here.
        if (!forcedClose_) return handle_->complete();
        handle_->setTarget(
            TypeAndNameLock::of<Button>("#button_confirm")->withDisplayLock(make<NoDisplayLock>()));
        window.windowResult().connect(this, [this] { handle_->complete(); });
        // A second way out besides the window's result: if the tasks get done while the window is
        // open, the step need not wait for the button.
        onTriggered(this, quest_->allTasksComplted(), [this] { handle_->complete(); });
    });
}

// ---- The way into a level.

void ShowGameButton::execute() {
    using view::gameWindows::GameEnterWindowView;
    const Ref<ISuspended> button = handle_->setTarget(TypeAndNameLock::of<Button>("#game_button"));
    windows_->onCatch<GameEnterWindowView>(this, [this, button](GameEnterWindowView& window) {
        button->release();
        handle_->setTarget(TypeAndNameLock::of<Button>("#button_confirm"));
        window.windowResult().connect(this, [this] { handle_->complete(); });
    });
    // Covers a level that begins without the window being caught. Reaching the game screen ends
    // the step whatever the target is at that moment.
    onTriggered(this, injector_.get<view::IActiveScreenTriggerFabric>()->getTrigger("game"),
                [this] { handle_->complete(); });
}

// ---- Tasks and power.

void RunQuestHelper::execute() {
    const Ref<quests::IQuest> quest = openQuest(injector_, name_);
    if (!quest) return handle_->complete();
    // Ends the step before a helper is started. From here on the method works with locals, so it
    // does not rely on the members.
    handle_->abort();
    for (const auto& task : quest->tasks()) {
        // Takes the first task that is not completed and has an available helper. With tasks done,
        // without helper, and ready, the third one is run; if none qualifies, the step has simply
        // been aborted.
        const auto helper = task->completed() ? nullptr : task->questTaskHelper();
        if (!helper || !helper->available()) continue;
        // The helper may begin a step of its own, for which this one must have ended.
        Timers::once(nullptr, 1, [helper, task] { helper->execute(); });
        return;
    }
}

void ShowEnergy::execute() {
    handle_->setTarget(TypeAndNameLock::of<Button>("#location_power_button"));
    windows_->onCatch<view::PowerTutorialWindowView>(
        this, [this](view::PowerTutorialWindowView&) { handle_->complete(); });
}

}  // namespace model::tutorial
