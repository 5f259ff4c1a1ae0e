#pragma once

#include <string>

#include "home/model/location/location_assets.h"
#include "home/model/locationGlider/glider_layers.h"
#include "pet/view/pomki/pomki_place.h"
#include "platform/controls/clip_binding.h"
#include "platform/core/context.h"
#include "rewards/view/drop/bushDrop/bush_container_view.h"
#include "screens/utils/display/scroll_view.h"

namespace model::location {
class NtfLocationWorldViewClosed;
class NtfLocationWorldViewOpened;
}  // namespace model::location

namespace view::home {

/// The scene of a place, as the home screen shows it.
class ILocationView : public virtual Object {
public:
    virtual const Ref<model::location::LocationAsset>& locationAsset() const = 0;
    /// The scene's layout; `getElement("#rune")` finds what is in it.
    virtual ClipBinding& worldClip() const = 0;
    /// Lends the scene's scrolling to one task at a time.
    virtual const Ref<IScrollView>& worldScroll() const = 0;
    /// "#world_sprite", where all that lives stands: the house, decor, the pet, butterflies. Its
    /// origin is the foot of the house.
    virtual Container* worldSprite() const = 0;
    /// "#house_group", inside of it.
    virtual Container* houseGroup() const = 0;
};

/// The one that is on the screen now. It can be injected by its mediators.
class ICurrentLocationView : public virtual ILocationView {};

/// A scene with a place for what is in its air: leaves, snow.
class ILocationParticlesView : public virtual Object {
public:
    virtual Container* particlesContainer() const = 0;
};

/// What the player's own places and those of friends have in common.
class BaseLocationView : public ICurrentLocationView,
                         public model::locationGlider::IGliderLayers,
                         public drop::IBushContainerView,
                         public ILocationParticlesView {
public:
    /// The ground on which quests put their things.
    static constexpr double PLANT_WIDTH = 1552;
    static constexpr double PLANT_HEIGHT = 1020;

    BaseLocationView(Ref<ClipBinding> scene, Ref<model::location::LocationAsset> location);
    void init() override;

    const Ref<model::location::LocationAsset>& locationAsset() const override { return location_; }
    ClipBinding& worldClip() const override { return *scene_; }
    const Ref<IScrollView>& worldScroll() const override { return scroll_; }
    Container* worldSprite() const override { return element("#world_sprite"); }
    Container* houseGroup() const override { return element("#house_group"); }

    /// Lies on the house and its interiors.
    Container* interiorEffects() const { return interiorEffects_.get(); }
    /// "kit", "sofa" or "lights".
    Container* interiorPlace(const std::string& name) const {
        return element("#" + name + "_place");
    }
    Container* particlesContainer() const override { return element("#particlesContainer"); }
    std::vector<ContainerButton*> bushes() const override;
    Container* gliderContainer() const override { return worldSprite(); }

protected:
    void onDestroy() override;

private:
    Container* element(const std::string& name) const {
        return scene_->getElement<Container>(name);
    }
    void chooseWhatTakesTouches() const;
    void setUpScrolling();

    const Ref<ClipBinding> scene_;
    const Ref<model::location::LocationAsset> location_;
    Ref<IScrollView> scroll_;
    Ref<Container> interiorEffects_;
};

/// A place of the player. Only here the pet is at home.
class UserLocationView final : public BaseLocationView, public pomki::ICharacterPlaceView {
public:
    using BaseLocationView::BaseLocationView;

    Container* characterViewPlace() override { return worldSprite(); }
};

/// The scene of a place at a friend's.
class FriendLocationView final : public BaseLocationView {
public:
    using BaseLocationView::BaseLocationView;
};

/// Tells the world that the player is there.
class LocationViewMediator final : public Mediator {
public:
    explicit LocationViewMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    Ref<ILocationView> view_;
    Ref<model::location::NtfLocationWorldViewOpened> opened_;
    Ref<model::location::NtfLocationWorldViewClosed> closed_;
};

}  // namespace view::home
