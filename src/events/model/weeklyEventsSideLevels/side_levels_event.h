#pragma once

#include <string>

#include "datafiles/model/text/text_storage.h"
#include "events/model/weeklyEvents/weekly_events.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameLevels/side_sequences.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/windows/banner_window.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"

// Trips: a few levels of their own, once, for a few days. Who wins the last one in time brings a
// present home.

namespace model::weeklyEventsSideLevels {

/// A `LevelsEvent` of levels.xml.
class LevelsEventAsset final : public assets::AssetItem {
public:
    LevelsEventAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// The player's property that knows the level he is on.
    std::string levelCounter() const { return name() + "_level"; }
    Ref<displayImage::IImage> bannerImage() const;
    Ref<displayImage::IImage> notifyIcon() const;

    const Ref<gameLevels::LevelsSequenceAsset> sequence;

private:
    const std::string bannerImage_;
    const std::string notifyIcon_;
};

/// A record that is wrong is reported and left out.
class LevelsEventAssetsList final : public assets::AssetStorage<LevelsEventAsset> {
public:
    LevelsEventAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "LevelsEvent",
                       assets::GoodItemsFabric(assets::ClassFabric<LevelsEventAsset>())) {}
};

/// What the player is told of a trip, in a banner.
class TripBanners final : public virtual Object {
public:
    explicit TripBanners(Inject in) : texts_(in), banners_(in) {}

    /// What it is about.
    Ref<diary::IDialog> details(const LevelsEventAsset& trip) const;
    /// He has brought the present home.
    Ref<IAsyncQueueTaskFactory> win(const LevelsEventAsset& trip) const;
    /// The time was up before that. Only the `last` trip promises no other one.
    Ref<IAsyncQueueTaskFactory> fault(const LevelsEventAsset& trip, bool last) const;

private:
    Ref<text::ITextItem> text(const char* root, const char* key) const {
        return texts_->getText("text", {root, key});
    }

    Ref<text::ITextStorage> texts_;
    Ref<windows::IBannerWindow> banners_;
};

/// A trip that the player can go on.
class SideLevelsEvent final : public weeklyEvents::IWeeklyEventHandle {
public:
    /// `end` forgets it, when it is over in whatever way. `timer` runs by the clock that comes with
    /// it.
    SideLevelsEvent(Inject in, Ref<LevelsEventAsset> asset, Ref<settings::ISettingsIO> settings,
                    Ref<time::ITime> clock, Ref<timers::ITimerView> timer,
                    std::function<void()> end);
    void init() override;

    const Ref<LevelsEventAsset>& asset() const { return asset_; }
    const Ref<gameLevels::ILevelsSequence>& sequence() const { return sequence_; }
    /// True once it is over, in whatever way.
    Ref<ITrigger> over() const { return over_; }

    // ---- In the schedule.
    Ref<ITrigger> active() const override { return active_; }
    void release() override;

    // ---- Where it shows.
    /// Its icon on the home screen, which leads to its own screen. What it is about is told there
    /// the first time.
    Ref<ISuspended> displayNotify(panelNotifies::IPanelNotifyView& panel) override;
    /// The time that is left, and a button that tells again what it is about.
    Ref<ISuspended> displayToScreen(::assets::ITextField& timerField, Button& detailsButton);

    /// The last level is won. Succeeds when the player has seen his present.
    Ref<IAsyncResult> complete();

    /// Reminders of its end, and of the tries that are back.
    void registerLevelNotify(time::ITime& time, localNotify::ILocalNotifyRequest& request);

private:
    Ref<text::ITextItem> timeLeft() const;
    void presentWhenNew();

    Injector& injector_;
    const Ref<LevelsEventAsset> asset_;
    const Ref<settings::ISettingsIO> settings_;
    const Ref<time::ITime> clock_;
    const Ref<timers::ITimerView> timer_;
    const std::function<void()> end_;
    Ref<TripBanners> banners_;
    Ref<gameLevels::ILevelsSequence> sequence_;

    /// He has read what it is about; there is something new behind its icon; he has run out of
    /// tries since he was last told of them.
    const Ref<settings::TriggerFromIO> greeted_, news_, withoutTries_;
    const Ref<Trigger> active_ = make<Trigger>(true);
    const Ref<Trigger> over_ = make<Trigger>();
};

/// "side_levels": one trip after another, each only once, whether it was won or not.
class SideLevelsWeeklyEventsProvider final : public weeklyEvents::IWeeklyEventsProvider {
public:
    static constexpr const char* VARIABLES_GROUP = "level_events";

    explicit SideLevelsWeeklyEventsProvider(Inject in)
        : injector_(in.injector()), trips_(in), state_(in.named(VARIABLES_GROUP)) {}

    Ref<settings::ISettingsIO> getStorage() override { return state_; }
    bool canStart() override { return tripToRun() != nullptr; }
    Ref<weeklyEvents::IWeeklyEventHandle> startEvent(
        int eventIndex, const Ref<weeklyEvents::WeeklyEventAsset>& asset,
        const Ref<time::ITime>& clock, const Ref<timers::ITimerView>& timer) override;
    void displayTimeoutDialog(int eventIndex,
                              const Ref<weeklyEvents::WeeklyEventAsset>& asset) override;

private:
    /// Players' tables have this key: the name of the trip that runs.
    static constexpr const char* runningKey = "lastEventId";

    /// The one that runs, or else the next one; null when there is none.
    Ref<LevelsEventAsset> tripToRun() const;
    Ref<LevelsEventAsset> running() const;

    Injector& injector_;
    Later<LevelsEventAssetsList> trips_;
    Ref<variables::IVariables> state_;
};

class GameLevelsEventsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::weeklyEventsSideLevels
