/*
 * Shows what is left of each goal, and swaps the goals for a coin counter at the end.
 * GameTasksMediator adds a view for each goal, collects the mediators that answer its request, and
 * finds them by id for those who fly things there. A TaskMediator settles once, in init(), whether
 * landings or the model count it down. Either way the change ends in show(), which keeps the
 * number, the text and the check mark in step.
 */
#include "board/screen/goals_panel.h"

#include <algorithm>

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/field/game_gui_resource_manager.h"
#include "board/model/profile/game_complete_coins_reward.h"
#include "board/screen/game_view.h"
#include "match3/tasks/game_task_specification.h"
#include "match3/tasks/game_tasks_list.h"
#include "ui/game_gui.h"
#include "ui/game_task.h"

namespace view::games {
namespace {

struct Step {
    DisplayObject* target;
    Tween::Property property;
    double end;
    double seconds;
};

// Only builds the chain; the caller starts it, and must keep the targets alive while it runs, as
// the steps hold plain pointers.
Ref<IAnimation> oneAfterAnother(IAnimationFactory& factory, std::initializer_list<Step> steps) {
    const auto all = factory.getSerialAnimation();
    for (const Step& each : steps) {
        const auto tween = factory.getTweenAnimation(each.target, each.seconds);
        tween->animate(each.property, each.end);
        all->addAnimation(tween);
    }
    return all;
}

/// Whether animations count the goal down. They do for the usual goals, and for thorns in any goal,
/// but not where there is nothing to count.
bool isCountedByAnimations(const GameTask& task) {
    const GameTaskAsset& goal = task.asset();
    const bool known = goal.id == nameOf(GameComponentType::THORN) ||
                       std::ranges::count(specificationOf(goal.type).ids, goal.id) > 0;
    return known && task.progressMaximum() > 0;
}

}  // namespace

// ---- One goal.

TaskView::TaskView(Ref<ui::game_task> clip, Ref<GameTask> task)
    : clip_(std::move(clip)), task_(std::move(task)) {}

void TaskView::init() {
    setName("#task_" + task_->asset().id);
    addChild(clip_->clip());
}

TaskMediator::TaskMediator(Inject in)
    : view_(in), factory_(in), request_(in), response_(in), completed_(in) {}

void TaskMediator::init() {
    request_->addOnce(this, [this] { response_->call(*this); });
    icon_ = factory_->resourceManager().getTaskImage(taskAsset().id);
    view_->clip().task_icon_container()->addChild(icon_);
    GameTask& task = view_->task();
    show(task.progressMaximum(), false);
    followsModel_ = !isCountedByAnimations(task);
    if (!followsModel_) return;
    task.propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property == "progressValue" || property == "isCompleted") followModel();
        });
}

void TaskMediator::onDestroy() {
    // The local Ref keeps the animation alive while it stops, even if its callback clears pulse_
    // meanwhile. It has to stop before the icon that it scales is released.
    if (const Ref<IAnimation> pulse = std::exchange(pulse_, nullptr)) pulse->stop();
    if (mark_) factory_->releaseAnimation(*mark_);
    if (icon_) icon_->release();
}

DisplayObject& TaskMediator::taskIcon() const {
    return *icon_;
}

void TaskMediator::followModel() {
    const GameTask& task = view_->task();
    // The values are read now, not when the queue gets here, so each entry shows the goal as it
    // was at its own change.
    const auto step = [self = Weak(this), left = task.progressValue(), done = task.isCompleted()] {
        if (self) self->show(left, done);
    };
    // An entry in an idle queue would tell the board that the move is over.
    if (!factory_->animationQueue().playing()) return step();
    factory_->animationQueue().add(step);
}

// The mark is also the memory that the goal is done: while it is there, another call with done set
// announces nothing. If the goal opens again, the mark goes, and the next completion is announced
// anew.
void TaskMediator::show(double left, bool done) {
    currentValue_ = done ? 0 : left;
    view_->clip().task_text()->setVisible(!done);
    if (!done) {
        if (mark_) factory_->releaseAnimation(*std::exchange(mark_, nullptr));
        view_->clip().task_text()->setText(Value(left).toText());
    } else if (!mark_) {
        mark_ = factory_->getAnimation("ui_check_");
        view_->clip().complete_icon_container()->addChild(mark_);
        mark_->start();
        completed_->call(*this);
    }
}

void TaskMediator::updateCountValue(int count) {
    if (followsModel_ || mark_) return;
    // With 5 left, a landing of 3 shows 2. Another 3 completes the goal, and show() stores 0
    // instead of -1.
    show(currentValue_ - count, currentValue_ <= count);
}

void TaskMediator::catchUp() {
    show(view_->task().progressValue(), view_->task().isCompleted());
}

void TaskMediator::signalizeByIcon(std::function<void()> onComplete) {
    // Things that land during a pulse don't start another or wait for this one; they are complete
    // at once.
    if (pulse_) return onComplete();
    pulse_ = oneAfterAnother(
        *factory_, {{icon_.get(), Tween::Scale, 1.3, 0.2}, {icon_.get(), Tween::Scale, 1, 0.1}});
    pulse_->start([this, onComplete = std::move(onComplete)](ICommand&) {
        // Cleared before the callback, so that a new pulse can start from there.
        pulse_ = nullptr;
        onComplete();
    });
}

// ---- All of them.

GameTasksMediator::GameTasksMediator(Inject in)
    : injector_(in.injector()), view_(in), tasks_(in), factory_(in), reward_(in) {}

void GameTasksMediator::init() {
    injector_.map<ITaskViewList>().toValue(this);
    for (const Ref<GameTask>& each : tasks_->tasks()) {
        view_->addTaskView(make<NotAutoUpdateTaskView>(ui::game_task::create(injector_), each));
    }
    // The order matters: the views must be there and this listener added before the request goes
    // out, because each goal answers only once.
    injector_.get<NtfResponseTaskView>()->add(
        this, [this](ITaskView& entry) { entries_.emplace_back(&entry); });
    injector_.get<NtfRequestTaskView>()->call();
}

// Null if no goal has the id, which HasTaskWithID relies on. If several share it, the first to
// answer is found.
ITaskView* GameTasksMediator::getTaskView(std::string_view id) const {
    for (const Ref<ITaskView>& each : entries_) {
        if (each->taskAsset().id == id) return each.get();
    }
    return nullptr;
}

void GameTasksMediator::catchUp() {
    for (const Ref<ITaskView>& each : entries_) each->catchUp();
}

Container& GameTasksMediator::flyAnimationContainer() const {
    return *view_->clip().game_screen_top();
}

void GameTasksMediator::hideTasksView() {
    // Starts from 0, so that a second call doesn't add the bonus twice.
    endGameCoins_ = 0;
    updateEndGameCoinsCounter(reward_->bonusForOpenedLocations());
    const ui::game_gui& clip = view_->clip();
    const Ref<IAnimation> fade =
        hold(oneAfterAnother(*factory_, {{clip.tasks_list(), Tween::Alpha, 0, 0.75},
                                         {clip.coinsContainer(), Tween::Alpha, 1, 0.95}}));
    // The queue goes on meanwhile.
    factory_->animationQueue().add([fade] { fade->start(); });
}

// Adds to the sum. With a bonus of 10 and coins worth 5, the counter shows 10, then 15, then 20.
void GameTasksMediator::updateEndGameCoinsCounter(int amount) {
    endGameCoins_ += amount;
    view_->clip().endGameCoinsCounter()->setText(std::to_string(endGameCoins_));
}

DisplayObject& GameTasksMediator::endGameCoinsIconContaner() const {
    return *view_->clip().end_game_coins_icon();
}

}  // namespace view::games
