#pragma once

#include "platform/controls/progress_view.h"
#include "player/model/profile/coins.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "services/model/settings/settings_io.h"
#include "story/model/questsChapters/chapter.h"
#include "ui/events_window_reward_nuts.h"

// What the window of a quest shows when it is handed in.

namespace view::questsEvents {

/// The nuts that wait for the player, tied with a ribbon. They make an entrance the first time.
class CommonRewards final : public ISuspended {
public:
    CommonRewards(Inject in, Container* place, Ref<model::settings::ISettingsIO> seen)
        : injector_(in.injector()), place_(place), seen_(std::move(seen)), clock_(in) {}

    void setVisible(bool visible);
    /// Unties them, ready to fly.
    void give(module::display::flyaway::IFlyAway& flyAway, model::profile::ICoins& coins,
              int amount);
    void release() override { setVisible(false); }

private:
    Injector& injector_;
    const Ref<Container> place_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<Clock> clock_;
    Ref<ui::events_window_reward_nuts> heap_;
};

/// The nuts fly to their counter, which doesn't show them from now until they land.
class ShowCommonCoinsReward final : public IAsyncQueueTask {
public:
    ShowCommonCoinsReward(Ref<model::profile::ICoins> coins, int amount,
                          Ref<module::display::flyaway::IFlyAway> flyAway, Ref<CommonRewards> heap)
        : coins_(std::move(coins)),
          amount_(amount),
          flyAway_(std::move(flyAway)),
          heap_(std::move(heap)) {}
    void init() override { keptBack_ = hold(coins_->suspendSum(amount_)); }

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return 0; }

private:
    const Ref<model::profile::ICoins> coins_;
    const int amount_;
    const Ref<module::display::flyaway::IFlyAway> flyAway_;
    const Ref<CommonRewards> heap_;
    ISuspended* keptBack_ = nullptr;
};

/// A bar runs from one share to another.
class ShowProgressChange final : public IAsyncQueueTask {
public:
    ShowProgressChange(Ref<Clock> clock, Ref<ProgressView> bar, double from, double to,
                       Ref<model::sound::ISoundSystem> sound)
        : clock_(std::move(clock)),
          bar_(std::move(bar)),
          from_(from),
          to_(to),
          sound_(std::move(sound)) {}

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return -1; }

private:
    const Ref<Clock> clock_;
    const Ref<ProgressView> bar_;
    const double from_;
    const double to_;
    const Ref<model::sound::ISoundSystem> sound_;
};

/// The reward at the end of the bar swells, if the chapter is complete.
class BlinkWithChapterReward final : public IAsyncQueueTask {
public:
    BlinkWithChapterReward(Ref<Clock> clock, Ref<model::questsChapters::IChapter> chapter,
                           Ref<DisplayObject> icon)
        : clock_(std::move(clock)), chapter_(std::move(chapter)), icon_(std::move(icon)) {}

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return 0; }

private:
    const Ref<Clock> clock_;
    const Ref<model::questsChapters::IChapter> chapter_;
    const Ref<DisplayObject> icon_;
};

}  // namespace view::questsEvents
