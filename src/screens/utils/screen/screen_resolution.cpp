/*
 * Turns the stage size into the scale, density and content area that the screens are laid out by.
 * At the start and on each resize, measure() takes the raw scale, lets Density round it and pick
 * the nearest class, stores the result and then tells the receivers. handle() adds a receiver to
 * that chain, and the provider builds the shared object on first demand. SafeResolutionReciever
 * wraps a receiver so that its exception ends in the log.
 */
#include "screens/utils/screen/screen_resolution.h"

#include <algorithm>
#include <cmath>

#include "platform/display/stage.h"
#include "services/model/platform/device_class.h"
#include "utils/flags/conditional_object_value.h"
#include "utils/text/format.h"

namespace utils {

double Density::getBestScale(double raw) {
    // Never 0, however small the window: sizes are divided by it.
    constexpr double steps = 16;
    // A raw scale of 0.703125 gives 11.25 steps, rounded to 11, so 0.6875. The upper bound is 47
    // steps, 2.9375.
    return std::clamp(std::round(raw * steps), 1.0, 3 * steps - 1) / steps;
}

Density* Density::getBestDensity(double scale) {
    return *std::ranges::min_element(getList(), {},
                                     [&](Density* each) { return std::abs(each->scale - scale); });
}

std::string Density::toString() const {
    return format("%s{scale=%s, DPI=%s}", name(), scale, dpi);
}

ScreenResolution::ScreenResolution(Ref<Stage> stage, Ref<Window> window, int forcedScaleFactor,
                                   Ref<model::platform::DeviceClass> device, Ref<ILogger> logger)
    : stage_(std::move(stage)),
      window_(std::move(window)),
      device_(std::move(device)),
      logger_(std::move(logger)),
      scaleFactor_(forcedScaleFactor) {}

void ScreenResolution::init() {
    stage_->on(DisplayEvent::Type::Resize, this, [this] { measure(); });
    measure();
}

// At 1920 × 1080 without indents the raw scale is min(0.9375, 0.703125), the best one 0.6875, and
// the content is about 2793 × 1571 units.
void ScreenResolution::measure() {
    const double width = std::max(1.0, stage_->stageWidth());
    const double height = std::max(1.0, stage_->stageHeight());
    const double raw = std::min(width / ORIGINAL_WIDTH, height / ORIGINAL_HEIGHT);
    const double best = Density::getBestScale(raw);
    Density* density = Density::getBestDensity(best);
    // Only 0 means not chosen yet, so later resizes keep the first choice even if the scale
    // crosses 0.625.
    if (scaleFactor_ == 0) {
        scaleFactor_ = best > 0.625 ? 1 : 2;
        if (logger_) logger_->debug("scaleFactor = {0}", {scaleFactor_});
    }
    if (logger_) {
        logger_->debug("Разрешение изменено на {0}x{1}:{2} bestScale={3} rawScale={4}",
                       {width, height, density->toString(), best, raw});
    }
    const auto free = device_ ? device_->screenSafeAreaIndents() : model::platform::Indents();
    resolution_ = {.scale = best,
                   .x = free.left,
                   .y = free.top,
                   .width = (width - free.left - free.right) / best,
                   .height = (height - free.top - free.bottom) / best,
                   .screenWidth = width,
                   .screenHeight = height};
    // Both resolution_ and the density are new before the signal goes out, so receivers that read
    // either see matching values.
    density_->setValue(density);
    changed_.dispatch(resolution_);
}

Ref<ISuspended> ScreenResolution::handle(IResolutionReciever* receiver) {
    const Slot slot = changed_.add(
        receiver, [receiver](const Resolution& now) { receiver->updateResolution(now); });
    // The signal reports only later changes, so the present state is handed over here.
    receiver->updateResolution(resolution_);
    return make<SuspendedSlot>(slot);
}

Ref<Object> ScreenResolutionProvider::apply(const Inject& in) {
    if (!resolution_) {
        Injector& injector = in.injector();
        resolution_ = make<ScreenResolution>(
            injector.get<Stage>(), injector.get<Window>(), forcedScaleFactor_,
            injector.get<model::platform::IDeviceClass>(),
            injector.get<ILogger>({}, classOf<ScreenResolution>()));
    }
    return resolution_;
}

void ScreenResolutionProvider::dispose() {
    if (resolution_) std::exchange(resolution_, nullptr)->destroy();
}

void SafeResolutionReciever::updateResolution(const Resolution& resolution) {
    try {
        origin_->updateResolution(resolution);
    } catch (...) {
        logger_->warn("error apply {0}.updateResolution() {1}",
                      {origin_, messageOf(std::current_exception())});
    }
}

}  // namespace utils
