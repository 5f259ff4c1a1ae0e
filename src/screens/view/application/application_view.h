#pragma once

#include "platform/controls/layout_group.h"
#include "screens/model/display/clounds.h"
#include "screens/model/display/screen_suspender.h"
#include "screens/view/application/clocks.h"
#include "screens/view/screen/screen_handle.h"
#include "screens/view/windows/queue/windows_queue.h"
#include "services/model/assets/invalidate_resources.h"
#include "utils/trigger/trigger_handler.h"

namespace utils {
class CutBox;
}

namespace view {

/// The root of everything that the player sees. It shows one screen at a time and stacks above it
/// what must outlive a screen: effects, the bars of cut scenes, windows, the clouds, and the
/// windows of the system.
class ApplicationView final : public LayoutGroup, public IAnimatable {
public:
    /// In developer mode clocks take each frame as long as it was.
    ApplicationView(bool debug, const Ref<model::display::IScreenSuspender>& screenSuspender,
                    Ref<model::IInvalidateResources> invalidateResources);
    void init() override;

    // ---- The screen.

    /// Null while one makes room for the next.
    IScreenView* activeScreen() const { return screen_.get(); }
    /// Takes the screen off and shows another one, at once. Mostly the clouds have to cover that:
    /// see `controller::ShowScreenBase`.
    Ref<IScreenHandle> setScreen(const Ref<IScreenView>& screen);
    /// The same behind the clouds, with a plain preloader for as long as the screen loads.
    Ref<IScreenHandle> navigateToScreen(const Ref<IScreenViewFactory>& factory);

    /// A screen is on the stage; a screen is about to leave it.
    Signal<IScreenView&> screenAddedSignal;
    Signal<IScreenView&> screenRemovedSignal;

    // ---- Windows.

    IWindowsQueue& windowsQueue() const { return *windowsQueue_; }

    // ---- Clocks, see `screens/view/application/clocks.h`.

    const Ref<Clock>& clock() const { return clock_; }
    const Ref<Clock>& currentScreenClock() const { return currentScreenClock_; }
    void advanceTime(double seconds) override;

    // ---- The layers, from the lowest to the highest.

    Container& screenContentContainer() const { return *layers_[0]; }
    /// Above the screen and below all windows.
    Container& effectsContainer() const { return *layers_[1]; }
    utils::CutBox& cutBoxContainer() const { return *cutBox_; }
    /// Windows that don't belong to a screen.
    Container& windowsContainer() const { return *layers_[2]; }
    Container& windowsEffectsContainer() const { return *layers_[3]; }
    Container& cloundsContainer() const { return *layers_[4]; }
    /// Above the clouds.
    Container& systemWindowsContainer() const { return *layers_[5]; }
    /// Takes no touches.
    Container& systemEffectsContainer() const { return *layers_[6]; }

    // ---- Touches.

    /// While it is held, no touch reaches anything.
    const Ref<ISuspendable>& inputSuspender() const { return inputSuspender_; }
    bool takesTouches() const override;

    void setClounds(Ref<model::display::IClounds> clounds) { clounds_ = std::move(clounds); }
    bool debug() const { return debug_; }

    void dispose() override;

protected:
    void onDestroy() override;

private:
    /// The longest step that motions make outside of developer mode, in seconds.
    static constexpr double MAX_TICK = 1.0 / 30;

    void addLayer();
    void show(const Ref<IScreenView>& screen, const Ref<Clock>& clock,
              const Ref<ISuspended>& handle);
    /// Takes the screen off. Its clock is emptied, unless that is the one `kept` for the next
    /// screen.
    void removeScreen(const Clock* kept = nullptr);
    void load(const Ref<IScreenViewFactory>& factory, const Ref<ScreenHandleProxy>& handle,
              const Ref<ISuspended>& clouds);

    const bool debug_;
    Ref<model::IInvalidateResources> invalidateResources_;
    Ref<model::display::IClounds> clounds_;
    Ref<IWindowsQueue> windowsQueue_;

    Ref<IScreenView> screen_;
    Ref<ISuspended> screenHandle_;
    Ref<Clock> clock_ = make<ScreenClock>("application");
    Ref<Clock> currentScreenClock_ = make<ScreenClock>("nothing");

    std::vector<Ref<LayoutGroup>> layers_;
    Ref<utils::CutBox> cutBox_;
    Ref<SuspendedTrigger> inputSuspended_ = make<SuspendedTrigger>(true);
    Ref<ISuspendable> inputSuspender_ = inputSuspended_;
    Ref<TriggerHandler> invalidated_;
};
using IApplicationView = ApplicationView;

}  // namespace view
