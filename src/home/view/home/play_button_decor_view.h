#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "platform/display/display_object.h"

namespace view {

/// A view with a play button that events can decorate.
class IPlayButtonDecorView : public virtual Object {
public:
    /// What the button plays.
    virtual const Ref<model::gameLevels::ILevelsSequence>& levelsSequence() const = 0;
    /// Its child "@bounds" says how large the decoration may be.
    virtual Container* decorPlace() const = 0;
};

}  // namespace view
