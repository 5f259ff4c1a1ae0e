#include "events/model/weeklyEventsSideLevels/side_levels_event.h"

#include <algorithm>
#include <limits>

#include "events/model/weeklyEventsSideLevels/steps_resource.h"
#include "events/view/weeklyEventsSideLevels/game_levels_screen.h"
#include "home/view/home/home_view.h"
#include "level/model/gameLevels/game_levels_rewards_task.h"
#include "rewards/model/drop/drop.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayScreen/screen_tasks.h"
#include "services/config/application_mode.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/profile/profile_services.h"
#include "services/model/timers/timer_views.h"
#include "social/model/social/shared.h"
#include "story/model/quests/home_queue.h"
#include "utils/flags/conditional_object_value.h"
#include "utils/workflow/finally.h"

namespace model::weeklyEventsSideLevels {
namespace {

using gameLevels::ILevelsSequence;
using weeklyEvents::IWeeklyEventHandle;

// What is told of trips comes after all else: how the last one ended, then that there is another.
constexpr int lastOfAll = std::numeric_limits<int>::max();
constexpr int lastButOne = lastOfAll - 1;

Ref<displayImage::IImage> pictureOf(const LevelsEventAsset& trip, const std::string& file) {
    return make<displayImage::JustImage>(trip.env().injector().get<IGameAssets>(), file);
}

/// What is remembered of a trip.
Ref<settings::ISettingsIO> settingsOf(const LevelsEventAsset& trip,
                                      const Ref<variables::IVariables>& state) {
    return make<settings::SettingsWithPrefix>(state, trip.name() + '.');
}

/// Whether the player has set out on a trip, among what is remembered of it.
constexpr const char* ENTERED = "entered";

/// The road of a trip, as far as the player has got on it.
Ref<ILevelsSequence> roadOf(const LevelsEventAsset& trip,
                            const Ref<settings::ISettingsIO>& settings,
                            const Ref<gameLevels::IGameLevelsScreen>& screen) {
    Injector& injector = trip.env().injector();
    const auto level = injector.get<profile::IProfile>()->getCustomProperty(trip.levelCounter(), 1);
    const Ref<settings::ISettingsIO> own = make<settings::SettingsWithPrefix>(settings, "seq.");
    return injector.create<gameLevels::LevelsSequence>(level, trip.sequence, screen, own);
}

/// Introduces a trip: the first time with its banner, and always with its tries, which fly to its
/// icon and leave a badge there.
class PresentEventCommand final : public IAsyncQueueTask {
public:
    PresentEventCommand(Ref<drop::IDrop> drop, std::string target, Ref<diary::IDialog> details,
                        Ref<displayImage::IImage> tries, Ref<settings::TriggerFromIO> greeted,
                        Ref<settings::TriggerFromIO> news)
        : drop_(std::move(drop)),
          target_(std::move(target)),
          details_(std::move(details)),
          tries_(std::move(tries)),
          greeted_(std::move(greeted)),
          news_(std::move(news)) {}

    int priority() const override { return lastOfAll; }
    void start(const Ref<ISuspended>& done) override {
        if (greeted_->triggerValue()) return dropTries(done);
        const Ref<diary::IDialogBuilder> banner = details_->build(true);
        banner->onScreen("*");
        banner->show()->addCompleteListener(nullptr,
                                            [self = Ref(this), done] { self->dropTries(done); });
    }

private:
    void dropTries(const Ref<ISuspended>& done) {
        greeted_->setTriggerValue(true);
        const auto picture =
            make<drop::DropSourceInfo>(tries_, target_, /*importan=*/true, target_);
        drop_->displayDropWindow(nullptr, {picture})
            ->dropEffectComplete()
            ->handle(nullptr, [news = news_, done](const Value&, const Value&) {
                done->release();
                news->setTriggerValue(true);
            });
    }

    const Ref<drop::IDrop> drop_;
    const std::string target_;
    const Ref<diary::IDialog> details_;
    const Ref<displayImage::IImage> tries_;
    const Ref<settings::TriggerFromIO> greeted_;
    const Ref<settings::TriggerFromIO> news_;
};

/// Tells the player how his trip has ended, the next time that he is at home, whenever that is.
/// What he has won on it until then is his. Whoever never set out isn't told.
class TripEnd final : public IAsyncQueueTask, public IAsyncQueueTaskFactory {
public:
    explicit TripEnd(Inject in)
        : injector_(in.injector()),
          trips_(in),
          state_(in.named(SideLevelsWeeklyEventsProvider::VARIABLES_GROUP)),
          storage_(in),
          banners_(in) {}

    void init() override {
        if (state_->hasKey(endedKey)) waitForHome();
    }
    void timeIsUp(const std::string& trip) {
        state_->writeString(endedKey, trip);
        waitForHome();
    }

    Ref<IAsyncQueueTask> produce() override { return this; }
    int priority() const override { return lastButOne; }
    void start(const Ref<ISuspended>& done) override {
        const std::string name = state_->readStringDef(endedKey, "");
        if (!trips_->hasAsset(name)) return done->release();

        const Ref<LevelsEventAsset> trip = trips_->getAsset(name);
        const auto settings = settingsOf(*trip, state_);
        // `StepsResource` would charge for a level in which the game was closed. With the last try
        // gone, a wait would begin that holds for the next trip, too.
        settings->deleteKey("seq.res.suspended");
        const Ref<ILevelsSequence> road = roadOf(*trip, settings, nullptr);
        const bool won = !road->currentLevel()->levelInfo().enabled();
        const auto rewards = injector_.get<gameLevels::IGameLevelsRewardsTaskFactory>()->of(*road);
        const auto banner =
            won ? banners_->win(*trip) : banners_->fault(*trip, trip == trips_->list().back());
        const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
        state_->deleteKey(endedKey);
        AsyncQueue::Tasks tasks{rewards};
        if (won || settings->readBoolDef(ENTERED, false)) tasks.push_back(banner->produce());
        make<AsyncQueue>(0, false, tasks)->start(done);
    }

private:
    /// Players' tables have this key: the name of a trip of whose end they haven't heard.
    static constexpr const char* endedKey = "endedEventId";

    void waitForHome() {
        hold(make<displayScreen::OneScreenTask<view::HomeView>>(
            injector_.get<view::IActiveScreenTriggerFabric>(),
            Ref<IAsyncQueue>(injector_.get<quests::HomeQueue>()),
            Ref<IAsyncQueueTaskFactory>(this)));
    }

    Injector& injector_;
    Ref<LevelsEventAssetsList> trips_;
    Ref<variables::IVariables> state_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<TripBanners> banners_;
};

class RegisterTripEnd final : public Command {
public:
    explicit RegisterTripEnd(Inject in) : request_(in) {}
    void execute() override { request_->mapSingleton<TripEnd>(true); }

private:
    Ref<profile::IProfileServicesRequest> request_;
};

class LoadLevelsEventsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<LevelsEventAssetsList>(
            assets().xmlDataFile("games/Match3Game/levels.xml"));
    }
};

}  // namespace

// ---- The record, and what is said of it.

LevelsEventAsset::LevelsEventAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      sequence(assetFromStorage<gameLevels::LevelsSequenceAssetsList>("sequence")),
      bannerImage_(getFirst("bannerImage")),
      notifyIcon_(getFirst("notifyIcon")) {}

Ref<displayImage::IImage> LevelsEventAsset::bannerImage() const {
    return pictureOf(*this, bannerImage_);
}

Ref<displayImage::IImage> LevelsEventAsset::notifyIcon() const {
    return pictureOf(*this, notifyIcon_);
}

Ref<diary::IDialog> TripBanners::details(const LevelsEventAsset& trip) const {
    return banners_->toDialog(text("spinoff_banner", "title"),
                              text("spinoff_banner_details", "description"), trip.bannerImage());
}

Ref<IAsyncQueueTaskFactory> TripBanners::win(const LevelsEventAsset& trip) const {
    return banners_->toAsyncQueueTaskFactory(lastOfAll, text("spinoff_banner", "title"),
                                             text("spinoff_banner_win", "description"),
                                             trip.bannerImage());
}

Ref<IAsyncQueueTaskFactory> TripBanners::fault(const LevelsEventAsset& trip, bool last) const {
    return banners_->toAsyncQueueTaskFactory(
        lastOfAll, text("spinoff_banner", "title"),
        text("spinoff_banner_fault", last ? "last" : "description"), trip.bannerImage());
}

// ---- A trip.

SideLevelsEvent::SideLevelsEvent(Inject in, Ref<LevelsEventAsset> asset,
                                 Ref<settings::ISettingsIO> settings, Ref<time::ITime> clock,
                                 Ref<timers::ITimerView> timer, std::function<void()> end)
    : injector_(in.injector()),
      asset_(std::move(asset)),
      settings_(std::move(settings)),
      clock_(std::move(clock)),
      timer_(std::move(timer)),
      end_(std::move(end)),
      banners_(in),
      greeted_(make<settings::TriggerFromIO>(settings_, "greeting", false)),
      news_(make<settings::TriggerFromIO>(settings_, "hasNotify", false)),
      withoutTries_(make<settings::TriggerFromIO>(settings_, "noRes", false)) {}

void SideLevelsEvent::init() {
    sequence_ = roadOf(*asset_, settings_,
                       injector_.create<view::weeklyEventsSideLevels::GameLevelsScreen>(this));
    ObservableValue<int>& tries = sequence_->resource()->amount();
    tries.connect(this, [this, &tries] { withoutTries_->setTriggerValue(tries.value() == 0); });
}

void SideLevelsEvent::release() {
    end_();
    over_->setTriggerValue(true);
    destroy();
}

Ref<text::ITextItem> SideLevelsEvent::timeLeft() const {
    return make<timers::TimerText>(clock_, timer_, toHHMMorMMSS);
}

Ref<ISuspended> SideLevelsEvent::displayNotify(panelNotifies::IPanelNotifyView& panel) {
    const auto icon = panel.display(asset_->notifyIcon(), timeLeft());
    icon->addFlyAwayTarget(asset_->name());
    icon->notifyClickedSignal().add(this, [this] {
        news_->setTriggerValue(false);
        settings_->writeBool(ENTERED, true);
        sequence_->navigateToRootScreen();
    });
    const auto badge =
        make<TriggerHandler>(news_, [icon](bool news) { icon->setExclamationNotify(news); });
    presentWhenNew();
    return make<SuspendedCollection>(badge->keepValueOnRelease(), icon);
}

void SideLevelsEvent::presentWhenNew() {
    const bool refilled =
        withoutTries_->triggerValue() && sequence_->resource()->amount().value() > 0;
    if (greeted_->triggerValue() && !refilled) return;
    withoutTries_->setTriggerValue(false);
    injector_.get<display::IAsyncScreenTasksQueue>()->register_(make<PresentEventCommand>(
        injector_.get<drop::IDrop>(), asset_->name(), banners_->details(*asset_),
        pictureOf(*asset_, "other_reset_seq_1_steps.png"), greeted_, news_));
}

Ref<ISuspended> SideLevelsEvent::displayToScreen(::assets::ITextField& timerField,
                                                 Button& detailsButton) {
    timerField.setLocalizableText(timeLeft());
    const auto details = make<SuspendedSlot>(detailsButton.clicked.add(
        this, [this] { banners_->details(*asset_)->build(true)->show(); }));
    const auto time =
        make<SuspendedWithCallback>([&timerField] { timerField.setLocalizableText(nullptr); });
    return make<SuspendedCollection>(details, time);
}

Ref<IAsyncResult> SideLevelsEvent::complete() {
    end_();
    const auto seen = make<PromiseResult>();
    banners_->win(*asset_)->produce()->start(
        make<SuspendedWithCallback>([seen] { seen->complete(true); }));
    active_->setTriggerValue(false);
    return seen;
}

void SideLevelsEvent::registerLevelNotify(time::ITime& time,
                                          localNotify::ILocalNotifyRequest& request) {
    const double wait = timer_->timeLeft(time.ms()) - IntervalUnits::HOUR->toMS(5);
    request.register_(Priority::MEDIUM,
                      social::sharedText(*injector_.get<text::ITextStorage>(), "spinoffExpires_1"),
                      IntervalUnits::MS, wait);
    sequence_->registerNotify(time, request);
}

// ---- One after another.

Ref<LevelsEventAsset> SideLevelsWeeklyEventsProvider::running() const {
    const std::string name = state_->readStringDef(runningKey, "");
    return trips_->hasAsset(name) ? trips_->getAsset(name) : nullptr;
}

Ref<LevelsEventAsset> SideLevelsWeeklyEventsProvider::tripToRun() const {
    if (const auto trip = running()) return trip;
    const auto next = std::ranges::find_if(trips_->list(), [this](const auto& trip) {
        return !state_->readBoolDef(trip->name() + "_started", false);
    });
    return next == trips_->list().end() ? nullptr : *next;
}

Ref<IWeeklyEventHandle> SideLevelsWeeklyEventsProvider::startEvent(
    int, const Ref<weeklyEvents::WeeklyEventAsset>&, const Ref<time::ITime>& clock,
    const Ref<timers::ITimerView>& timer) {
    const Ref<LevelsEventAsset> trip = tripToRun();
    state_->writeString(runningKey, trip->name());
    state_->writeBool(trip->name() + "_started", true);
    return injector_.create<SideLevelsEvent>(trip, settingsOf(*trip, state_), clock, timer,
                                             [state = state_] { state->deleteKey(runningKey); });
}

void SideLevelsWeeklyEventsProvider::displayTimeoutDialog(
    int, const Ref<weeklyEvents::WeeklyEventAsset>&) {
    if (const Ref<LevelsEventAsset> trip = running())
        injector_.get<TripEnd>()->timeIsUp(trip->name());
    state_->deleteKey(runningKey);
}

void GameLevelsEventsConfig::configure() {
    variables::VariablesProvider::mapToInjector(injector(),
                                                SideLevelsWeeklyEventsProvider::VARIABLES_GROUP);
    map<weeklyEvents::IWeeklyEventsProvider>("side_levels")
        .toSingleton<SideLevelsWeeklyEventsProvider>();
    map<gameLevels::ILevelEnterResourceFactory>("steps").toSingleton<StepsResourceFactory>();
    map<inventory::IInventoryItemFactory>("reset_steps_item").toType<ResetStepsItemFactory>();
    map<TripBanners>().toSingleton();
    command<profile::NtfRequestProfileServices, RegisterTripEnd>();
    // The editor reads no roads that a trip could lead over.
    if (injector().get<config::ApplicationMode>() != config::ApplicationMode::MATH3_EDITOR)
        command<NtfRequestStaticData, LoadLevelsEventsStaticData>();
}

}  // namespace model::weeklyEventsSideLevels
