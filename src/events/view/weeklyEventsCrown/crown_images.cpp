#include "events/view/weeklyEventsCrown/crown_images.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/display/images.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/displayImage/animated_image.h"
#include "screens/model/displayImage/object_image.h"
#include "screens/utils/display/children.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/add_steps_icon_animation.h"
#include "ui/popup_alert_crown.h"
#include "utils/text/format.h"

namespace view::weeklyEventsCrown {

Ref<IImageHandle> CrownAnimatedImage::display(Container* place) {
    constexpr const char* seenKey = "last_crown_step";  // players' tables have it
    const Ref<IDisplayAnimation> figure = figures_->getCharacterWithClock(figure_, clock_);
    const auto rest = [figure = figure.get(), crowns = crowns_] {
        figure->playAnimation(format("crown%s", crowns->value()), true);
    };
    const int crowns = crowns_->value();
    if (seen_->readIntDef(seenKey, 0) < crowns) {
        figure->playAnimation(format("anim%s_%s", crowns - 1, crowns), false)
            ->onComplete(figure.get(), rest);
    } else {
        rest();
    }
    seen_->writeInt(seenKey, crowns);
    return make<model::displayImage::AnimatedImageHandle>(place, figure);
}

Ref<IImageHandle> CrownAlertImage::display(Container* place) {
    const auto clip = ui::popup_alert_crown::create(injector_);
    clip->popupMessage()->setLocalizableText(data::Ui::crown_level_fault_alert_message_text(
        *injector_.get<model::text::ITextStorage>()));
    showChild(*clip->popupIcon(), format("ui_crown%s_notif", crowns_));
    return make<model::displayImage::ObjectImageHandle>(place, clip->clip());
}

Ref<IAnimationState> CrownLumAnimationPlayer::playAnimation(const std::string& name, bool loop) {
    const int crowns = crowns_->value();
    const bool without = crowns == 0 || (crowns == 1 && name == "win");
    return pet_->playAnimation(without ? name : format("%s_crown%s", name, crowns), loop);
}

void flyMoves(Injector& injector, const games::GameStepsMediator& counter,
              std::function<void()> then) {
    const auto application = injector.get<IApplicationView>();
    Container& air = application->effectsContainer();
    const auto sign = make<Image>(
        injector.get<model::display::IScreenAssetsGroup>()->getTexture("items_add3moves"));
    sign->alignPivot();
    sign->setTouchable(false);
    sign->setPosition(air.ownBounds().centre());
    air.addChild(sign);

    const Point end = counter.lastStepsCounterView().bounds(&air).centre();
    const auto flight = make<AddStepsIconAnimation>(sign.get(), end);
    flight->onComplete = [=, clock = application->clock(), flying = flight.get()] {
        clock->remove(flying);
        sign->removeFromParent(true);
        then();
    };
    application->clock()->add(flight);
    flight->enableOnce();
}

}  // namespace view::weeklyEventsCrown
