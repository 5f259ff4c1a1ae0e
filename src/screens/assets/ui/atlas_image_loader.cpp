/*
 * Shows one picture, named by `source_`, inside a box. A new name, or the first assets to arrive,
 * leads to `load`, which drops the old picture, asks for a resource and leaves the rest to its
 * complete handler. Once there is a texture, `show` makes the child image and dispatches `Change`.
 * `arrange` then places that image by the fit and align strategies. `resource_` says which request
 * counts: answers to earlier ones are ignored.
 */
#include "screens/assets/ui/atlas_image_loader.h"

namespace assets {

void AtlasImageLoader::setSource(const std::string& source) {
    if (source_ == source) return;
    source_ = source;
    // Without assets the name is only kept; `setGameAssets` loads it later.
    if (gameAssets_) load();
}

void AtlasImageLoader::setGameAssets(Ref<model::IGameAssets> assets) {
    if (gameAssets_ == assets) return;
    gameAssets_ = std::move(assets);
    // A resource already asked for is kept when the assets change. Taking the assets away clears
    // nothing, which is why the mediator empties the source first.
    if (gameAssets_ && !resource_) load();
}

void AtlasImageLoader::clear() {
    if (image_) std::exchange(image_, nullptr)->removeFromParent(true);
    if (resource_) std::exchange(resource_, nullptr)->release();
}

void AtlasImageLoader::load() {
    clear();
    // Reached after `clear`, so an emptied name also takes the old picture away.
    if (source_.empty()) {
        dispatch(DisplayEvent::Type::Change);
        return;
    }
    const auto optional = [](const model::ResourceParam& param) { return param.asOptional(); };
    resource_ = gameAssets_->assets().imageFileMap(*gameAssets_, source_, optional);
    resource_->addCompleteHandler(this, [this, loaded = resource_.get()] {
        // Another one may be wanted by now.
        if (loaded == resource_.get() && loaded->texture()) show(loaded->texture());
    });
}

void AtlasImageLoader::show(const Ref<Texture>& texture) {
    // "items/sword.png" gives "sword.png". Without a slash `rfind` returns `npos`, and adding 1
    // wraps to 0, so the whole name is kept.
    image_ = make<ImageWithShape>(texture, source_.substr(source_.rfind('/') + 1));
    image_->setIncludeInLayout(false);
    // Shapes are looked up just here, so they must be set before the picture arrives; a later list
    // doesn't reach it.
    if (shapes_) image_->takeShape(*shapes_);
    addChild(image_);
    fitBox();
    dispatch(DisplayEvent::Type::Change);
}

// ---- Its place.

void AtlasImageLoader::setFit(IRectangleFitStragegy* fit) {
    fit_ = fit;
    invalidate();
}

void AtlasImageLoader::setAlign(IRectangleAlignStrategy* align) {
    align_ = align;
    invalidate();
}

void AtlasImageLoader::setImagePivot(std::optional<Point> ratio) {
    imagePivot_ = ratio;
    fitBox();
}

void AtlasImageLoader::fitBox() {
    if (!image_ || !imagePivot_) return;
    const Ref<Texture>& texture = image_->texture();
    // The size is scaled but the pivot isn't: a texture 200 wide at scale 0.5 makes the box 100
    // wide, while a ratio of 0.5 puts the pivot at 100.
    setWidth(texture->width() * scaleX());
    setHeight(texture->height() * scaleY());
    setPivot(texture->width() * imagePivot_->x, texture->height() * imagePivot_->y);
}

Layout::Result AtlasImageLoader::arrange(const ViewPort& port) {
    // Passing 0 as the content size keeps the picture from having a say in the size of the box.
    const Rectangle box{0, 0, port.widthFor(0), port.heightFor(0)};
    if (image_) {
        const Ref<Texture>& texture = image_->texture();
        // First the size, then the place. With the default strategies a picture of 40 by 20 in a
        // box of 100 by 100 lies at (30, 40).
        const Rectangle place =
            align_->apply(box, fit_->apply(box, {0, 0, texture->width(), texture->height()}));
        image_->setPosition(place.x, place.y);
        image_->setWidth(place.width);
        image_->setHeight(place.height);
    }
    return {box.width, box.height, box.width, box.height};
}

void AtlasImageLoader::dispose() {
    if (disposed()) return;
    clear();
    LayoutGroup::dispose();
}

// ---- By name.

const PropertyTable* AtlasImageLoader::properties() const {
    using T = AtlasImageLoader;
    static const PropertyTable table = PropertyTable(LayoutGroup::properties())
                                           .add<&T::source, &T::setSource>("source")
                                           .add<&T::fitName, &T::setFitName>("fit")
                                           .add<&T::alignName, &T::setAlignName>("align");
    return &table;
}

}  // namespace assets
