/*
 * Drives the display of remaining moves and the zooms that accompany it. A change of "stepsLeft"
 * goes through updateStepsLeft(), which chooses between the plain number and the large one and
 * restarts the alarm zoom. A second handler on the same value sets off the sound and the
 * information panel. Both zooms are made in init() before the handlers are bound, because
 * updateStepsLeft() relies on the alarm being there.
 */
#include "board/screen/moves_counter.h"

#include "board/screen/game_view.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/model/sound/sound_system.h"
#include "screens/utils/tween/act.h"
#include "ui/game_gui.h"
#include "utils/binding/value_handle.h"

namespace view::games {
namespace {

constexpr int LAST_STEPS = 5;

}  // namespace

/// Lets something swell, throb a few times and shrink again.
class ZoomAnimation final : public IAnimatable {
public:
    struct Shape {
        double base;
        double peak;
        /// Each way.
        double seconds;
        int throbs;
    };
    // Runs for 0.5 + 2 * (0.05 + 0.05 + 0.2) + 0.5 = 1.6 seconds; each throb dips from 1 to 0.8
    // and back, then rests at 1.
    static constexpr Shape ALARM = {.base = 0.7, .peak = 1, .seconds = 0.5, .throbs = 2};
    static constexpr Shape ADD_STEPS = {.base = 1, .peak = 1.2, .seconds = 0.3, .throbs = 1};

    ZoomAnimation(Ref<DisplayObject> target, const Shape& shape) : target_(std::move(target)) {
        const auto [base, peak, seconds, throbs] = shape;
        track_->add(seconds, make<EasingAnimation>(base, peak, easing::easeOutBack));
        for (int i = 0; i < throbs; ++i) {
            track_->add(0.05, make<EasingAnimation>(peak, base + 0.1))
                ->add(0.05, make<EasingAnimation>(base + 0.1, peak))
                ->add(0.2, make<ConstValueAnimation>(peak));
        }
        track_->add(seconds, make<EasingAnimation>(peak, base, easing::easeOut));
        // Starting at the end keeps the zoom idle, with the target's scale untouched, until
        // enableOnce() rewinds it.
        time_ = track_->overallDuration();
    }

    /// From its beginning.
    void enableOnce() {
        time_ = 0;
        advanceTime(0);
    }
    void advanceTime(double seconds) override {
        // Tested before the step is added, so the tick that crosses the end still sets a scale,
        // and later ones leave the target alone.
        if (time_ >= track_->overallDuration()) return;
        time_ += seconds;
        target_->setScale(track_->getRatio(time_));
    }

private:
    Ref<DisplayObject> target_;
    Ref<OneTimeAnimation> track_ = make<OneTimeAnimation>();
    double time_;
};

GameStepsMediator::GameStepsMediator(Inject in)
    : injector_(in.injector()), view_(in), steps_(in), clock_(in) {}

void GameStepsMediator::init() {
    injector_.map<GameStepsMediator>().toValue(this);
    const ui::game_gui& clip = view_->clip();
    alarm_ = make<ZoomAnimation>(clip.less5stepsGroup(), ZoomAnimation::ALARM);
    added_ = make<ZoomAnimation>(clip.stepsContainer(), ZoomAnimation::ADD_STEPS);
    hold(make<SuspendedAnimatable>(clock_, alarm_));
    hold(make<SuspendedAnimatable>(clock_, added_));

    hold(make<ValueHandle>(steps_, "stepsLeft", [this](int count) { updateStepsLeft(count); }));
    // The condition holds at exactly five, whereas updateStepsLeft() treats five and everything
    // below alike.
    onValueHandled(
        this, steps_, "stepsLeft", [](int count) { return count == LAST_STEPS; },
        [this] { warn(); });
}

void GameStepsMediator::onDestroy() {
    injector_.unmap<GameStepsMediator>();
}

void GameStepsMediator::updateStepsLeft(int count) {
    const ui::game_gui& clip = view_->clip();
    const bool last = count <= LAST_STEPS;
    clip.steps_count()->setText(std::to_string(count));
    clip.steps_count()->setVisible(!last);
    clip.less5stepsGroup()->setVisible(last);
    if (!last) return;
    // A count of 4 shows the child "ui_moves_4"; a negative one is raised to zero and shows
    // "ui_moves_0".
    clip.less5stepsGroup()->showChild("ui_moves_" + std::to_string(std::max(count, 0)));
    alarm_->enableOnce();
}

void GameStepsMediator::updateStepsAdd(int count) {
    // This also picks the right display, so with five moves or fewer after the addition both zooms
    // run, each on its own object.
    updateStepsLeft(count);
    added_->enableOnce();
}

DisplayObject& GameStepsMediator::lastStepsCounterView() const {
    return *view_->clip().less5stepsGroup();
}

void GameStepsMediator::warn() {
    // The move that leaves five may also have met the last goal, and then there is nothing to warn
    // about.
    if (injector_.get<IGameTasksList>()->isCompleted()) return;
    injector_.get<model::sound::ISoundSystem>()->play("less_than_5_steps_left",
                                                      "less_than_5_steps_left");
    injector_.get<model::displayInformation::IInformationPanel>()->display(
        make<model::displayImage::JustImage>(injector_.get<model::IGameAssets>(),
                                             "ui_information_panel_only5moves.png"),
        data::Ui::game_5_steps_left_title_text(*injector_.get<model::text::ITextStorage>()));
}

}  // namespace view::games
