#pragma once

#include <optional>
#include <string>

#include "platform/controls/layout_group.h"
#include "platform/core/context.h"
#include "screens/assets/ui/image_with_shape.h"
#include "screens/utils/geom/rectangle_strategies.h"
#include "services/model/assets/game_assets.h"

namespace assets {

/// A box that shows a loose picture of the game's resources by its name: an item, a friend's photo.
/// It loads in the background while the box is on the stage. `Change` tells that another picture is
/// shown, or none.
class AtlasImageLoader final : public LayoutGroup {
public:
    /// A name, a path or an address. Empty is no picture.
    const std::string& source() const { return source_; }
    void setSource(const std::string& source);
    bool imageLoaded() const { return image_ != nullptr; }

    // ---- How it lies in the box. In the middle, unless said otherwise, and as large as it is.

    void setFit(IRectangleFitStragegy* fit);
    void setAlign(IRectangleAlignStrategy* align);
    /// Makes the box as large as the picture and puts its pivot at this share of it.
    void setImagePivot(std::optional<Point> ratio);
    /// The picture in the box; empty without one.
    Rectangle contentRect() const { return image_ ? image_->parentBounds() : Rectangle(); }

    // ---- What the box needs to load pictures. Its mediator sees to it.

    void setGameAssets(Ref<model::IGameAssets> assets);
    void setShapesList(Ref<ShapesList> shapes) { shapes_ = std::move(shapes); }

    void dispose() override;
    const PropertyTable* properties() const override;

protected:
    Layout::Result arrange(const ViewPort& port) override;

private:
    // For the property table.
    std::string fitName() const { return fit_->name(); }
    void setFitName(const std::string& name) { setFit(RectangleFitStragegy::parse(name)); }
    std::string alignName() const { return align_->name(); }
    void setAlignName(const std::string& name) { setAlign(RectangleAlignStrategy::parse(name)); }

    void clear();
    void load();
    void show(const Ref<Texture>& texture);
    void fitBox();

    std::string source_;
    Ref<model::IGameAssets> gameAssets_;
    Ref<ShapesList> shapes_;
    Ref<model::IImageResource> resource_;
    Ref<ImageWithShape> image_;
    IRectangleFitStragegy* fit_ = RectangleFitStragegy::NONE;
    IRectangleAlignStrategy* align_ = RectangleAlignStrategy::CENTER;
    std::optional<Point> imagePivot_;
};

/// Lets a picture load for as long as its box is on the stage.
class AtlasImageLoaderMediator final : public Mediator {
public:
    explicit AtlasImageLoaderMediator(Inject in)
        : view_(in), shapes_(in.optional()), gameAssets_(in) {}
    void init() override {
        view_->setShapesList(shapes_);
        view_->setGameAssets(gameAssets_);
    }

protected:
    void onDestroy() override {
        view_->setSource({});
        view_->setGameAssets(nullptr);
    }

private:
    Ref<AtlasImageLoader> view_;
    Ref<ShapesList> shapes_;
    Ref<model::IGameAssets> gameAssets_;
};

}  // namespace assets
