#include "events/model/weeklyEventsCrown/crown_event_config.h"

#include <limits>

#include "board/notify/game/game_signals.h"
#include "events/model/weeklyEventsCrown/crown_event.h"
#include "home/view/home/home_view.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/model/tutorial/tutorial.h"
#include "utils/binding/value_handle.h"
#include "utils/context/suspended_map.h"

namespace model::weeklyEventsCrown {
namespace {

using inventory::IInventoryItemFactory;
using weeklyEvents::IWeeklyEventsProvider;

// The event begins when the player sees the home screen, so what belongs to that screen looks for
// it only in its turn.

/// Puts the crowns on a play button.
class CrownPlayButtonMediator final : public Mediator {
public:
    explicit CrownPlayButtonMediator(Inject in) : injector_(in.injector()), view_(in) {}

    void init() override {
        handleType(this, injector_, classOf<ICrownEvent>(), [this] {
            const Ref<displayImage::IImage> crowns =
                injector_.get<ICrownEvent>()->getPlayButtonDecor(*view_->levelsSequence());
            hold(crowns->display(view_->decorPlace()))->withBounds(RectangleFitStragegy::NONE);
        });
    }

private:
    Injector& injector_;
    Ref<view::IPlayButtonDecorView> view_;
};

/// After all else that greets the player at home: his crowns, if they are more or fewer than the
/// last time.
class DisplayCrownChangedBanner final : public Command, public IAsyncQueueTask {
public:
    explicit DisplayCrownChangedBanner(Inject in) : injector_(in.injector()), request_(in) {}

    void execute() override {
        std::exchange(request_, nullptr)->register_<view::HomeView>(Ref<IAsyncQueueTask>(this));
    }
    int priority() const override { return std::numeric_limits<int32_t>::max(); }
    void start(const Ref<ISuspended>& done) override {
        if (!injector_.has<ICrownEvent>()) return done->release();
        injector_.get<ICrownEvent>()->displayCrownChangedBanner(done);
    }

private:
    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
};

/// Before the first move of a level: what the crowns bring. A lesson needs its board as it is, and
/// has them wait for its end.
class GenerateCrownBonuses final : public Command, public IAsyncQueueTask {
public:
    explicit GenerateCrownBonuses(Inject in)
        : injector_(in.injector()), request_(in), tutorial_(in) {}

    void execute() override {
        std::exchange(request_, nullptr)->register_(Ref<IAsyncQueueTask>(this));
    }
    int priority() const override { return 10; }
    void start(const Ref<ISuspended>& done) override {
        if (!tutorial_->active()) return give(done);
        done->release();
        onValueHandled(
            injector_.get<GameStepsMediator>().get(), tutorial_, "active",
            [](bool active) { return !active; },
            [self = Ref(this)] { self->give(NoSuspended::INSTANCE); });
    }

private:
    void give(const Ref<ISuspended>& done) {
        if (!injector_.has<ICrownEvent>()) return done->release();
        injector_.get<ICrownEvent>()
            ->applyBonuses(*injector_.get<notify::IGameScreenRequest>()->levelsSequence,
                           *injector_.get<IGameStepsCounter>(),
                           *injector_.get<IGamePowerupsManager>(),
                           *injector_.get<GameStepsMediator>())
            ->handle(done.get(), [done](const Value&, const Value&) { done->release(); });
    }

    Injector& injector_;
    Ref<notify::IGameStartAnimationsRequest> request_;
    Ref<tutorial::ITutorial> tutorial_;
};

}  // namespace

void CrownEventConfig::configure() {
    variables::VariablesProvider::mapToInjector(injector(), "crown_event");
    map<IWeeklyEventsProvider>("crowns").toSingleton<CrownWeeklyEventProvider>();
    map<ICrownBonusSet>().toSingleton();
    map<IInventoryItemFactory>(CrownBonusItemAsset::PROVIDER).toSingleton<CrownBonusItemFactory>();
    map<IInventoryItemFactory>(CrownBonusMovesAsset::PROVIDER)
        .toSingleton<CrownBonusMovesFactory>();

    mediator<view::IPlayButtonDecorView, CrownPlayButtonMediator>();
    command<displayScreen::NtfRequestScreenEnterTasks, DisplayCrownChangedBanner>();
    command<notify::NtfGameStartAnimationsRequest, GenerateCrownBonuses>();
}

}  // namespace model::weeklyEventsCrown
