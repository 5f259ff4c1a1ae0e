#pragma once

#include "home/model/location/current_location.h"
#include "home/view/home/location/location_view.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/utils/screen/screen_resolution.h"

namespace view::home {

/// The scene of one place on the home screen, from the loading of its pictures until they are let
/// go. Only the scene that is shown holds any.
class LocationScene final : public IResolutionReciever {
public:
    LocationScene(Inject in, Ref<model::location::LocationAsset> location, bool friends,
                  Ref<Container> place);
    void init() override;

    /// Enlarges the scene where its sky wouldn't reach the edges of the screen.
    void updateResolution(const Resolution& resolution) override;

protected:
    void onDestroy() override;

private:
    void build();

    Injector& injector_;
    Ref<MediatorMap> mediators_;
    Ref<model::display::IScreenAssetsGroup> assets_;
    Ref<IScreenResolution> resolution_;
    Ref<ILogger> logger_;

    const Ref<model::location::LocationAsset> location_;
    const bool friends_;
    const Ref<Container> place_;
    const Ref<model::display::ScreenResources> resources_;

    Ref<ClipBinding> scene_;
    Ref<BaseLocationView> view_;
};

}  // namespace view::home
