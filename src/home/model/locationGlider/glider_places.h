#pragma once

#include <functional>
#include <vector>

#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/package.h"

// Where butterflies fly and rest. Their places are (x, y, h): `x` and the line on the ground `y`
// are those of the scene, `h` is the height above that line.

namespace model::locationGlider {

/// A point at which a butterfly can fly, and on which it may sit.
class IGliderTarget : public virtual Object {
public:
    virtual double gliderTargetX() const = 0;
    virtual double gliderTargetY() const = 0;
    virtual double gliderTargetH() const = 0;
    /// Whether it can sit there.
    virtual bool isGliderTargetPlaceble() const = 0;
    /// Whether it can be chosen, and kept, now.
    virtual bool isGliderTargetAvaliable() const = 0;
};

/// A view with such points: a flower, a bench. Each brings a butterfly with it.
class IGliderPlace : public virtual Object {
public:
    virtual DisplayObject* gliderPlaceView() = 0;
    /// Those that there are at the moment.
    virtual std::vector<Ref<IGliderTarget>> gliderPlacePoints() = 0;
};

/// Collects the places that are on the stage already.
class GliderPlacesRequest final : public virtual Object {
public:
    void register_(IGliderPlace* place) { places.emplace_back(place); }
    std::vector<Ref<IGliderPlace>> places;
};
class NtfRequestGliderPlaces final : public Notice<GliderPlacesRequest&> {};
class NtfGliderPlaceAdded final : public Notice<IGliderPlace&> {};
class NtfGliderPlaceRemoved final : public Notice<IGliderPlace&> {};

/// Makes a place known while it is on the stage.
class GliderPlaceMediator final : public Mediator {
public:
    explicit GliderPlaceMediator(Inject in) : place_(in), request_(in), added_(in), removed_(in) {}
    void init() override;

protected:
    void onDestroy() override { removed_->call(*place_); }

private:
    Ref<IGliderPlace> place_;
    Ref<NtfRequestGliderPlaces> request_;
    Ref<NtfGliderPlaceAdded> added_;
    Ref<NtfGliderPlaceRemoved> removed_;
};

/// All places of a scene, as they come and go.
class GliderPlacesCollection final : public virtual Object {
public:
    using Filter = std::function<bool(const IGliderTarget&)>;

    explicit GliderPlacesCollection(Inject in) : request_(in), added_(in), removed_(in) {}
    void init() override;

    ListOf<IGliderPlace> places() const { return places_; }
    /// Any of the points that are free now and pass the filter; null when none does.
    Ref<IGliderTarget> findTarget(const Filter& filter) const;

private:
    Ref<NtfRequestGliderPlaces> request_;
    Ref<NtfGliderPlaceAdded> added_;
    Ref<NtfGliderPlaceRemoved> removed_;
    const Ref<ViewedArrayList> places_ = make<ViewedArrayList>();
};

class LocationGliderConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::locationGlider
