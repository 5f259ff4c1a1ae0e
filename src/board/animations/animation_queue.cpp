/*
 * Plays commands one after another: the completion of one runs its callback and starts the next.
 * The ready trigger turns false with each added entry and is worked out anew when the queue runs
 * empty or the release trigger signals.
 */
#include "board/animations/animation_queue.h"

#include "platform/core/error.h"

namespace view::games {

void AnimationQueue::init() {
    release_->triggerSignal().add(this, [this] { checkRelease(); });
}

void AnimationQueue::onDestroy() {
    // Makes the number held by the playing command stale, so a late completion changes nothing.
    ++entry_;
    waiting_.clear();
    playing_ = nullptr;
    onComplete_ = nullptr;
}

void AnimationQueue::add(Ref<ICommand> entry, Callback onComplete) {
    if (destroyed()) return;
    waiting_.push_back({std::move(entry), std::move(onComplete)});
    ready_->setTriggerValue(false);
    play();
}

void AnimationQueue::play() {
    if (!playing_) playNext();
}

void AnimationQueue::playNext() {
    chain_.run([this] {
        if (waiting_.empty()) {
            playing_ = nullptr;
            allAnimationsCompleted.dispatch();
            checkRelease();
            return;
        }
        Entry next = std::move(waiting_.front());
        waiting_.pop_front();
        playing_ = next.command;
        onComplete_ = std::move(next.onComplete);
        const int entry = ++entry_;
        const auto done = [self = Weak(this), entry](ICommand&) {
            if (self) self->completed(entry);
        };
        // A failed start counts as completion, or the queue would wait forever.
        if (!uncaught::guard([&] { next.command->start(done); })) completed(entry);
    });
}

void AnimationQueue::completed(int entry) {
    // If entry 4 reports twice, the first report raises the number to 5 and the second is ignored.
    if (entry != entry_) return;
    ++entry_;
    // `playing_` is still set here, so an `add` from the callback only queues.
    if (const Callback call = std::exchange(onComplete_, nullptr)) uncaught::guard(call);
    playNext();
}

void AnimationQueue::checkRelease() {
    ready_->setTriggerValue(!playing() && !animationReleaseSuspended());
    if (ready_->triggerValue()) animationReleaseUnsuspended.dispatch();
}

}  // namespace view::games
