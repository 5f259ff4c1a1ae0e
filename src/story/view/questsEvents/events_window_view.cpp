/*
 * Fills the window of one quest and carries out what its buttons ask. init() picks the lock side
 * or the task side once, and showWhetherDone() later follows the completion of the tasks. Handing
 * in runs from confirm() through handIn() to celebrate(), and ends with close(). The trigger
 * handingIn_ links this to the screen's queue: raised at the start, it keeps other tasks waiting
 * until onDestroy() clears it.
 */
#include "story/view/questsEvents/events_window_view.h"

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "screens/utils/geom/point_in_rect.h"
#include "screens/view/profile/profile_progress_view.h"
#include "services/config/client_version.h"
#include "services/model/settings/typed_settings.h"
#include "story/view/questsEvents/task_view.h"

namespace view::questsEvents {

EventsWindowView::EventsWindowView(Inject in, Ref<ui::events_window> clip,
                                   Ref<model::quests::IQuest> quest,
                                   Ref<model::diary::IDialog> dialog,
                                   Ref<model::settings::ISettingsIO> seen)
    : injector_(in.injector()),
      clip_(std::move(clip)),
      quest_(std::move(quest)),
      dialog_(std::move(dialog)),
      seen_(std::move(seen)),
      profile_(in),
      screenTasks_(in),
      clock_(in),
      sound_(in),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void EventsWindowView::init() {
    hold(quest_->image()->display(clip_->bannerPlace()));
    hold(quest_->typeIcon()->display(clip_->typeIcon()))->withBounds();
    showChapter();
    showUnlock();
    // Read once: the choice between the two sides is not made again while the window is open.
    const bool locked = quest_->lock()->locked();
    clip_->lockContent()->setVisible(locked);
    clip_->activeContent()->setVisible(!locked);
    locked ? showLock() : showTasks();

    clip_->button_close()->clicked.add(this, [this] { close(); });
    clip_->button_confirm()->clicked.add(this, [this] { confirm(); });
    clip_->button_dialog()->clicked.add(this, [this] { playDialog(); });
    clip_->developer()->setVisible(injector_.get<config::IClientVersion>()->developerMode);
    clip_->develop_quest_complete()->clicked.add(this, [this] { completeAsDeveloper(); });

    // The prefix keeps the reward's "showed" mark apart from what the task views store in the same
    // settings.
    const Ref<model::settings::ISettingsIO> nutsSeen =
        make<model::settings::SettingsWithPrefix>(seen_, "crw.");
    // Has to exist before showWhetherDone() runs, which uses it without a check.
    nuts_ = hold(injector_.create<CommonRewards>(clip_->nutsPlace(), nutsSeen));
    hold(quest_->allTasksComplted())->triggerSignal().add(this, [this] { showWhetherDone(); });
    // The signal tells of later changes, so the state at opening is applied by hand.
    showWhetherDone();
}

void EventsWindowView::onDestroy() {
    celebration_ = nullptr;
    // Ends the task that keepScreenWaiting() queued. Without this the screen's queue would stay
    // held up after the window has gone.
    handingIn_->setTriggerValue(false);
}

// ---- What it shows.

void EventsWindowView::showChapter() {
    const auto chapter = quest_->chapter();
    hold(chapter->characterIcon()->display(clip_->eventIcon()))->pivot(make<PointByRatio>(0.5, 1));
    clip_->chapterView()->setVisible(chapter->avaliable());
    // The character's icon is shown either way; title, progress and reward belong to an available
    // chapter.
    if (!chapter->avaliable()) return;

    clip_->chapterTitle()->setLocalizableText(chapter->title());
    clip_->chapterProgress()->setProgress(chapter->progress());
    if (chapter->hasRewardSmallIcon()) {
        hold(chapter->rewardSmallIcon()->display(clip_->chapterRewardIcon()))
            ->pivot(make<PointByRatio>(0.5, 0.5));
    }
}

void EventsWindowView::showUnlock() {
    const auto unlock = quest_->unlock();
    clip_->button_unlock()->setVisible(unlock->canUnlock());
    if (!unlock->canUnlock()) return;

    hold(unlock->unlockImage()->display(clip_->unlock_item_place()))
        ->withBounds(RectangleFitStragegy::ONLY_WIDTH, RectangleAlignStrategy::BOTTOM);
    clip_->unlock_add_sign()->setVisible(unlock->displayPlusIcon());
    // The handler keeps the same unlock whose picture is on the button.
    clip_->button_unlock()->clicked.add(this, [this, unlock] {
        unlock->unlock(*injector_.get<model::inventoryExchange::IInventoryExchange>());
    });
}

void EventsWindowView::showLock() {
    const auto lock = quest_->lock();
    clip_->lockText()->setLocalizableText(lock->text());
    clip_->lockDescription()->setLocalizableText(lock->description());
    hold(lock->image()->display(clip_->lockIconContainer()))->withBounds();
}

void EventsWindowView::showTasks() {
    clip_->title()->setLocalizableText(quest_->title());
    for (const auto& task : quest_->tasks()) {
        if (!task->invisible())
            clip_->tasksContainer()->addChild(injector_.create<TaskView>(task, seen_));
    }
    // The title of a feast without tasks stands in the middle of what is free.
    if (clip_->tasksContainer()->numChildren() == 0) {
        // The test counts the views added, so a quest whose tasks are all invisible is laid out
        // this way too.
        clip_->title()->setHAlign(HorizontalAlign::Center);
        clip_->activeContent()->setPosition(234, 780);
    }
}

void EventsWindowView::showWhetherDone() {
    // Handing in counts as done as well, so the nuts stay in place for the celebration whatever
    // the tasks' trigger does meanwhile.
    const bool done = quest_->allTasksComplted()->triggerValue() || handingIn_->triggerValue();
    clip_->button_dialog()->setVisible(dialog_ && !done);
    nuts_->setVisible(done && quest_->commonCoinsReward() > 0);
}

// ---- What its buttons do.

void EventsWindowView::confirm() {
    // Decided at the moment of the click, as tasks may be completed while the window is open.
    quest_->allTasksComplted()->triggerValue() ? handIn() : leadToTask();
}

void EventsWindowView::leadToTask() {
    // The window closes first, as the way may lead to another screen, which an open window would
    // keep waiting.
    close(WindowResult::SUCCESS);
    // A closed quest has nothing left to lead to, so closing the window is all that happens.
    if (quest_->closedStatus()->triggerValue()) return;
    // The first open task with an available helper wins: if the first is completed and the second
    // has no way to it, the third is run. If none fits, the window has simply closed.
    for (const auto& task : quest_->tasks()) {
        if (!task->completed() && task->questTaskHelper()->available())
            return task->questTaskHelper()->execute();
    }
}

void EventsWindowView::handIn() {
    // Comes before quest_->close(), so that whatever the closing sets off finds the screen's queue
    // already taken.
    keepScreenWaiting();
    // The story may go to another place first, which takes a while.
    windowRoot()->setTouchable(false);
    clip_->button_confirm()->setVisible(false);
    // Has to be read before the quest closes, as closing may move the progress. With 0.25 before
    // and 0.5 after, the bar runs between these two.
    const double progressBefore = quest_->chapter()->progress();
    quest_->close(false)->handle(this,
                                 [this, progressBefore](const Value& error, const Value& closed) {
                                     // An error, or any answer other than true, ends the window
                                     // without a celebration.
                                     if (!error.isNone() || closed != true) return close();
                                     celebrate(progressBefore);
                                 });
}

void EventsWindowView::celebrate(double progressBefore) {
    const auto chapter = quest_->chapter();
    // A queue of its own, so the reward icon blinks only after the bar has arrived.
    const auto bar = make<AsyncQueue>(0);
    if (chapter->avaliable()) {
        bar->register_(make<ShowProgressChange>(clock_, clip_->chapterProgress(), progressBefore,
                                                chapter->progress(), sound_));
        bar->register_(make<BlinkWithChapterReward>(clock_, chapter, clip_->chapterRewardIcon()));
    }
    const auto nuts = make<ShowCommonCoinsReward>(
        profile_->coins(model::profile::Currency::COMMON), quest_->commonCoinsReward(),
        injector_.get<module::display::flyaway::IFlyAway>(), nuts_);

    // The nuts fly while the bar fills. The member keeps the celebration until onDestroy() drops
    // it.
    celebration_ = make<ParallelsAsyncQueueTasks>(0, AsyncQueue::Tasks{nuts, bar});
    model::display::startOrSkip(
        *celebration_,
        make<SuspendedWithCallback>([window = Weak(this), stays = result_->suspend(this)] {
            stays->release();
            if (window) window->close();
        }));
}

// Needs a dialog: showWhetherDone() hides the button when there is none. The window is hidden
// rather than closed, so it comes back just as it was.
void EventsWindowView::playDialog() {
    const auto dialog = dialog_->build(true)->show();
    windowRoot()->setVisible(false);
    dialog->addCompleteListener(this, [this] { windowRoot()->setVisible(true); });
}

// Plays no celebration: the window is closed first, and nothing here waits for the outcome of
// quest_->close().
void EventsWindowView::completeAsDeveloper() {
    keepScreenWaiting();
    close();
    quest_->close(true);
}

void EventsWindowView::keepScreenWaiting() {
    constexpr int beforeAllOthers = -2;
    // Raised before the task is queued, because the task lasts as long as the trigger is set.
    handingIn_->setTriggerValue(true);
    screenTasks_->register_(make<AsyncQueueTaskFromTrigger>(beforeAllOthers, handingIn_));
}

}  // namespace view::questsEvents
