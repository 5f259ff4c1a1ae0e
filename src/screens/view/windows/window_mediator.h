#pragma once

#include "platform/core/context.h"
#include "screens/model/sound/sound_system.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/notify.h"
#include "screens/view/windows/window_layout.h"

namespace view {

/// In seconds, each way: how long a window takes to come and to go, unless it knows better.
inline constexpr double WINDOW_SHOW_SECONDS = 0.25;

/// The life of a window on the stage: puts it into its layer, lets it drop in, closes it by a touch
/// beside it, and after its result lets it leave and ends it.
class WindowMediator final : public Mediator {
public:
    explicit WindowMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override { tearDown(); }

private:
    Container& layer() const;
    int placeIn(const Container& layer) const;
    void present();
    void touched(const TouchEvent& event);
    void hide();
    void layoutDisposed();
    void tearDown();

    Ref<MediatorMap> mediators_;
    Ref<IWindow> window_;
    Ref<IApplicationView> view_;
    Ref<model::tutorial::ITutorial> tutorial_;
    Ref<IScreenResolution> resolution_;
    Ref<model::sound::ISoundSystem> sounds_;
    Ref<NtfWindowAdded> added_;
    Ref<NtfWindowRemoved> removed_;

    Ref<IWindowHandle> handle_;
    Ref<WindowLayout> layout_;
    Ref<WindowPresentation> presentation_;
    /// Keeps the window on the stage while it leaves.
    Ref<ISuspended> leaving_ = NoSuspended::INSTANCE;
    bool tornDown_ = false;
};

}  // namespace view
