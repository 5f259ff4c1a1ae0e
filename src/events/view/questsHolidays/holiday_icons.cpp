/*
 * Shows icons in the panel for the holiday quests, and on some of them a number for the progress
 * made since it was last told. init() passes the quests to showIcon(); if the first task has a
 * counter animation, the sign is wrapped in an EventProgressNotifyImage. Its display() works out
 * the gain from the local settings and queues a task, and that task writes the new progress back
 * when its turn comes.
 */
#include "events/view/questsHolidays/holiday_icons.h"

#include "datafiles/model/text/text_storage.h"
#include "datafiles/model/text/text_storage_env.h"
#include "platform/display/tween.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/displayImage/image_container.h"
#include "services/model/timers/timer_views.h"
#include "ui/notify_icon_with_text.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/text/format.h"
#include "utils/trigger/trigger_handler.h"

namespace view::questsHolidays {
namespace {

using model::displayAnimation::IDisplayAnimation;
using model::displayImage::IImageHandle;

/// The number pops up over what is counted, which moves meanwhile.
class ShowTaskNotifyProgress final : public IAsyncQueueTask {
public:
    ShowTaskNotifyProgress(Ref<IDisplayAnimation> counted, Ref<Clock> clock, DisplayObject* text,
                           std::function<void()> onSeen)
        : counted_(std::move(counted)),
          clock_(std::move(clock)),
          text_(text),
          onSeen_(std::move(onSeen)) {}

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override {
        if (!text_) return done->release();  // the player has left; he is told the next time
        // Noted at the start, so a show that is broken off counts as seen.
        onSeen_();
        counted_->play();
        const auto rise = make<Tween>(text_.get(), 0.4);
        // Two runs, the second one backwards: 0.4 s to appear, 1.2 s of rest and 0.4 s to fade
        // make up the 2 s after which the queue goes on.
        rise->fadeTo(1).setRepeatCount(2).setReverse(true).setRepeatDelay(1.2);
        clock_->add(rise);
        clock_->delayCall(done.get(), 2, [counted = counted_, done] {
            counted->pause();
            done->release();
        });
    }

private:
    const Ref<IDisplayAnimation> counted_;
    const Ref<Clock> clock_;
    // Weak, because the task may still wait in the queue when the icon is gone; start() knows it
    // by the null.
    const Weak<DisplayObject> text_;
    const std::function<void()> onSeen_;
};

/// The sign stands where the icon wants it; what is counted goes with it.
class EventProgressNotifyImageHandle final : public model::displayImage::ImageHandle {
public:
    EventProgressNotifyImageHandle(Container* place, Ref<model::displayImage::IImage> sign,
                                   Ref<IDisplayAnimation> counted,
                                   Ref<ui::notify_icon_with_text> clip)
        : ImageHandle(place),
          image_(std::move(sign)),
          counted_(std::move(counted)),
          clip_(std::move(clip)) {}

    void init() override {
        ImageHandle::init();
        // The sign goes in before the clip, so that the clip lies over it.
        sign_ = hold(image_->display(node_.get()));
        hold(counted_);
        clip_->imagesContainer()->addChild(Ref(counted_->displayObject()));
        node_->addChild(Ref(clip_->clip()));
        onTriggered(this, sign_->loaded(), [this] { loaded_->release(); });
    }
    // Gives back this handle, not the sign's, so that a chained call still reaches the whole.
    IImageHandle* pivot(Ref<IPointInRect> point) override {
        sign_->pivot(std::move(point));
        return this;
    }

private:
    const Ref<model::displayImage::IImage> image_;
    const Ref<IDisplayAnimation> counted_;
    const Ref<ui::notify_icon_with_text> clip_;
    // Null until init(), which has to come before pivot().
    IImageHandle* sign_ = nullptr;
};

}  // namespace

Ref<IImageHandle> EventProgressNotifyImage::display(Container* place) {
    const std::string seenKey = task_->globalId() + "changedValue";  // players' files have it
    const Ref<Clock> clock = injector_.get<Clock>(APPLICATION_CLOCK);
    const auto clip = ui::notify_icon_with_text::create(injector_);
    const Ref<IDisplayAnimation> counted = task_->notifyIconCounterAnimation(
        *injector_.get<model::displayAnimation::IDisplayAnimationsFactory>(), clock);
    counted->pause();

    const int progress = task_->progress();
    // Who has seen more has seen it in another year.
    if (seen_->readIntDef(seenKey, 0) > progress) seen_->writeInt(seenKey, 0);
    // With 3 seen and 5 now the text is +2. With 9 seen and 2 now, the line above has stored 0,
    // and it is +2 as well.
    const int gained = progress - seen_->readIntDef(seenKey, 0);
    clip->infoText()->setText(format("+%s", gained));
    clip->infoTextGroup()->setAlpha(0);
    if (gained != 0) {
        // The lambda has its own copies of the settings and of this progress, so it doesn't need
        // the image, and what is gained while the task waits is left for the next time.
        injector_.get<model::display::IAsyncScreenTasksQueue>()->register_(
            make<ShowTaskNotifyProgress>(counted, clock, clip->infoTextGroup(),
                                         [=, seen = seen_] { seen->writeInt(seenKey, progress); }));
    }
    return make<EventProgressNotifyImageHandle>(place, sign_, counted, clip);
}

void HolidaysNotifyMediator::init() {
    const auto icon = [this](Object* quest) -> Ref<ISuspended> {
        // Stays the answer when the cast or showIcon() throws, so that one bad quest doesn't cost
        // the others their icons.
        Ref<ISuspended> shown = NoSuspended::INSTANCE;
        uncaught::guard(
            [&] { shown = showIcon(dynamic_cast<model::questsHolidays::IHolidayQuest&>(*quest)); });
        return shown;
    };
    hold(make<ListViewSuspender>(
        quests_->questsByCategory(model::quests::QuestCategoryType::HOLIDAYS),
        make<SuspendableFunction>(icon)));
}

Ref<ISuspended> HolidaysNotifyMediator::showIcon(model::questsHolidays::IHolidayQuest& quest) {
    // Only the first task decides what is counted, and there has to be one.
    const Ref<model::questTasks::IQuestTask> task = quest.tasks().front();
    Ref<model::displayImage::IImage> sign = quest.chapter()->notificationIcon();
    const bool counts = task->hasNotifyIconCounterAnimation();
    if (counts) sign = make<EventProgressNotifyImage>(injector_, task, sign, seen_);
    const auto icon = panel_->display(
        sign, make<model::timers::TimerText>(
                  injector_.get<model::time::ITime>(), quest.holyday()->timer(),
                  model::text::ToCompact(*injector_.get<model::text::ITextStorage>())));
    // The quest is held by reference and has to live as long as the icon.
    icon->notifyClickedSignal().add(this, [this, &quest] {
        injector_.get<model::questsEvents::IEventsWindow>()->display(&quest);
    });
    if (!counts) return icon;
    // The mark waits for all the tasks of the quest, though the number counts only the first.
    const auto done =
        make<TriggerHandler>(quest.allTasksComplted(), [icon](bool all) { icon->setNotify(all); });
    return make<SuspendedCollection>(done, icon);
}

}  // namespace view::questsHolidays
