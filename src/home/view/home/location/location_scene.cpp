/*
 * Loads the pictures of one place, builds its scene from them and takes it down again. init() only
 * starts the loading, and build() runs when that is complete. The view and its world sprite are
 * then shared through the injector, whose mappings must be removed before another scene can set
 * its own.
 */
#include "home/view/home/location/location_scene.h"

#include <algorithm>

#include "home/model/location/location_signals.h"

namespace view::home {
namespace {

/// The name under which "#world_sprite" can be injected: the place of all that lives in the scene.
const std::string WORLD_SPRITE = "worldSprite";

}  // namespace

LocationScene::LocationScene(Inject in, Ref<model::location::LocationAsset> location, bool friends,
                             Ref<Container> place)
    : injector_(in.injector()),
      mediators_(in),
      assets_(in),
      resolution_(in),
      logger_(in),
      location_(std::move(location)),
      friends_(friends),
      place_(std::move(place)),
      resources_(in.injector().create<model::display::ScreenResources>()) {}

void LocationScene::init() {
    assets_->addGroup(resources_);
    for (const std::string& each : location_->atlasList) resources_->addAtlasGroup(each);
    resources_->addCompleteHandler(this, [this] { build(); });
    resources_->start();
}

void LocationScene::build() {
    resources_->check();
    scene_ = location_->produceView();
    // Has to be there before mediate(), as mediators may inject it by this name.
    injector_.map<DisplayObject>(WORLD_SPRITE).toValue(Ref(scene_->getElement("#world_sprite")));
    place_->addChild(Ref(scene_->clip()));
    if (friends_) {
        view_ = make<FriendLocationView>(scene_, location_);
    } else {
        view_ = make<UserLocationView>(scene_, location_);
    }
    // The view's mediators can ask for it already, as `ICurrentLocationView`. All others get it as
    // `ILocationView` once its mediators are there.
    injector_.map<ICurrentLocationView>().toValue(view_);
    mediators_->mediate(*view_);
    injector_.map<ILocationView>().toValue(view_);
    hold(resolution_->handle(hold(make<SafeResolutionReciever>(Ref(this), logger_))));
}

void LocationScene::updateResolution(const Resolution& resolution) {
    DisplayObject* root = scene_->clip();
    // The sky is measured in the coordinates of `place_`, so an earlier enlargement would
    // otherwise count in its size.
    root->setScale(1);
    auto* sky = dynamic_cast<Container*>(root)->childByName("sky");
    sky->validate();
    const Rectangle size = sky->bounds(place_.get());
    // The larger ratio covers both directions, and 1 keeps the scene from shrinking. A screen of
    // 1200 by 900 over a sky of 1000 by 800 gives 1.2 and 1.125, so the scale is 1.2.
    root->setScale(
        std::max({1.0, resolution.width / size.width, resolution.height / size.height}));
}

void LocationScene::onDestroy() {
    // Both checks are needed because the scene can be destroyed before its pictures are loaded.
    // The mediators go while the view still lives and `ICurrentLocationView` is still mapped.
    if (view_) {
        injector_.unmap<ILocationView>();
        mediators_->unmediate(*view_);
        injector_.unmap<ICurrentLocationView>();
        view_->destroy();
    }
    if (scene_) {
        scene_->clip()->removeFromParent(true);
        injector_.unmap<DisplayObject>(WORLD_SPRITE);
    }
    assets_->removeGroup(resources_);
    resources_->destroy();
}

}  // namespace view::home
