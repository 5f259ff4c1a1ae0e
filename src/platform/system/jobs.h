#pragma once

#include <functional>
#include <future>
#include <memory>
#include <type_traits>

#include "platform/core/object.h"

/// Work that other threads do while the game goes on: decoding pictures and sounds, reading files.
///
/// The work must touch nothing shared, no `Object` above all. Its result comes back to the loop's
/// thread, where `done` takes it as a future that is ready: `get()` gives the result or throws what
/// the work threw.
///
///     Jobs::start(
///         this, [path] { return decode(path); },
///         [this](std::future<Picture> picture) { show(picture.get()); });
class Jobs {
public:
    enum class Urgency {
        Normal,
        /// It begins when nothing else waits.
        Background,
    };

    /// An owner that ends meanwhile never hears of the result, but the work is done all the same.
    /// Releasing the handle also leaves out work that hasn't begun.
    template <class Work, class Done>
    static Ref<ISuspended> start(Object* owner, Work work, Done done,
                                 Urgency urgency = Urgency::Normal) {
        using Result = std::invoke_result_t<Work&>;
        auto task = std::make_shared<std::packaged_task<Result()>>(std::move(work));
        return add(
            owner, urgency, [task] { (*task)(); },
            [task, done = std::move(done)]() mutable { done(task->get_future()); });
    }

    /// Hands finished results to those who wait for them, one turn each, for the frame loop.
    static void deliver();
    /// Waits until no work is left; `deliver()` then has all results.
    static void finish();

private:
    static Ref<ISuspended> add(Object* owner, Urgency urgency, std::function<void()> work,
                               std::function<void()> done);
};
