/*
 * Leads the player through the drop window, one reward per tap or back key. goOn() takes the next
 * entry from the window; show() builds its view and waits for the picture, and present() pops it
 * up and announces it as viewed. waiting_ blocks further steps from show() until the listeners to
 * that announcement are done. When no entry is left, flyAll() sends the rewards to their targets,
 * and the window is completed after the flight.
 */
#include "rewards/view/drop/drop_effect_mediator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/display/tween.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/clocks.h"
#include "ui/system_drop_effect.h"
#include "utils/trigger/on_triggered.h"

namespace view::drop {
namespace {

using std::numbers::pi;

/// Rewards are shown larger than on cards.
constexpr double REWARD_SCALE = 1.35;
constexpr double POP_SECONDS = 0.35;
constexpr double GLIDE_SECONDS = 0.2;
/// The last reward leaves so many seconds after the first, at most.
constexpr double FLIGHT_SPREAD = 1;

constexpr int SPARKS = 12;
constexpr double SPARK_SECONDS = 0.8;

Ref<Texture> dropTexture(Injector& injector, const std::string& name) {
    return injector.get<model::display::IScreenAssetsGroup>()->getTexture(name);
}

}  // namespace

DropEffectMediator::DropEffectMediator(Inject in)
    : injector_(in.injector()),
      window_(in),
      application_(in),
      clock_(in.named(APPLICATION_CLOCK)),
      flyAway_(in),
      viewed_(in),
      sounds_(in),
      logger_(in) {}

void DropEffectMediator::init() {
    clock_->add(window_);
    DisplayObject* root = window_->windowRoot();
    root->on<TouchEvent>(this, [this, root](TouchEvent& event) {
        if (event.touch(root, Touch::Phase::Ended)) goOn();
    });
    window_->backPressed.add(this, [this] { goOn(); });
    goOn();
}

void DropEffectMediator::goOn() {
    // The back key comes here too, so making the button untouchable wouldn't be enough.
    if (waiting_) return;
    if (const std::optional<DropEffectItem> next = window_->popItem()) {
        show(*next);
    } else {
        flyAll();
    }
}

void DropEffectMediator::show(const DropEffectItem& entry) {
    if (current_) {
        sounds_->play("reward_click");
        pushAside(*current_);
    }
    // Set before the picture is waited for, so a quick second tap can't skip a reward that isn't
    // visible yet.
    setWaiting(true);
    current_ = make<DropEffectItemView>(entry, dropTexture(injector_, "drop_effect_gift"));
    window_->clip().image()->parent()->addChild(current_);
    onTriggered(this, current_->loadedStatus(), [this] { present(*current_); });
}

void DropEffectMediator::present(DropEffectItemView& item) {
    logger_->debug("Загружен {0}: {1}", {item.info(), item.info()->dropName()});
    ++shown_;
    flyAway_->register_(&item);
    const Rectangle place = window_->clip().image()->parentBounds();
    // The item's pivot is the middle of its picture, so this centres it on the clip's placeholder.
    item.setPosition(place.x + place.width / 2, place.y + place.height / 2);
    item.setScale(0.3);
    const auto pop = make<Tween>(&item, POP_SECONDS, easing::easeOutBack);
    pop->scaleTo(REWARD_SCALE);
    clock_->add(pop);
    sparkle();

    const auto viewed = make<model::drop::DropViewedResult>(item.info());
    uncaught::guard([&] { viewed_->call(*viewed); });
    // True when a listener still holds the suspender after the call. Its release then moves on to
    // the next reward by itself; if nobody held it, the reward stays until the player taps.
    // Without this difference, unheld rewards would rush past without a tap.
    const bool held = !viewed->suspender()->triggerValue();
    onTriggered(this, viewed->suspender(), [this, held] {
        setWaiting(false);
        if (held) goOn();
    });
}

void DropEffectMediator::pushAside(DropEffectItemView& item) {
    // Five eighths of a turn from one to the next spread any number of them evenly.
    const double angle = shown_ * 5 * pi / 4;
    const Rectangle size = item.bounds(&item);
    // The bounds are in the item's own unscaled coordinates, hence the factor REWARD_SCALE. The
    // sine varies the distance by up to 30 percent. For the first reward, 200 by 100 in size, it
    // is 1.35 * 200 * 1.094, about 295, at 225 degrees: up and to the right, as x is subtracted.
    // The second goes straight down.
    const double distance =
        REWARD_SCALE * std::max(size.width, size.height) * (1 + 0.3 * std::sin(shown_ / pi));
    const auto glide = make<Tween>(&item, GLIDE_SECONDS, easing::easeOut);
    glide->moveTo(item.x() - std::cos(angle) * distance, item.y() + std::sin(angle) * distance);
    clock_->add(glide);
}

void DropEffectMediator::sparkle() {
    const Ref<Texture> star = dropTexture(injector_, "drop_effect_spark");
    for (int i = 0; i < SPARKS; ++i) {
        const auto spark = make<Image>(star);
        spark->setPivot(spark->width() / 2, spark->height() / 2);
        spark->setTouchable(false);
        spark->setScale(i % 2 ? 0.9 : 1.4);
        window_->clip().imageContainer()->addChild(spark);

        // Twelve sparks stand 30 degrees apart, and shown_ turns the ring by one radian per
        // reward. Even ones are larger and fly 460, odd ones are smaller and fly 620.
        const double angle = 2 * pi * i / SPARKS + shown_;
        const double distance = i % 2 ? 620 : 460;
        const auto flight = make<Tween>(spark.get(), SPARK_SECONDS, easing::easeOut);
        flight->moveTo(std::cos(angle) * distance, std::sin(angle) * distance)
            .animate(Tween::Rotation, pi / 2);
        const auto fade = make<Tween>(spark.get(), SPARK_SECONDS, easing::easeIn);
        // Flight and fade last equally long, so a spark is removed at the end of its way, when it
        // has shrunk to nothing.
        fade->scaleTo(0).onComplete(spark.get(),
                                    [gone = spark.get()] { gone->removeFromParent(); });
        clock_->add(flight);
        clock_->add(fade);
    }
}

// Expects current_ to be set, so at least one reward must have been shown.
void DropEffectMediator::flyAll() {
    const Ref<IWindowHandle> place = application_->windowsQueue().getWindowHandle(window_.get());
    if (!place) return;
    // A hasty tap finds the last one still growing.
    clock_->removeTweens(current_.get());
    current_->setScale(REWARD_SCALE);

    // Holds the mediator until the end of this method, as closing the window may drop other
    // references to it.
    const Ref<DropEffectMediator> self(this);
    // Taken before close(), so that the closed window stays on the stage while its rewards fly.
    const Ref<ISuspended> stay = place->suspendForRemoveFromStage(this);
    // Bound to no owner, and holding the window and the handle itself, the handler doesn't depend
    // on this mediator still being there when the flight ends.
    flyAway_->apply(FLIGHT_SPREAD)->addCompleteHandler(nullptr, [window = window_, stay] {
        stay->release();
        window->doDropEffectComplete();
    });
    window_->close();
}

void DropEffectMediator::setWaiting(bool waiting) {
    waiting_ = waiting;
    window_->clip().confirm_button()->setTouchable(!waiting);
}

}  // namespace view::drop
