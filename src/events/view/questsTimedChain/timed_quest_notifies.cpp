#include "events/view/questsTimedChain/timed_quest_notifies.h"

#include "data/ui.h"
#include "home/model/panelNotifies/quest_panel_notify.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayImage/just_image.h"
#include "services/model/timers/timer_views.h"
#include "utils/async/async_results.h"
#include "utils/binding/value_handle.h"

namespace view::questsTimedChain {
namespace {

using model::displayImage::IImage;
using model::quests::QuestCategoryType;
using model::text::ITextItem;
using model::timers::ITimerView;
using model::timers::TimerText;

class DelayedQuestLock final : public model::quests::IQuestLock {
public:
    DelayedQuestLock(Inject in, const Ref<ITimerView>& delay)
        : image_(make<model::displayImage::JustImage>(in.get<model::IGameAssets>(),
                                                      "ui_icon_timer.png")),
          text_(make<TimerText>(in.get<model::time::IServerTime>(), delay, toHHMMorMMSS)),
          description_(
              data::Ui::quest_delay_lock_description_text(*in.get<model::text::ITextStorage>())) {}

    bool locked() const override { return true; }
    Ref<IImage> image() const override { return image_; }
    Ref<ITextItem> text() const override { return text_; }
    Ref<ITextItem> description() const override { return description_; }

private:
    const Ref<IImage> image_;
    const Ref<ITextItem> text_;
    const Ref<ITextItem> description_;
};

}  // namespace

// ---- A quest to come.

DelayedQuest::DelayedQuest(Inject in, const Ref<TimedQuestAsset>& record, Ref<ITimedGroup> group)
    : RecordedQuest(record),
      group_(std::move(group)),
      delay_(group_->getQuestDelayTimer(*record)),
      mayOpen_(group_->mayOpen(*record)),
      lock_(make<DelayedQuestLock>(in, delay_)) {}

Ref<IAsyncResult> DelayedQuest::close(bool) {
    return make<FaultedAsyncResult>("Still not started");
}

// ---- The icons.

/// The icon of a quest that waits for its time.
class TimedQuestNotifyMediator::DelayedIcon final : public ISuspended {
public:
    DelayedIcon(TimedQuestNotifyMediator& icons, Ref<DelayedQuest> quest)
        : icons_(icons), quest_(std::move(quest)) {}

    void init() override {
        const auto waits =
            valuePasses(quest_->delayTimer(), "isRunning", [](bool runs) { return runs; });
        const auto open = notTrue(icons_.closed_->closedQuestsTrigger(quest_->asset()));
        follower_ = make<TriggerHandler>(allTrue(waits, open, quest_->mayOpen()),
                                         [this](bool shown) { show(shown); });
    }
    void release() override { follower_->release(); }

private:
    void show(bool shown) {
        if (icon_) std::exchange(icon_, nullptr)->release();
        if (!shown) return;
        icon_ = icons_.panel_->display(
            quest_->chapter()->notificationLockedIcon(),
            make<TimerText>(icons_.clock_, quest_->delayTimer(), toHHMMorMMSS));
        icon_->notifyClickedSignal().add(this, [this] { icons_.window_->display(quest_); });
    }

    TimedQuestNotifyMediator& icons_;
    const Ref<DelayedQuest> quest_;
    Ref<TriggerHandler> follower_;
    Ref<IPanelNotifyHandle> icon_;
};

TimedQuestNotifyMediator::TimedQuestNotifyMediator(Inject in)
    : injector_(in.injector()),
      panel_(in),
      quests_(in),
      running_(in),
      closed_(in),
      window_(in),
      clock_(in),
      noNews_(make<model::gameNotify::NotifyGroup>(in, "")) {}

void TimedQuestNotifyMediator::init() {
    const auto timeLeft = [this](model::quests::IQuest& quest) -> Ref<ITextItem> {
        const auto& timed = dynamic_cast<model::questsTimedChain::ITimedQuest&>(quest);
        return make<TimerText>(clock_, timed.activeTimeout(), toHHMMorMMSS);
    };
    hold(make<model::panelNotifies::QuestPanelNotifyHandle>(QuestCategoryType::TIMED_EVENT, *panel_,
                                                            running_, window_, noNews_, timeLeft));
    for (const Ref<ITimedGroup>& group : quests_->groups()) {
        for (const Ref<TimedQuestAsset>& each : group->quests()) {
            hold(make<DelayedIcon>(*this, injector_.create<DelayedQuest>(each, group)));
        }
    }
}

// ---- Without the server's time.

TimedQuestOfflineNotifyMediator::TimedQuestOfflineNotifyMediator(Inject in)
    : injector_(in.injector()),
      panel_(in),
      clock_(in),
      quests_(
          in.get<model::quests::IQuestsList>()->questsByCategory(QuestCategoryType::TIMED_EVENT)),
      settings_(in),
      hadQuests_(make<model::settings::TriggerFromIO>(settings_, "hasQuests", false)) {}

void TimedQuestOfflineNotifyMediator::init() {
    hold(make<ValueHandle>(Ref<IListView>(quests_), "length", [this](int count) {
        if (clock_->readyStatus()->triggerValue()) hadQuests_->setTriggerValue(count > 0);
    }));
    hold(make<TriggerHandler>(allTrue(hadQuests_, notTrue(clock_->readyStatus())),
                              [this](bool offline) { show(offline); }));
}

void TimedQuestOfflineNotifyMediator::show(bool visible) {
    if (icon_) std::exchange(icon_, nullptr)->release();
    if (!visible) return;
    icon_ = panel_->display(make<model::displayImage::JustImage>(
                                injector_.get<model::IGameAssets>(), "quest_nova_small_nowifi.png"),
                            nullptr, 15);
    icon_->notifyClickedSignal().add(this, [this] { askForTime(); });
}

void TimedQuestOfflineNotifyMediator::askForTime() {
    injector_.get<model::display::IWaitingWindow>()
        ->wait(clock_->updateFromServer())
        ->handle(this, [this](const Value& error, const Value&) {
            if (error.isNone()) return;
            injector_.get<model::display::IErrorMessage>()->requestNoInternet(true);
        });
}

}  // namespace view::questsTimedChain
