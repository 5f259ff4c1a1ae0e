/*
 * Offers the download of the bundles, follows its progress and closes once they are loaded.
 * display() waits until the display data is ready, then open() builds the window, queues it and
 * suspends the screen until the window has a result. Inside the window, the start button begins
 * the loading, a failure brings the button back for another try, and the loaded trigger closes it.
 */
#include "screens/view/windows/download/external_resources_confirm_window.h"

#include <cmath>

#include "screens/model/display/display_data.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/data/display_error.h"
#include "ui/external_resources_confirm_window.h"
#include "utils/flags/conditional_object_value.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"

namespace view {
namespace {

using model::displayAnimation::IDisplayAnimation;
using Layout = ui::external_resources_confirm_window;

// Bytes in a megabyte, as a double so that the division for the size keeps its fraction.
constexpr double MEGABYTE = 1024 * 1024;

// The condition reads the trigger each time it is asked, so the result follows the state of the
// loading and not that at the window's creation.
Ref<ConditionalObjectValue> resultWhen(const Ref<ITrigger>& allowed) {
    return make<ConditionalObjectValue>(Value(), [allowed] { return allowed->triggerValue(); });
}

class ExternalResourcesConfirmWindowView final : public LayoutWindow,
                                                 public IWindowWithPresentationEffect,
                                                 public IWindowFromCustomLayout,
                                                 public IWindowWithTouchOut,
                                                 public ITopMostWindow {
public:
    // The base class is built before the members, so the result has to be made from the parameter
    // `map`; `map_` isn't set yet at that point.
    ExternalResourcesConfirmWindowView(Inject in, const Ref<Layout>& layout,
                                       const Ref<model::IExternalResourceMap>& map,
                                       Ref<IDisplayAnimation> portal)
        : LayoutWindow(layout, resultWhen(map->bundlesLoaded())),
          layout_(layout),
          map_(map),
          portal_(std::move(portal)),
          loader_(in),
          panel_(in) {}

    void init() override {
        showSize();
        hold(portal_)->playAnimation("idle", true);
        layout_->portalPlace()->addChild(portal_->displayObject());
        layout_->portalButton()->setScaleWhenDown(1);
        layout_->bind(this, {{"start_clicked", [this] { start(); }},
                             {"portalButton_clicked", [this] { stirPortal(); }}});
        // Shows the present progress at once as well, since some of the loading may be done before
        // the window opens.
        map_->progress().connectNow(this, [this] { showProgress(); });
        onTriggered(this, map_->bundlesLoaded(), [this] { close(); });
    }

    void destroyWindow() override { destroy(); }

    std::string customLayoutName() const override { return "system"; }
    Ref<IRectangleFitFromRatio> showEffect() override {
        return ShiftRectangle::FromBottomToBottom(easing::easeOutBack, easing::easeOut);
    }
    // Twice the usual time: 0.3 becomes 0.6.
    double getShowEffectDuration(double usual) const override { return 2 * usual; }
    // Left empty on purpose of the role: a touch beside the window does nothing.
    void touchOutOfWindow() override {}
    bool canShowWindowOwer(const ITopMostWindow&) const override { return false; }

private:
    void showSize() {
        // Rounded to whole megabytes: 52953088 bytes are 50.5 and show as 51, while less than half
        // a megabyte shows as 0.
        const double size = std::round(map_->bundlesSize() / MEGABYTE);
        layout_->description()->setTextEnv(Value::makeRecord({{"size", size}}).object());
    }

    void showProgress() {
        // Progress is a fraction, so 0.5 reads "50%" in the text, while the bar takes the fraction
        // itself.
        const double progress = map_->progress().value();
        layout_->progress()->setProgress(progress);
        layout_->progressText()->setText(format("%d%%", progress * 100));
    }

    void start() {
        // Hidden while the loading runs, so that it can't be started a second time.
        layout_->start()->setVisible(false);
        map_->startLoading()->handle(this, [this](const Value& error, const Value&) {
            // A window that is on its way out has nothing left to ask.
            if (map_->bundlesLoaded()->triggerValue()) return;
            // The loading ended without all bundles, so the player may try again. The size is
            // asked for anew, as it may have changed since.
            layout_->start()->setVisible(true);
            showSize();
            // Only an error that carries a text for the player is told. After others the button
            // just comes back.
            if (auto* reason = error.object<model::DisplayError>()) tell(reason);
        });
    }

    void tell(const Ref<model::text::ITextItem>& reason) {
        const auto alert =
            make<model::displayImage::JustImage>(loader_, "ui_information_panel_red_alert.png");
        panel_->display(alert, reason, false);
    }

    void stirPortal() {
        // No more taps until the animation has ended, or each would push another one onto the
        // stack.
        layout_->portalButton()->setTouchable(false);
        portal_->pushAnimationToStack("tap")->onComplete(
            this, [this] { layout_->portalButton()->setTouchable(true); });
    }

    Ref<Layout> layout_;
    Ref<model::IExternalResourceMap> map_;
    Ref<IDisplayAnimation> portal_;
    Ref<model::IGameAssets> loader_;
    Ref<model::displayInformation::IInformationPanel> panel_;
};

}  // namespace

void ExternalResourcesConfirmWindow::display(const Ref<model::IExternalResourceMap>& map) {
    // The callback holds its own reference to the map, which keeps it alive through the wait.
    onTriggered(this, injector_.get<model::display::IDisplayData>()->readyStatus(),
                [this, map] { open(map); });
}

void ExternalResourcesConfirmWindow::open(const Ref<model::IExternalResourceMap>& map) {
    const auto layout = Layout::create(injector_);
    const auto figures = injector_.get<model::displayAnimation::IDisplayAnimationsFactory>();
    const auto window = injector_.create<ExternalResourcesConfirmWindowView>(
        layout, map, figures->getCharacter("effect_portal_offline"));
    const auto handle = injector_.get<IApplicationView>()->windowsQueue().appendWindow(window);
    // The suspension is taken now and given back when the window has its result, so the screen
    // can't go on before the bundles are there.
    unsuspendOnTriggered(handle->hasResultStatus(),
                         injector_.get<model::display::IScreenSuspender>()->suspend(this));
}

}  // namespace view
