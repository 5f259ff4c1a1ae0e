#include "story/model/questTasksHelper/show_in_scene.h"

#include "home/view/decor/decor_animations.h"
#include "platform/core/time.h"
#include "platform/display/stage.h"
#include "screens/model/display/clounds.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasksHelper {
namespace {

bool isInSight(const DisplayObject& thing) {
    const Stage& stage = *thing.stage();
    const Rectangle screen{0, 0, stage.stageWidth(), stage.stageHeight()};
    const Rectangle place = thing.bounds(&stage);
    return screen.contains({place.x, place.y}) &&
           screen.contains({place.x + place.width, place.y + place.height});
}

void scrollTo(Injector& injector, const std::string& name, const Ref<ISuspended>& done) {
    // He may have gone elsewhere.
    if (!injector.has<view::home::ICurrentLocationView>()) return done->release();
    const auto scene = injector.get<view::home::ICurrentLocationView>();
    const Ref<DisplayObject> thing = scene->worldClip().clip()->findByName(name);
    if (!thing || isInSight(*thing)) return done->release();
    make<view::decor::ScrollToDecor>(scene->worldScroll(), thing,
                                     injector.get<view::IApplicationView>()->clock(),
                                     make<CompletedAsyncQueueTask>(0))
        ->start(done);
}

}  // namespace

void showInScene(Injector& injector, Object& owner, const std::string& thing,
                 std::function<void()> then) {
    const auto done = make<SuspendedWithCallback>([owner = Weak(&owner), then = std::move(then)] {
        if (owner && then) then();
    });
    // The change of the scene begins with the next turn.
    Timers::once(&owner, 0, [&injector, &owner, thing, done] {
        onTriggered(&owner, injector.get<display::IClounds>()->clearStatus(),
                    [&injector, thing, done] { scrollTo(injector, thing, done); });
    });
}

}  // namespace model::questTasksHelper
