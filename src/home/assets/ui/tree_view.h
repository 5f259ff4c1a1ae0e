#pragma once

#include "home/model/locationExoFruits/exo_fruits.h"

namespace assets {

/// A fruit tree in a scene. Only its twigs, the buttons named "@fruit_place", take touches: what
/// lies behind the leaves can be reached through them.
class TreeView final : public Container {
public:
    /// Lets the fruits of a place hang here, until the handle is released.
    Ref<ISuspended> registerFruitPlaces(const Ref<model::location::LocationAsset>& location,
                                        model::locationExoFruits::IExoFruitsFacade& fruits);

protected:
    void childAdded(DisplayObject& child) override;
};

}  // namespace assets
