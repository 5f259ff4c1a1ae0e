#pragma once

#include "home/model/locationGlider/glider.h"
#include "home/model/locationGlider/glider_layers.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/application/application_view.h"

namespace model::locationGlider {

/// Brings a butterfly into the scene for each thing on which they like to sit, up to a handful.
class GliderLayersMediator final : public Mediator, public IGliderWorld {
public:
    explicit GliderLayersMediator(Inject in);
    void init() override;

    Ref<IGliderTarget> findTarget(const GliderPlacesCollection::Filter& filter) override {
        return places_->findTarget(filter);
    }
    void landedToTarget(const IGliderTarget& target) override;

protected:
    void onDestroy() override;

private:
    static constexpr size_t MOST = 6;

    void populate();
    void add();
    void removeNewest();

    Ref<IGliderLayers> layers_;
    Ref<Clock> clock_;
    Ref<view::IApplicationView> application_;
    const Ref<GliderPlacesCollection> places_;
    const Ref<displayAnimation::ISingleAnimationFactory> butterflies_;
    std::vector<Ref<Glider>> gliders_;
};

}  // namespace model::locationGlider
