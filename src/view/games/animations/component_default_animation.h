#pragma once

#include "model/games/components/game_component_params.h"
#include "platform/display/display_object.h"
#include "view/games/animations/core/animation.h"

namespace view::games {

/// What moves on a board object while nothing happens. Its view gets it from the animation factory,
/// shows and starts it, and gives it back there.
///
/// It waits in the pool under the name of its display object: that of its kind, or the id of one
/// variant. One without a name serves one object only.
class IComponentDefaultAnimation : public virtual IAnimation {
public:
    virtual DisplayObject& displayObject() = 0;
    /// It is about to serve this object.
    virtual void updateFromComponentParams(const GameComponentParams&) {}
};

}  // namespace view::games
