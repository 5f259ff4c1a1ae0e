#include "events/view/questsTimedChain/timed_quest_panel_view.h"

#include <algorithm>
#include <ranges>

#include "home/view/home/home_view.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "platform/display/tween.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/utils/tween/act.h"
#include "screens/utils/tween/track.h"
#include "screens/view/effects/presentation_effects.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer_views.h"
#include "story/view/questsEvents/events_window_view.h"
#include "utils/binding/value_handle.h"

namespace view::questsTimedChain {
namespace {

using model::displayImage::IImage;
using model::displayImage::IImageHandle;
using model::questTasks::IQuestTask;

/// Plays a track of sizes on something that stands on its origin.
Act* resize(DisplayObject* object, const Ref<Clock>& clock, double from,
            std::initializer_list<TrackStep> steps) {
    const auto sizes = track(from, steps);
    const double seconds = sizes->overallDuration();
    return ActFactory()
        .add(make<EasingAnimation>(0, seconds))
        .play(seconds, clock)
        ->onApply(object, [object, sizes](double now) { object->setScale(sizes->getRatio(now)); });
}

void replace(Ref<IImageHandle>& shown, IImage& picture, Container* place) {
    if (shown) shown->release();
    shown = picture.display(place);
    shown->withBounds(RectangleFitStragegy::FIT, RectangleAlignStrategy::BOTTOM);
}

}  // namespace

// ---- What stands on the table.

ProgressPlace::ProgressPlace(Ref<ITimedQuest> quest, Container* place, Ref<Clock> clock,
                             Ref<model::settings::ISettingsIO> seen)
    : quest_(std::move(quest)), place_(place), clock_(std::move(clock)), seen_(std::move(seen)) {}

void ProgressPlace::init() {
    const int progress = quest_->progress();
    const bool news = seen_->readIntDef("timedProgress", progress) < progress;
    show(news ? std::max(progress - 1, 0) : progress);
}

void ProgressPlace::show(int progress) {
    replace(picture_, *quest_->record()->getProgressIcon(progress), place_);
}

void ProgressPlace::switchProgress() {
    const int progress = quest_->progress();
    const int before = seen_->readIntDef("timedProgress", progress);
    seen_->writeInt("timedProgress", progress);
    // A quest that was missed and has begun anew has less progress than the player saw.
    if (before >= progress) return;
    resize(place_, clock_, 1, {{0.8, 1}, {0.8, 0, easing::easeIn}})->onComplete(this, [this] {
        show(quest_->progress());
        resize(place_, clock_, 0, {{0.5, 0}, {1, 1, easing::easeOutBack}});
    });
}

// ---- A task.

QuestTimedTaskRewardView::QuestTimedTaskRewardView(Inject in, Ref<IQuestTask> task,
                                                   Ref<ITrigger> visible,
                                                   Ref<model::settings::ISettingsIO> seen)
    : clip_(ui::quest_timed_task_reward::create(in.injector())),
      task_(std::move(task)),
      doneInSight_(make<AndTrigger>(task_->completedStatus(), visible)),
      seen_(std::move(seen)),
      clock_(in),
      opened_(make<model::displayImage::JustImage>(in.get<model::IGameAssets>(),
                                                   "quest_event_gift_done.png")) {}

void QuestTimedTaskRewardView::init() {
    LayoutGroup::init();
    addChild(clip_->clip());
    hold(opened_->preload(this));
    show(*task_->rewardIcon());
    clip_->task_text()->setLocalizableText(model::text::PropertyText(
        task_, "progress", "%s/" + std::to_string(task_->progressTotal())));

    FrameClip* tick = clip_->done();
    tick->setLoop(false);
    tick->setVisible(false);
    hold(make<SuspendedAnimatable>(clock_, tick));

    const std::string key = task_->id() + "_panel_check";
    if (!task_->completed()) {
        seen_->deleteKey(key);  // from a time when the quest was missed
    } else if (seen_->readBoolDef(key, false)) {
        return showDone(true);
    }
    onTriggered(this, doneInSight_, [this, key] {
        seen_->writeBool(key, true);
        showDone(false);
    });
}

void QuestTimedTaskRewardView::show(IImage& picture) {
    replace(picture_, picture, clip_->picturePlace());
}

// The gift hops, and is open when it comes down. The tick takes the place of the numbers.
void QuestTimedTaskRewardView::showDone(bool atOnce) {
    FrameClip* tick = clip_->done();
    tick->setVisible(true);
    clip_->task_text()->setVisible(false);
    if (atOnce) {
        tick->setCurrentFrame(tick->numFrames() - 1);
        show(*opened_);
        return;
    }
    tick->setCurrentFrame(0);
    tick->play();
    resize(clip_->picturePlace(), clock_, 1,
           {{0.3, 1.25, easing::easeOut}, {0.2, 0.6, easing::easeIn}})
        ->onComplete(this, [this] {
            show(*opened_);
            resize(clip_->picturePlace(), clock_, 0.6, {{0.4, 1, easing::easeOutBack}});
        });
}

// ---- The panel.

QuestTimedChainView::QuestTimedChainView(Inject in, Container* place, Container* corner,
                                         Ref<ITimedQuest> quest, Ref<ITrigger> visible,
                                         Ref<model::settings::ISettingsIO> seen)
    : injector_(in.injector()),
      clip_(ui::quest_timed_panel::create(in.injector())),
      place_(place),
      corner_(corner),
      quest_(std::move(quest)),
      visible_(std::move(visible)),
      seen_(std::move(seen)),
      clock_(in) {}

void QuestTimedChainView::init() {
    DisplayObject* panel = clip_->clip();
    panel->setTouchable(false);
    for (const Ref<IQuestTask>& each : quest_->tasks() | std::views::reverse) {
        clip_->rewardsPlace()->addChild(
            injector_.create<QuestTimedTaskRewardView>(each, visible_, seen_));
    }
    progress_ = make<ProgressPlace>(quest_, clip_->picturePlace(), clock_, seen_);
    clip_->timerText()->setLocalizableText(make<model::timers::TimerText>(
        injector_.get<model::time::ITime>(), quest_->activeTimeout(), toHHMMorMMSS));
    place_->addChild(panel);

    const auto presentation =
        hold(make<Presentation>(clock_, panel, make<SlideEffect>(SlideDirection::FROM_RIGHT)));
    presentation->hide(true);
    hold(make<TriggerHandler>(visible_, [this, presentation](bool visible) {
             if (visible) progress_->switchProgress();
             if (presentation->visible() != visible) fadeCorner(visible ? 0 : 1);
             presentation->setVisible(visible);
         })->keepValueOnRelease());
}

void QuestTimedChainView::fadeCorner(double alpha) {
    if (!corner_) return;
    constexpr double seconds = 0.35;
    const auto fade = make<Tween>(corner_.get(), seconds);
    fade->fadeTo(alpha);
    clock_->removeTweens(corner_.get());
    clock_->add(fade);
}

void QuestTimedChainView::onDestroy() {
    if (visible_->triggerValue()) fadeCorner(1);
    clip_->clip()->removeFromParent(true);
}

// ---- All panels.

TimedQuestProgressPlaceMediator::TimedQuestProgressPlaceMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      quests_(in),
      requested_(in),
      application_(in),
      seen_(in) {}

void TimedQuestProgressPlaceMediator::init() {
    hold(make<ListViewWrapper>(
        quests_->activeQuests(), [this](ITimedQuest& quest) { add(quest); },
        [this](ITimedQuest& quest) { remove(quest); }));
}

void TimedQuestProgressPlaceMediator::onDestroy() {
    for (const auto& [quest, panel] : std::exchange(panels_, {})) panel->release();
}

void TimedQuestProgressPlaceMediator::add(ITimedQuest& quest) {
    panels_[&quest] = injector_.create<QuestTimedChainView>(
        view_->timedChainContainer(), cast<HomeView>(view_)->gui().bottomRightPanelPresentation(),
        Ref(&quest), visible(Ref(&quest)),
        Ref<model::settings::ISettingsIO>(
            make<model::settings::SettingsWithPrefix>(seen_, quest.name())));
}

// While its rewards still fly, it stays.
void TimedQuestProgressPlaceMediator::remove(ITimedQuest& quest) {
    onTriggered(this, notTrue(requested_->timedChainSet()->trigger(Ref(&quest))),
                [this, quest = &quest] {
                    const auto found = panels_.find(quest);
                    if (found == panels_.end()) return;
                    const Ref<QuestTimedChainView> panel = found->second;
                    panels_.erase(found);
                    panel->release();
                });
}

Ref<ITrigger> TimedQuestProgressPlaceMediator::visible(const Ref<ITimedQuest>& quest) const {
    using gameWindows::GameEnterWindowView;
    using questsEvents::EventsWindowView;
    const auto inWindow = valuePasses(Ref(&application_->windowsQueue()), "topWindow",
                                      [quest = quest.get()](IWindow* top) {
                                          const auto* window = dynamic_cast<EventsWindowView*>(top);
                                          return dynamic_cast<GameEnterWindowView*>(top) ||
                                                 (window && window->quest().get() == quest);
                                      });
    return anyTrue(requested_->timedChainSet()->trigger(quest), inWindow);
}

}  // namespace view::questsTimedChain
