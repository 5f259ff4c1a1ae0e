#pragma once

#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "platform/system/window.h"
#include "screens/utils/screen/density.h"

class Stage;
namespace model::platform {
class DeviceClass;
}

namespace utils {

/// How the game lies on the screen. It is drawn for 2048 × 1536 units and shows more of its
/// surroundings where the screen is wider or higher.
struct Resolution {
    /// Pixels for each design unit.
    double scale = 1;
    /// Where the content begins, in pixels: notches and round corners stay free.
    double x = 0;
    double y = 0;
    /// The size of the content, in design units.
    double width = 0;
    double height = 0;
    /// The size of the whole screen, in pixels.
    double screenWidth = 0;
    double screenHeight = 0;
};

/// Lays something out anew whenever the screen has another size.
class IResolutionReciever : public virtual Object {
public:
    virtual void updateResolution(const Resolution& resolution) = 0;
};

/// Measures the screen, at the start and after each change.
class ScreenResolution final : public virtual Object {
public:
    static constexpr double ORIGINAL_WIDTH = 2048;
    static constexpr double ORIGINAL_HEIGHT = 1536;

    /// `forcedScaleFactor` 0 lets the first measurement choose.
    ScreenResolution(Ref<Stage> stage, Ref<Window> window, int forcedScaleFactor,
                     Ref<model::platform::DeviceClass> device = nullptr,
                     Ref<ILogger> logger = nullptr);
    void init() override;

    /// The whole screen of the device, whatever the window takes of it.
    double deviceWidth() const { return window_->screen().width; }
    double deviceHeight() const { return window_->screen().height; }
    int deviceDPI() const { return static_cast<int>(window_->screen().dpi); }

    const Ref<DensityView>& density() const { return density_; }
    /// 1 for pictures in full size, 2 for halved ones. It never changes while the game runs.
    int scaleFactor() const { return scaleFactor_; }
    double textureScale() const { return 1.0 / scaleFactor_; }

    const Resolution& resolution() const { return resolution_; }
    double scale() const { return resolution_.scale; }
    double width() const { return resolution_.width; }
    double height() const { return resolution_.height; }

    /// Tells the receiver now and after each change, until it ends or the handle is released.
    Ref<ISuspended> handle(IResolutionReciever* receiver);

private:
    void measure();

    Ref<Stage> stage_;
    Ref<Window> window_;
    Ref<model::platform::DeviceClass> device_;
    Ref<ILogger> logger_;
    Ref<DensityView> density_ = make<DensityView>();
    int scaleFactor_;
    Resolution resolution_;
    Signal<const Resolution&> changed_;
};
using IScreenResolution = ScreenResolution;

/// The one `IScreenResolution` of the game, made when it is first needed.
class ScreenResolutionProvider final : public IProvider {
public:
    explicit ScreenResolutionProvider(int forcedScaleFactor)
        : forcedScaleFactor_(forcedScaleFactor) {}
    Ref<Object> apply(const Inject& in) override;
    void dispose() override;

private:
    int forcedScaleFactor_;
    Ref<ScreenResolution> resolution_;
};

/// Keeps the errors of another receiver from those who are told after it.
class SafeResolutionReciever final : public IResolutionReciever {
public:
    SafeResolutionReciever(Ref<IResolutionReciever> origin, Ref<ILogger> logger)
        : origin_(std::move(origin)), logger_(std::move(logger)) {}
    void updateResolution(const Resolution& resolution) override;

private:
    Ref<IResolutionReciever> origin_;
    Ref<ILogger> logger_;
};

}  // namespace utils
