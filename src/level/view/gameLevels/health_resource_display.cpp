#include "level/view/gameLevels/health_resource_display.h"

#include "player/model/buffs/buffs.h"
#include "rewards/model/offers/health_offer.h"
#include "screens/model/displayImage/just_image.h"
#include "services/model/timers/timer_views.h"
#include "utils/binding/value_handle.h"

namespace view::gameLevels {

using namespace model;
using module::display::flyaway::IFlyAwayTargetRequest;
using module::display::flyaway::NtfRequestFlyAwayTarget;

HealthResourceDisplay::HealthResourceDisplay(Inject in,
                                             Ref<model::gameLevels::ILevelEnterResource> lives,
                                             Button& button, Container& container,
                                             ::assets::LocalizableTextField& textField)
    : injector_(in.injector()),
      lives_(std::move(lives)),
      unlimited_(in.get<buffs::IBuffsList>()->getBuffTimer(
          in.get<buffs::BuffAssetsList>()->getAsset("unlimit_health"))),
      button_(&button),
      container_(&container),
      text_(&textField),
      heart_(make<displayImage::JustImage>(in.get<IGameAssets>(), "ui_top_life_icon.png")),
      endlessHeart_(
          make<displayImage::JustImage>(in.get<IGameAssets>(), "ui_top_life_un_icon.png")) {}

void HealthResourceDisplay::init() {
    hold(heart_->preload(this));
    hold(endlessHeart_->preload(this));
    shown_ = make<displayImage::DisplayImageHandle>(container_.get());

    lives_->amount().connectNow(
        this, [this] { text_->setText(std::to_string(lives_->amount().value())); });
    hold(make<ValueHandle>(unlimited_, "isRunning", [this](bool running) { show(running); }));

    button_->clicked.add(
        this, [this] { injector_.get<offers::IHealthOffer>()->request(lives_, false, false); });
    injector_.get<NtfRequestFlyAwayTarget>()->add(this, [this](IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() == "health") request.register_(this);
    });
}

void HealthResourceDisplay::onDestroy() {
    if (shown_) shown_->destroy();
    text_->setLocalizableText(nullptr);
}

void HealthResourceDisplay::show(bool unlimited) {
    shown_->displayImage(unlimited ? endlessHeart_ : heart_);
    button_->setTouchable(!unlimited);
    text_->setLocalizableText(
        unlimited ? make<timers::TimerText>(injector_.get<time::ITime>(), unlimited_, toHHMMorMMSS)
                  : nullptr);
}

}  // namespace view::gameLevels
