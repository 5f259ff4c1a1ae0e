#include "social/view/friends/friend_home_mediators.h"

#include "home/model/interior/interior_assets.h"
#include "utils/binding/value_handle.h"
#include "utils/collections/list_view_wrapper.h"

namespace view::friends {

using model::decor::IDecor;
using model::friends::IFriend;

FriendDecorMediator::FriendDecorMediator(Inject in)
    : scene_(in), friends_(in), placing_(in.injector().create<decor::PlaceDecorImmediately>()) {}

void FriendDecorMediator::init() {
    const Ref<IFriend> visited = friends_->currentFriend();
    if (!visited) return;
    const Ref<IListView> all = visited->decorList();
    for (const Value& each : all->toArray()) add(each.object<IDecor>());
    all->itemAdded().add(
        this, [this](IListView&, const Value& added, int) { add(added.object<IDecor>()); });
    all->itemRemoved().add(
        this, [this](IListView&, const Value& gone, int) { remove(*gone.object<IDecor>()); });
}

void FriendDecorMediator::add(const Ref<IDecor>& decor) {
    if (decor->locationAsset() != scene_->locationAsset()) return;
    const auto view = make<decor::DecorView>(decor, false);
    views_[decor.get()] = view;
    placing_->place(*scene_, view);
}

void FriendDecorMediator::remove(const IDecor& decor) {
    const auto found = views_.find(&decor);
    if (found == views_.end()) return;
    found->second->removeFromParent(true);
    views_.erase(found);
}

void FriendInteriorMediator::init() {
    hold(make<ValueHandle>(friends_, "currentFriend", [this](const Ref<IFriend>& visited) {
        clear();
        if (!visited) return;
        const auto placeOf = [scene = Weak(scene_)](model::interior::InteriorPlace* place) {
            Container* const container = scene->interiorPlace(place->name());
            container->setTouchable(false);  // the bush beside the house can be reached
            return container;
        };
        shown_ = visited->displayInterior(scene_->locationAsset(), placeOf, clock_);
    }));
}

void FriendInteriorMediator::clear() {
    if (shown_) std::exchange(shown_, nullptr)->release();
}

}  // namespace view::friends
