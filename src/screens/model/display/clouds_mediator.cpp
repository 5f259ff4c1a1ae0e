#include "screens/model/display/clouds_mediator.h"

#include "screens/model/display/display_data.h"
#include "services/model/assets/game_assets.h"
#include "ui/system_clouds.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace model::display {

CloudsMediator::CloudsMediator(Inject in)
    : injector_(in.injector()),
      view_(in.get<view::ApplicationView>()),
      clock_(in.named(view::MAIN_CLOCK)),
      displayReady_(in.get<IDisplayData>()->readyStatus()),
      loading_(in.get<IGameAssets>()->isWorking()) {}

void CloudsMediator::init() {
    injector_.map<IClounds>().toValue(this);
    clock_->add(this);
    onTriggered(this, displayReady_, [this] { build(); });
}

void CloudsMediator::build() {
    const auto layout = ui::system_clouds::create(injector_);
    presentation_ = make<CloudsPresentation>(layout);
    view_->cloundsContainer().addChild(layout->clip());
    hold(make<TriggerHandler>(anyTrue(loading_, requested_),
                              [this](bool wanted) { presentation_->setVisible(wanted); }));
}

Ref<ISuspended> CloudsMediator::request(Object* owner) {
    clear_->setTriggerValue(false);
    return requested_->suspend(owner);
}

void CloudsMediator::advanceTime(double seconds) {
    if (presentation_) presentation_->advanceTime(seconds);
    const double position = presentation_ ? presentation_->position() : 0;
    clear_->setTriggerValue(position == 0);
    closed_->setTriggerValue(position == 1);
}

void CloudsMediator::onDestroy() {
    clock_->remove(this);
    injector_.unmap<IClounds>();
}

}  // namespace model::display
