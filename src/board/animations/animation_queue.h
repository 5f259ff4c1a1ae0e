#pragma once

#include <deque>
#include <functional>

#include "board/package.h"
#include "platform/display/clock.h"
#include "utils/collections/chain.h"
#include "utils/commands/commands.h"
#include "utils/trigger/trigger.h"

namespace view::games {

/// Replays a move. The board resolves it at once and announces each stage; each stage becomes an
/// entry here, and the entries play strictly one after another. Windows, texts and the sequences at
/// a level's start and end wait their turn among them.
///
/// An entry is anything with `start(done)`: an animation, a function (`HandledCommand`), a place
/// that is kept until somebody releases it (`SuspendedCommand`). It may be in the queue once at a
/// time. One that throws counts as done: the board never stays locked behind it.
///
/// Some animations let the next entry begin before their last piece has faded. Until it has, they
/// hold the release: the board keeps the views of what was destroyed.
class AnimationQueue final : public IActiveAnimatable {
public:
    using Callback = std::function<void()>;

    /// Plays at once when nothing else does. `onComplete` is called while the entry still counts as
    /// playing, so what it adds comes before the queue reports that it is empty.
    void add(Ref<ICommand> entry, Callback onComplete = {});
    /// Plays a function in turn.
    void add(Callback function) { add(make<HandledCommand>(std::move(function))); }
    /// Does nothing while an entry plays; without any entry it reports an empty queue.
    void play();
    bool playing() const { return playing_ != nullptr; }

    /// Until the handle is released, destroyed objects stay on the board.
    Ref<ISuspended> suspendAnimationRelease(Object* owner) { return release_->suspend(owner); }
    bool animationReleaseSuspended() const { return release_->triggerValue(); }
    /// True when the queue has run empty and nobody holds the release; false again with the next
    /// entry.
    Ref<ITrigger> animationsReadyToRelease() const { return ready_; }

    /// The queue has run empty. A listener that adds an entry starts it at once.
    Signal<> allAnimationsCompleted;
    /// Nothing plays and nobody holds the release.
    Signal<> animationReleaseUnsuspended;

    void init() override;
    /// Keeps no time: tells the screen's clock whether the board is still moving.
    bool advanceTime(double) override { return playing() || animationReleaseSuspended(); }

protected:
    void onDestroy() override;

private:
    struct Entry {
        Ref<ICommand> command;
        Callback onComplete;
    };

    void playNext();
    void completed(int entry);
    void checkRelease();

    std::deque<Entry> waiting_;
    Ref<ICommand> playing_;
    Callback onComplete_;
    /// The number of the entry that plays. It rises when that is complete, so that nobody reports
    /// twice.
    int entry_ = 0;
    Chain chain_;
    const Ref<SuspendedTrigger> release_ = make<SuspendedTrigger>(true);
    const Ref<Trigger> ready_ = make<Trigger>();
};

using IAnimationQueue = AnimationQueue;

}  // namespace view::games
