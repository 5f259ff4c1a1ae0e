/*
 * Shows the reward for a chapter and lets its crystals fly to their counter. ChapterRewardWindow
 * builds the view and puts it in the windows queue behind a backdrop, either at once or through a
 * task that another queue starts later. In the view a touch, a touch outside and the back button
 * all lead to collect(), which closes the window when the flight is over.
 */
#include "story/view/questsChapters/chapter_reward_window.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "rewards/model/rewards/coins_in_basket.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/view/application/application_view.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/windows/background_drop_effect.h"
#include "ui/chapter_reward_window.h"

namespace view::questsChapters {
namespace {

using model::profile::Currency;
using model::questsChapters::IChapter;

// Carries what display() needs until the queue gets to it, and counts as done when the window has
// a result.
class ChapterRewardWindowTask final : public IAsyncQueueTask {
public:
    ChapterRewardWindowTask(Ref<ChapterRewardWindow> window, Ref<IChapter> chapter, int priority,
                            Ref<ISuspended> keptBack)
        : window_(std::move(window)),
          chapter_(std::move(chapter)),
          priority_(priority),
          keptBack_(std::move(keptBack)) {}

    void start(const Ref<ISuspended>& done) override {
        // The hold that displayAsTask() took ends just before the window is made, as the window's
        // own basket then deals with the same coins.
        keptBack_->release();
        // Neither the error nor the value is looked at: the queue has to go on after both.
        window_->display(chapter_)->result()->handle(
            nullptr, [done](const Value&, const Value&) { done->release(); });
    }
    int priority() const override { return priority_; }

private:
    const Ref<ChapterRewardWindow> window_;
    const Ref<IChapter> chapter_;
    const int priority_;
    const Ref<ISuspended> keptBack_;
};

}  // namespace

ChapterRewardWindowView::ChapterRewardWindowView(Inject in, int crystals)
    : clip_(ui::chapter_reward_window::create(in.injector(), "reward_window")),
      crystals_(crystals),
      profile_(in),
      animations_(in),
      flyAway_(in),
      sound_(in),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void ChapterRewardWindowView::init() {
    auto* nova = hold(animations_->getCharacter("character_nova_happy"));
    clip_->characterPlace()->setScale(1.2);
    clip_->characterPlace()->addChild(nova->displayObject());
    nova->playAnimation("idle", true);
    nova->pushAnimationToStack("jump");

    clip_->rewardSpecial()->setText(std::to_string(crystals_));
    // The basket object is dropped at once. What lasts is the flight it prepares in flyAway_,
    // which collect() sets going.
    model::rewards::CoinsInBasket(*clip_->cryistalls(), *profile_->coins(Currency::SPECIAL),
                                  crystals_, *flyAway_, /*wrap=*/false);

    // From here on the result is held back, so those who wait for it also wait for the flight.
    stays_ = result_->suspend(this);
    windowRoot()->on<TouchEvent>(this, [this](TouchEvent& event) {
        if (event.touch(windowRoot(), Touch::Phase::Ended)) collect();
    });
}

DisplayObject* ChapterRewardWindowView::windowRoot() {
    return clip_->clip();
}

bool ChapterRewardWindowView::backButtonClicked() {
    collect();
    return true;
}

void ChapterRewardWindowView::collect() {
    // Taking the handle out makes this run once: a second touch or a back press during the flight
    // finds null and returns.
    const Ref<ISuspended> stays = std::exchange(stays_, nullptr);
    if (!stays) return;
    windowRoot()->setTouchable(false);
    sound_->play("reward_click", "chapter_reward_window");
    // The handler keeps its own reference to the handle, as the member is already empty. It lets
    // the result go before it closes the window.
    flyAway_->apply()->addCompleteHandler(this, [this, stays] {
        stays->release();
        close();
    });
}

Ref<IOfferHandle> ChapterRewardWindow::display(const Ref<IChapter>& chapter) {
    injector_.get<model::displayInformation::IInformationPanel>()->display(
        chapter->informationIcon(),
        data::Ui::chapter_complete_notify_text(*injector_.get<model::text::ITextStorage>()),
        /*big=*/true);

    const auto window = injector_.create<ChapterRewardWindowView>(chapter->rewardSpecial());
    const auto sun =
        injector_.get<model::displayAnimation::IDisplayAnimationsFactory>()->getCharacter("ui_sun");
    IWindowsQueue& windows = injector_.get<IApplicationView>()->windowsQueue();
    // The backdrop is queued ahead of the window but needs its result, so the window is created
    // first and offered last.
    windows.appendWindow(
        make<BackgroundDropEffect>(sun, /*showBackground=*/true, window->windowResult()));
    return offer(windows, window);
}

Ref<IAsyncQueueTask> ChapterRewardWindow::displayAsTask(const Ref<IChapter>& chapter,
                                                        int priority) {
    // The sum is held back now, not when the task starts, as the task may wait in its queue for a
    // while. A reward of 5 keeps 5 crystals back until then.
    const auto crystals = injector_.get<model::profile::IProfile>()->coins(Currency::SPECIAL);
    return make<ChapterRewardWindowTask>(this, chapter, priority,
                                         crystals->suspendSum(chapter->rewardSpecial()));
}

}  // namespace view::questsChapters
