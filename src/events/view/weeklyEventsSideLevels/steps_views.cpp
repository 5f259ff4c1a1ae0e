#include "events/view/weeklyEventsSideLevels/steps_views.h"

#include "datafiles/model/text/live_texts.h"
#include "screens/model/displayImage/just_image.h"
#include "services/model/timers/timer_views.h"
#include "utils/binding/value_handle.h"

namespace view::weeklyEventsSideLevels {

StepsResourceDisplay::StepsResourceDisplay(Inject in, Ref<model::profile::ICustomCoins> counter,
                                           Ref<model::timers::ITimerView> wait,
                                           Container& container,
                                           ::assets::LocalizableTextField& textField)
    : clock_(in),
      assets_(in),
      counter_(std::move(counter)),
      wait_(std::move(wait)),
      container_(&container),
      text_(&textField) {}

void StepsResourceDisplay::init() {
    hold(make<model::displayImage::JustImage>(assets_, "ui_top_try_icon.png")
             ->display(container_.get()));
    hold(make<ValueHandle>(wait_, "isRunning", [this](bool waits) {
        if (waits) {
            text_->setLocalizableText(make<model::timers::TimerText>(clock_, wait_, toHHMMorMMSS));
        } else {
            text_->setLocalizableText(model::text::PropertyText(counter_, "amount", "%s"));
        }
    }));
}

ResetTimeoutItemWindow::ResetTimeoutItemWindow(const Ref<ui::game_powerup_buy_confirm>& clip,
                                               Ref<model::displayImage::IImage> image, Text title,
                                               Text description)
    : LayoutWindow(clip),
      clip_(clip),
      image_(std::move(image)),
      title_(std::move(title)),
      description_(std::move(description)) {}

void ResetTimeoutItemWindow::init() {
    clip_->title()->setLocalizableText(title_);
    clip_->description()->setLocalizableText(description_);
    clip_->timingDescriptionContainer()->setVisible(false);
    clip_->plus3Image()->setVisible(false);
    clip_->button_confirm_special()->setVisible(false);
    hold(image_->display(clip_->itemImage()))->withBounds();
    for (auto* each : {&clip_->button_confirm()->clicked, &clip_->button_close()->clicked}) {
        each->add(this, CloseWindowWith(*this, WindowResult::SUCCESS));
    }
}

}  // namespace view::weeklyEventsSideLevels
