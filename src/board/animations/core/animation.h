#pragma once

#include "board/releasable.h"
#include "utils/commands/commands.h"

namespace view::games {

/// Everything that moves on the board. `start(onComplete)` begins it, and at its end it calls
/// `onComplete` once, with itself; `stop()` halts it without a word. Commands of other parts (a
/// window that waits its turn, a function) mix with animations wherever these are played.
class IAnimation : public virtual ICommand, public virtual IReleasable {
public:
    /// Makes it ready for its pool, or lets go of what it holds.
    void release() override {}
};

/// The base of animations that say themselves when they are done.
class CommandAnimation : public commands::Command, public virtual IAnimation {};

}  // namespace view::games
