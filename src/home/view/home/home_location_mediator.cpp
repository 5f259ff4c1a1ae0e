/*
 * Keeps the scene on the home screen in step with the current place and the visited friend. Both
 * bindings end in updateScene(), which asks for the clouds and swaps the scene once they are
 * closed. A place that is shut or disabled is first exchanged for a better one, which comes back
 * through the same binding. The buttons for a visit only change the current friend; the photo, the
 * back key and the scene follow from that.
 */
#include "home/view/home/home_location_mediator.h"

#include <algorithm>

#include "screens/assets/ui/atlas_image_loader.h"
#include "screens/utils/display/sprites.h"
#include "screens/view/application/leave_key.h"
#include "screens/view/effects/presentation_effects.h"
#include "utils/binding/binding_group.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"

namespace view {

using assets::AtlasImageLoader;
using model::friends::IFriend;

HomeLocationMediator::HomeLocationMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      world_(in),
      locations_(in),
      friends_(in),
      clouds_(in),
      clock_(in) {}

void HomeLocationMediator::init() {
    const ui::home_gui& gui = view_->gui();
    gui.close_friend_location_button()->clicked.add(
        this, [this] { friends_->setCurrentFriend(nullptr); });
    gui.next_friend_button()->clicked.add(this, [this] { goToNextFriend(); });
    presentPhoto();
    hold(make<ValueHandle>(friends_, "currentFriend", [this, &gui](const Ref<IFriend>& now) {
        // Dropped on every change, so that going from friend to friend never leaves two back keys
        // at work, and coming home leaves none.
        std::exchange(wayBack_, NoSuspended::INSTANCE)->release();
        if (!now) return;
        wayBack_ =
            make<LeaveKey>(injector_.get<IBackButtonService>(), gui.close_friend_location_button());
    }));
    hold(make<ValueHandle>(world_, "location",
                           [this](const Ref<LocationAsset>& place) { locationChanged(place); }));
    friends_->propertyChangedSignal().add(this, [this] { updateScene(); });
    // Until here updateScene() does nothing, so bindings that report their value while they are
    // being set up can't start a scene; the call below then starts just one.
    ready_ = true;
    updateScene();
}

void HomeLocationMediator::presentPhoto() {
    const ui::home_gui& gui = view_->gui();
    IPresentation* photo = hold(make<Presentation>(
        clock_, Ref(gui.friend_photo_group()), make<SlideEffect>(SlideDirection::FROM_TOP), 0.3));
    photo->hide(true);
    gui.friend_photo()->setMask(make<EllipticMask>(gui.friend_photo()));
    BindingGroup* source = hold(make<BindingGroup>());
    hold(make<ValueHandle>(friends_, "currentFriend", [=, &gui](const Ref<IFriend>& now) {
        gui.store_button()->setScale(now ? 0 : 1);
        gui.next_friend_button()->setScale(now ? 1 : 0);
        gui.close_friend_location_button()->setScale(now ? 1 : 0);
        photo->setVisible(now != nullptr);
        // Without this the photo of the friend visited before could still arrive and replace the
        // new one.
        source->release();
        if (!now) return gui.friend_photo()->setSource({});
        // A friend's photo may become known only later.
        source->connect(gui.friend_photo(), &AtlasImageLoader::setSource).to(now, "photo");
    }));
}

void HomeLocationMediator::goToNextFriend() {
    if (!friends_->currentFriend()) return;
    std::vector<Ref<IFriend>> all = friends_->friendsView().items();
    // Highest level first, and friends of equal level keep their order in the list, so the round
    // reaches each of them. With levels 3, 9 and 7 it goes 9, 7, 3 and back to 9.
    std::ranges::stable_sort(all, std::greater(), [](const auto& each) { return each->level(); });
    const auto visited = std::ranges::find(all, friends_->currentFriend());
    // A friend who is no longer in the list counts as the last, so the round starts again at the
    // front; an empty list ends the visit.
    const bool last = visited == all.end() || visited + 1 == all.end();
    friends_->setCurrentFriend(all.empty() ? nullptr : last ? all.front() : *(visited + 1));
}

void HomeLocationMediator::locationChanged(const Ref<LocationAsset>& location) {
    if (world_->getStatus(location)->opened() && enabled(location)) return updateScene();
    const Ref<LocationAsset> instead = firstFitting();
    // When no place fits better than this one, it is shown although it is shut.
    if (instead == location) return updateScene();
    // The binding of "location" calls this method again with the new place. That place is either
    // good or once more the first that fits, so the second round shows it and stops.
    world_->setLocation(instead);
}

// Three searches, each less strict than the one before: opened and enabled, then only opened, then
// only enabled. Within a search the order of the list decides. It throws when no place is either.
Ref<model::location::LocationAsset> HomeLocationMediator::firstFitting() const {
    const auto opened = [this](const auto& each) { return world_->getStatus(each)->opened(); };
    const auto fits = [this](const auto& each) { return enabled(each); };
    const auto both = [&](const auto& each) { return opened(each) && fits(each); };
    const std::vector<Ref<LocationAsset>>& all = locations_->list();
    auto found = std::ranges::find_if(all, both);
    if (found == all.end()) found = std::ranges::find_if(all, opened);
    if (found == all.end()) found = std::ranges::find_if(all, fits);
    if (found == all.end()) NoMatchError::throwError();
    return *found;
}

bool HomeLocationMediator::enabled(const Ref<LocationAsset>& location) const {
    return world_->getStatus(location)->enabledStatus()->triggerValue();
}

void HomeLocationMediator::updateScene() {
    if (!ready_) return;
    const bool visiting = friends_->currentFriend() != nullptr;
    const Ref<ISuspended> cover = clouds_->request(this);
    // The new request is made before the old one is released, so the clouds have no moment without
    // a request in which they could open.
    std::exchange(cover_, cover)->release();
    onTriggered(this, clouds_->closedStatus(), [this, cover, visiting] {
        if (cover != cover_) return;  // a newer request has taken over
        // Whether it is a visit was settled at the request, while the place is read only now,
        // behind the clouds.
        replaceScene(visiting);
        std::exchange(cover_, NoSuspended::INSTANCE)->release();
    });
}

void HomeLocationMediator::replaceScene(bool visiting) {
    // The old scene leaves the container before the new one is built into it.
    if (scene_) std::exchange(scene_, nullptr)->destroy();
    scene_ = injector_.create<home::LocationScene>(world_->location(), visiting,
                                                   Ref<Container>(view_->gui().world_container()));
}

void HomeLocationMediator::onDestroy() {
    // A request for the clouds may still be waiting, and without this they would stay closed after
    // the screen has gone.
    cover_->release();
    wayBack_->release();
    if (scene_) scene_->destroy();
}

}  // namespace view
