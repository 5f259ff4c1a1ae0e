/*
 * Shows a pointing hand over the events button or the play button at home. The mediator builds two
 * rules out of smaller triggers and gives each to a tip of its own. A tip enables its hand and
 * joins the clock while its rule holds, and on each tick moves the path of the hand to where the
 * button is now. The two rules exclude each other, so the hands do not compete.
 */
#include "tutorial/model/tutorialStory/home_hints.h"

#include <algorithm>
#include <string_view>

#include "data/events.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/display/clounds.h"
#include "services/config/config_environment.h"
#include "story/model/questsNotify/quests_notify.h"
#include "utils/binding/value_handle.h"

namespace model::tutorial {
namespace {

using data::Events;
// Quests outside this list do not light the hint through `anyQuestDone`, even when all their tasks
// are done.
constexpr std::string_view FIRST_QUESTS[] = {Events::event_1, Events::event_2, Events::event_3,
                                             Events::event_7, Events::event_8};

constexpr double PASS_SECONDS = 3;
constexpr double PAUSE_SECONDS = 5;
/// Fingers come from the lower right, so the hand points above and left of the middle.
constexpr double PLACE = 0.4;

/// Comes in from the side, presses twice, and leaves downwards.
Ref<ICurve> pathOfPresses() {
    const auto join = [](double share, const Ref<const ICurve>& first,
                         const Ref<const ICurve>& second) -> Ref<const ICurve> {
        return make<JoinedCurve>(share, first, second);
    };
    const Ref<const ICurve> pause = make<Linear>();
    // A press starts and ends at {0, 0}, so two of them can follow each other, and the way in and
    // the way out can be joined to them, without a jump.
    const Ref<const ICurve> press = join(0.2, pause,
                                         join(0.45, make<Linear>(Point{0, 0}, Point{-20, -20}),
                                              make<Linear>(Point{-20, -20}, Point{0, 0})));
    const Ref<const ICurve> leave =
        join(0.4, pause, make<Byzier>(Point{0, 0}, Point{100, -50}, Point{-100, 500}));
    // If the share is the part of the time that the first curve gets, the way in takes 0.3 of the
    // whole, the two presses 0.7 * 0.4 = 0.28, and the rest with the way out 0.42.
    return make<JoinedCurve>(0.3, make<Byzier>(Point{500, 200}, Point{-200, -600}, Point{0, 0}),
                             join(0.4, join(0.5, press, press), leave));
}

}  // namespace

UiTip::UiTip(Ref<DisplayObject> button, tutorialHand::ITutorialHand& hands, Ref<Clock> clock,
             Ref<ITrigger> rule)
    : button_(std::move(button)),
      clock_(std::move(clock)),
      rule_(std::move(rule)),
      path_(make<CurveWithOffset>(pathOfPresses())),
      hand_(hands.display()) {}

void UiTip::init() {
    hand_->curve(path_)->delay(PASS_SECONDS)->timeout(PAUSE_SECONDS);
    // The clock is tied to the rule as well, so that a hidden hand costs no measuring of the
    // button on each tick.
    follower_ = make<TriggerHandler>(rule_, [this](bool holds) {
        hand_->setEnabled(holds);
        holds ? clock_->add(this) : clock_->remove(this);
    });
}

void UiTip::advanceTime(double) {
    // Measured anew on each tick, because the button may move or change its size. With a button at
    // x = 100 that is 200 wide, the path is shifted to 100 + 0.4 * 200 = 180.
    const Rectangle place = hand_->getBoundsOf(*button_);
    path_->offset(place.x + PLACE * place.width, place.y + PLACE * place.height);
}

void UiTip::onDestroy() {
    // The follower exists from `init` on, the hand from the constructor on, hence the check for
    // the one and not for the other.
    if (follower_) follower_->release();
    hand_->release();
}

void TutorialTipMediator::init() {
    if (!injector_.get<config::ConfigEnvironment>()->lessons()) return;
    const auto level = injector_.get<profile::IProfilePropertyScale>("level");
    // Read once, when the mediator starts: a player who reaches level 3 later gets no hints from
    // this instance. Both ends, 3 and 10, still belong to the range.
    if (level->value() < 3 || level->value() > 10) return;

    const auto noLesson =
        valuePasses(injector_.get<ITutorial>(), "active", [](bool active) { return !active; });
    // The common part of both rules: no lesson is active, no window is open and the clouds are
    // gone.
    const Ref<ITrigger> idle = make<AndTrigger>(
        noLesson, notTrue(injector_.get<view::IApplicationView>()->windowsQueue().hasWindows()),
        injector_.get<display::IClounds>()->clearStatus());
    const auto news = injector_.get<questsNotify::IQuestsNotify>()->events();
    const Ref<ITrigger> quest = make<OrTrigger>(
        valuePasses(news, "notifyCount", [](int count) { return count > 0; }), anyQuestDone());
    // The negated `quest` keeps the two hands apart. Without quest news a player of level 4 is
    // shown the play button, one of level 7 nothing.
    const Ref<ITrigger> play = make<AndTrigger>(
        make<NotTrigger>(quest), valuePasses(level, "value", [](double at) { return at <= 5; }));

    const auto clock = injector_.get<Clock>();
    const auto hands = injector_.get<tutorialHand::ITutorialHand>();
    hold(make<UiTip>(view_->eventButton(), *hands, clock, make<AndTrigger>(idle, quest)));
    hold(make<UiTip>(view_->gui().game_button(), *hands, clock, make<AndTrigger>(idle, play)));
}

/// True while a quest of the first hours waits to be handed in.
Ref<ITrigger> TutorialTipMediator::anyQuestDone() {
    const auto done = make<OrTrigger>();
    const auto running =
        injector_.get<quests::IQuestsList>()->questsByCategory(quests::QuestCategoryType::EVENT);
    // Refills the same trigger instead of making a new one, since the rules built on it hold on to
    // that object. The captures are copies of the references, as the function has returned when
    // the collection changes.
    const auto follow = [done, running] {
        done->clear();
        for (const Ref<quests::IQuest>& each : running.items()) {
            if (std::ranges::count(FIRST_QUESTS, each->name()) > 0)
                done->connect(each->allTasksComplted());
        }
    };
    running->collectionChanged().add(this, follow);
    // The listener above reacts to later changes, so the quests that are already running are
    // connected by hand.
    follow();
    return done;
}

}  // namespace model::tutorial
