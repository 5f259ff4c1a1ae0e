/*
 * Holds the layers of the game and swaps the screen shown in them. navigateToScreen() asks for the
 * clouds and, once they are closed, load() shows a preloader while the factory fetches its
 * resources. When they have arrived, the finished screen replaces the preloader and the clouds are
 * released. setScreen() takes the short way without loading; both ways meet in removeScreen() and
 * show(). advanceTime() drives the view's own clock first and then that of the current screen.
 */
#include "screens/view/application/application_view.h"

#include <algorithm>

#include "screens/utils/display/cut_box.h"
#include "screens/view/application/layer.h"
#include "screens/view/screen/preloader_screen_view.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace view {

ApplicationView::ApplicationView(bool debug,
                                 const Ref<model::display::IScreenSuspender>& screenSuspender,
                                 Ref<model::IInvalidateResources> invalidateResources)
    : debug_(debug),
      invalidateResources_(std::move(invalidateResources)),
      windowsQueue_(make<WindowsQueue>(screenSuspender)) {}

void ApplicationView::init() {
    setLayout(make<AnchorLayout>());
    addLayer();
    addLayer();
    // It lies above the first two layers and below the other five, and isn't counted in layers_.
    cutBox_ = make<CutBox>(216, 330, 0.4, clock_);
    cutBox_->setTouchable(false);
    addChild(cutBox_);
    while (layers_.size() < 7) addLayer();
    systemEffectsContainer().setTouchable(false);

    invalidated_ = make<TriggerHandler>(invalidateResources_->invalidateStatus(),
                                        [this](bool invalidated) { setVisible(!invalidated); });
}

void ApplicationView::addLayer() {
    addChild(layers_.emplace_back(makeLayer()));
}

// ---- Screens.

Ref<IScreenHandle> ApplicationView::setScreen(const Ref<IScreenView>& screen) {
    removeScreen();
    const auto handle = make<ScreenHandle>(screen);
    show(screen, make<ScreenClock>(screen->screenName()), handle);
    return handle;
}

void ApplicationView::show(const Ref<IScreenView>& screen, const Ref<Clock>& clock,
                           const Ref<ISuspended>& handle) {
    screen_ = screen;
    screenHandle_ = handle;
    currentScreenClock_ = clock;
    screenContentContainer().addChild(screen->screenRoot());
    screenAddedSignal.dispatch(*screen);
}

// `kept` is the clock of the screen about to come. It is already the current one while loading,
// and clearing it would stop what the factory has started on it.
void ApplicationView::removeScreen(const Clock* kept) {
    if (!screen_) return;
    // A screen that fails to leave must not keep the next one away.
    uncaught::guard([this] { screenRemovedSignal.dispatch(*screen_); });
    uncaught::guard([this] { screen_->screenRoot()->removeFromParent(true); });
    uncaught::guard([this] { screen_->destroyScreen(); });
    uncaught::guard([this] { std::exchange(screenHandle_, nullptr)->release(); });
    screen_ = nullptr;
    if (currentScreenClock_.get() != kept) currentScreenClock_->clear();
}

Ref<IScreenHandle> ApplicationView::navigateToScreen(const Ref<IScreenViewFactory>& factory) {
    // The caller gets this handle before the screen exists; load() gives it its origin later.
    const auto handle = make<ScreenHandleProxy>();
    if (!clounds_) {
        load(factory, handle, NoSuspended::INSTANCE);
        return handle;
    }
    const Ref<ISuspended> clouds = clounds_->request(factory.get());
    onTriggered(this, clounds_->closedStatus(),
                [this, factory, handle, clouds] { load(factory, handle, clouds); });
    return handle;
}

void ApplicationView::load(const Ref<IScreenViewFactory>& factory,
                           const Ref<ScreenHandleProxy>& handle, const Ref<ISuspended>& clouds) {
    const auto clock = make<ScreenClock>(factory->toString());
    Ref<IAsyncResult> loading;
    try {
        setScreen(make<PreloaderScreenView>());
        // What the factory sets in motion belongs to the screen that it makes.
        std::exchange(currentScreenClock_, clock)->clear();
        loading = factory->produceResources(clock);
    } catch (...) {
        // The callback that opens the clouds isn't registered yet, so a failure here has to
        // release them itself.
        clouds->release();
        throw;
    }
    loading->handle(
        this, [this, factory, handle, clouds, clock](const Value& error, const Value& loaded) {
            // Opens the clouds on success as well as on each error thrown below.
            const Finally openClouds([&] { clouds->release(); });
            if (!error.isNone()) throw Error(error.toText());
            const Ref<ISuspended> resources = loaded.object<ISuspended>();
            Ref<IScreenView> screen;
            try {
                screen = factory->produceView(clock, *resources);
            } catch (...) {
                // Until the ScreenHandle below receives the resources, nobody else here would
                // release them.
                resources->release();
                throw;
            }
            // Set before show(), whose signal lets listeners act on the new screen at once.
            handle->setOrigin(make<ScreenHandle>(screen, resources));
            removeScreen(clock.get());
            show(screen, clock, handle);
        });
}

// ---- Time and touches.

void ApplicationView::advanceTime(double seconds) {
    // After a long stall, motions go on by MAX_TICK at most instead of leaping; in debug mode the
    // full time counts.
    const double step = debug_ ? seconds : std::min(seconds, MAX_TICK);
    clock_->advanceTime(step);
    // The local reference keeps the clock alive if something in this tick changes the screen.
    const Ref<Clock> screenClock = currentScreenClock_;
    screenClock->advanceTime(step);
}

bool ApplicationView::takesTouches() const {
    return !inputSuspended_->triggerValue() && LayoutGroup::takesTouches();
}

void ApplicationView::dispose() {
    invalidated_->release();
    LayoutGroup::dispose();
}

void ApplicationView::onDestroy() {
    // Screens, windows and motions may all know the view in turn.
    windowsQueue_->destroy();
    clock_->clear();
    currentScreenClock_->clear();
    screenContentContainer().removeChildren();
    screen_ = nullptr;
    screenHandle_ = nullptr;
    LayoutGroup::onDestroy();
}

}  // namespace view
