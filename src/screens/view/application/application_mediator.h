#pragma once

#include <array>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "platform/display/images.h"
#include "screens/model/display/working_status.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/notify.h"
#include "screens/view/screen/screen_working_status.h"

namespace view {

/// Makes the application view known to the game, with its clocks and each of its screens. Fits it
/// to the window, and keeps touches away while the clouds are there or the screen is busy.
class ApplicationMediator final : public Mediator, public IResolutionReciever {
public:
    explicit ApplicationMediator(Inject in);
    void init() override;

    void updateResolution(const Resolution& resolution) override;

protected:
    void onDestroy() override;

private:
    void lockLayersUnderClouds();
    void screenAdded(IScreenView& screen);
    void screenRemoved(IScreenView& screen);

    Injector& injector_;
    MediatorMap& mediators_;
    Ref<ILogger> logger_;
    Ref<ApplicationView> view_;
    Ref<Clock> mainClock_;
    Ref<IScreenResolution> resolution_;
    Ref<model::display::IClounds> clouds_;
    Ref<model::display::WorkingCutSceneStatus> cutScene_;
    Ref<NtfApplicationViewReady> ready_;
    Ref<NtfActiveScreenAdded> added_;
    Ref<NtfActiveScreenRemoved> removed_;

    const Ref<ScreenWorkingStatus> working_ = make<ScreenWorkingStatus>();
    /// Black, around the content: above, right, below and left of it.
    std::array<Ref<Quad>, 4> bars_;
};

}  // namespace view
