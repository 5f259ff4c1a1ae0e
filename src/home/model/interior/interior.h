#pragma once

#include <map>
#include <string>
#include <vector>

#include "home/model/interior/interior_assets.h"
#include "platform/core/context.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "utils/collections/viewed_array_list.h"

namespace model::dataStorage {
class DataStorage;
struct UserInteriorPlaceRecord;
}  // namespace model::dataStorage

// What stands in and around the house of a place: the player chooses it, as often as he likes.

namespace model::interior {

/// An interior that is shown. Releasing takes it away at once.
class IInteriorDisplayHandle : public virtual ISuspended {
public:
    virtual Ref<ITrigger> loaded() const = 0;
    /// Takes the interior away with the effect that its record names. The result comes when it has
    /// gone.
    virtual Ref<IAsyncResult> releaseWithEffect() = 0;
};

/// One thing that can stand in one place of a house.
class InteriorFromAsset final : public virtual Object {
public:
    InteriorFromAsset(Ref<InteriorAsset> asset,
                      Ref<displayAnimation::IDisplayAnimationsFactory> animations)
        : asset_(std::move(asset)), animations_(std::move(animations)) {}

    const std::string& name() const { return asset_->name(); }
    const Ref<location::LocationAsset>& location() const { return asset_->location; }
    InteriorPlace* place() const { return asset_->place; }
    /// It is there by itself when the player has chosen nothing.
    bool sticky() const { return asset_->sticky; }
    Ref<displayImage::IImage> image() const { return asset_->image(); }

    Ref<IInteriorDisplayHandle> display(Container* container, const EffectScene& scene) const;
    /// Like `display`, but the interior comes into view with the effect that its record names.
    Ref<IInteriorDisplayHandle> displayWithEffect(Container* container,
                                                  const EffectScene& scene) const;

private:
    const Ref<InteriorAsset> asset_;
    const Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
};
using IInterior = InteriorFromAsset;

/// The player has tapped a thing in his house.
class NtfInteriorClicked final : public Notice<const Ref<IInterior>&> {};

/// What the player has chosen for one place of one house, and from what. Tells of
/// "selectedInterior".
class LocationInteriorPlace final : public ObservableObject {
public:
    using Row = dataStorage::UserInteriorPlaceRecord;

    LocationInteriorPlace(Inject in, Ref<location::LocationAsset> location, InteriorPlace* place);
    void init() override;

    const Ref<location::LocationAsset>& location() const { return location_; }
    InteriorPlace* place() const { return place_; }

    /// Null while nothing is chosen.
    const Ref<IInterior>& selectedInterior() const { return selected_; }
    /// False for what is chosen already or isn't to be had.
    bool selectInterior(const Ref<IInterior>& interior);

    /// Those that the story has brought so far.
    ListOf<IInterior> interiorListView() const { return available_; }
    std::vector<Ref<IInterior>> interiorList() const { return interiorListView().items(); }

    const PropertyTable* properties() const override;

private:
    /// Chooses anew when the story has brought or taken interiors.
    void validate();
    void select(const Ref<IInterior>& interior);

    const Ref<location::LocationAsset> location_;
    InteriorPlace* const place_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<InteriorAssetsList> assets_;
    Ref<displayAnimation::IDisplayAnimationsFactory> animations_;

    Ref<Row> row_;
    const Ref<SuspendedList> available_ = make<SuspendedList>();
    Ref<IInterior> selected_;
};
using ILocationInteriorPlace = LocationInteriorPlace;

/// The houses of all places.
class LocationInterior final : public virtual Object {
public:
    explicit LocationInterior(Inject in) : injector_(in.injector()) {}

    Ref<ILocationInteriorPlace> interiorList(const Ref<location::LocationAsset>& location,
                                             InteriorPlace* place);

private:
    Injector& injector_;
    std::map<std::string, Ref<ILocationInteriorPlace>> places_;
};
using ILocationInterior = LocationInterior;

class InteriorConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::interior
