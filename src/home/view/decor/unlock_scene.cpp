#include "home/view/decor/unlock_scene.h"

#include <numbers>

#include "home/view/home/home_view.h"
#include "rewards/view/drop/simple_fly_away_item.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "screens/utils/tween/act.h"
#include "screens/utils/tween/track.h"
#include "story/model/diary/dialog_assets.h"

namespace view::decor {
namespace {

/// Plays tracks that have a length of their own, in seconds.
Act* playTracks(std::initializer_list<Ref<const ITrackAnimation>> tracks, const Ref<Clock>& clock) {
    double seconds = 0;
    for (const auto& each : tracks) seconds = std::max(seconds, each->overallDuration());
    struct Seconds final : IAnimation {
        Seconds(Ref<const ITrackAnimation> from, double length)
            : track(std::move(from)), seconds(length) {}
        double getRatio(double t) const override { return track->getRatio(t * seconds); }
        const Ref<const ITrackAnimation> track;
        const double seconds;
    };
    ActFactory act;
    for (const auto& each : tracks) act.add(make<Seconds>(each, seconds));
    return act.play(seconds, clock).get();
}

}  // namespace

UnlockScene::UnlockScene(Inject in, Ref<model::inventory::InventoryItemAsset> item,
                         Ref<model::diary::DialogAsset> word)
    : item_(std::move(item)),
      word_(std::move(word)),
      application_(in),
      working_(in),
      flyAway_(in),
      texts_(in),
      card_(ui::offer_item::create(in.injector())),
      sun_(in.get<model::displayAnimation::IDisplayAnimationsFactory>()->getCharacter("ui_sun")) {}

void UnlockScene::play(const Ref<ISuspended>& done) {
    fillCard();
    Container& layer = application_->effectsContainer();
    const Rectangle room = layer.bounds(&layer);
    const Point middle{room.x + room.width / 2, room.y + room.height / 2 - 50};
    stand_->addChild(card_->clip());
    stand_->alignPivot();
    for (DisplayObject* each : {sun_->displayObject(), static_cast<DisplayObject*>(stand_.get())}) {
        each->setPosition(middle);
        each->setTouchable(false);
        layer.addChild(each);
    }
    turnCard();

    const auto dialog = word_->build(true, true);
    dialog->addWindowFlag(classOf<HomeView>());
    dialog->show()->addCompleteListener(nullptr, [self = Ref(this), done] { self->flyAway(done); });
}

void UnlockScene::fillCard() {
    for (DisplayObject* each : std::initializer_list<DisplayObject*>{
             card_->time_lock_panel(), card_->use_icon(), card_->price(), card_->infoIcon(),
             card_->decor(), card_->product_text(), card_->amount()}) {
        each->setVisible(false);
    }
    card_->lock_text()->setTextEnv(item_);
    card_->usedText()->setLocalizableText(texts_->getText("text", {"game_winner", "description"}));
    hold(item_->image()->display(card_->picturePlace()))->withBounds();
}

void UnlockScene::turnCard() {
    constexpr double EDGE = std::numbers::pi / 2;
    using namespace easing;
    const auto busy = working_->suspend(this);
    DisplayObject* sun = sun_->displayObject();
    playTracks({track(0, {{0.2, 0}, {0.3, 3, easeOut}, {0.3, 2}}),
                track(0, {{0.2, 0}, {0.3, 1.2, easeOut}, {0.3, 1}}),
                track(0, {{1.9, 0}, {0.3, 1.2, easeOut}, {0.3, 1}}),
                track(0, {{1.1, 0}, {0.5, EDGE, easeIn}, {0.5, 0, easeOutBack}}),
                track(1, {{1.6, 1}, {0, 0}, {0.9, 0}})},
               application_->clock())
        ->onApply(this,
                  [this, sun](const std::vector<double>& now) {
                      sun->setScale(now[0]);
                      stand_->setScale(now[1]);
                      card_->notify_icon()->setScale(now[2]);
                      stand_->setTurn(0, now[3]);
                      card_->lock_panel()->setAlpha(now[4]);
                      card_->notify_icon()->setAlpha(1 - now[4]);
                  })
        ->onComplete(nullptr, [busy] { busy->release(); });
}

void UnlockScene::flyAway(const Ref<ISuspended>& done) {
    const auto item = make<drop::SimpleFlyAwayItem>(
        "inventory", stand_.get(), nullptr, module::display::flyaway::FlyAwayPathProc::STANDARD);
    flyAway_->register_(item.get());
    const auto flight = flyAway_->apply();
    // What flies is a copy of the card's picture.
    stand_->removeFromParent();
    flight->addCompleteHandler(nullptr, [self = Ref(this), item, done] { done->release(); });

    using namespace easing;
    playTracks({track(2, {{0.3, 2}, {0.4, 3, easeIn}, {0.6, 0, easeOut}})}, application_->clock())
        ->onApply(sun_.get(),
                  [sun = sun_.get()](double scale) { sun->displayObject()->setScale(scale); })
        ->onComplete(nullptr, [sun = sun_] { sun->release(); });
}

}  // namespace view::decor
