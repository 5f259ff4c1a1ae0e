#pragma once

#include "home/model/decor/decor_list.h"
#include "home/view/decor/decor_view.h"
#include "home/view/home/location/location_view.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/sound/sound_system.h"
#include "screens/view/application/application_view.h"
#include "screens/view/screen/screen_working_status.h"

// How decor comes and goes. What moves the camera waits for its turn among all that happens on the
// screen, and runs on the application's clock: a scene that is left midway holds up nobody.

namespace view::decor {

/// Brings a view into its scene. What is new is looked at first, and announced once it has landed
/// and no window hides it.
class PlaceDecorImmediately final : public virtual Object {
public:
    explicit PlaceDecorImmediately(Inject in);
    void place(home::ILocationView& scene, const Ref<DecorView>& view);

private:
    void focus(home::ILocationView& scene, const Ref<DecorView>& view);
    void grow(const Ref<DecorView>& view);

    Ref<model::decor::NtfDecorViewPlaced> placed_;
    Ref<IApplicationView> application_;
    Ref<IScreenWorkingStatus> working_;
    Ref<model::display::IAsyncScreenTasksQueue> tasks_;
};

/// Brings in scenery that the story puts into the world, when its turn among the tasks of the
/// screen has come. What the story has taken back by then isn't shown.
class PlaceDecor final : public IAsyncQueueTask {
public:
    PlaceDecor(Ref<PlaceDecorImmediately> placing, Ref<home::ILocationView> scene,
               Ref<model::decor::IDecorList> decor, Ref<DecorView> view)
        : placing_(std::move(placing)),
          scene_(std::move(scene)),
          decor_(std::move(decor)),
          view_(std::move(view)) {}

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return 28; }
    std::string toString() const override;

private:
    const Ref<PlaceDecorImmediately> placing_;
    const Ref<home::ILocationView> scene_;
    const Ref<model::decor::IDecorList> decor_;
    const Ref<DecorView> view_;
};

/// Scrolls the world until something in it is in sight, then lets another task begin.
class ScrollToDecor final : public IAsyncQueueTask {
public:
    ScrollToDecor(Ref<IScrollView> scroll, Ref<DisplayObject> view, Ref<Clock> clock,
                  Ref<IAsyncQueueTask> task)
        : scroll_(std::move(scroll)),
          view_(std::move(view)),
          clock_(std::move(clock)),
          task_(std::move(task)) {}

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return task_->priority(); }
    std::string toString() const override { return "ScrollToDecor(" + task_->toString() + ")"; }

private:
    void scroll(const Ref<IScrollHandle>& world, const Ref<ISuspended>& done);

    const Ref<IScrollView> scroll_;
    const Ref<DisplayObject> view_;
    const Ref<Clock> clock_;
    const Ref<IAsyncQueueTask> task_;
};

/// Makes the task by which decor leaves, and takes its view away in the end.
class RemoveDecor final : public virtual Object {
public:
    explicit RemoveDecor(Inject in);
    void remove(const Ref<DecorView>& view, model::decor::IDecorDisplay& display);

private:
    Ref<IAsyncQueueTask> detonation(const Ref<DecorView>& view) const;

    Ref<home::ICurrentLocationView> scene_;
    Ref<IApplicationView> application_;
    Ref<IScreenWorkingStatus> working_;
    Ref<model::display::IAsyncScreenTasksQueue> tasks_;
    Ref<model::displayAnimation::IDisplayAnimationsFactory> figures_;
    Ref<model::sound::ISoundSystem> sounds_;
};

}  // namespace view::decor
