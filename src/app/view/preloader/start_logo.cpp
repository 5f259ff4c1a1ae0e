/*
 * Covers the stage with a quad and keeps a picture in the middle of it: init() builds both, and
 * arrange() lays them out then and again after each resize.
 */
#include "app/view/preloader/start_logo.h"

#include "platform/display/images.h"
#include "platform/system/file.h"

namespace view {
namespace {

/// All sizes are made for a screen like this.
constexpr double DESIGN_WIDTH = 2048;
constexpr double DESIGN_HEIGHT = 1536;

Ref<Texture> readTexture(const std::string& path) {
    const File file = File::installation().at(path);
    if (!file.exists()) return Texture::missing(path);
    return Texture::fromPicture(Picture::decode(file.read(), path));
}

}  // namespace

void StartLogo::init() {
    paper_ = make<Quad>(1, 1);
    picture_ = make<Image>(readTexture("asseets/images/1x/start_logo.png"));
    picture_->alignPivot();
    addChild(paper_);
    addChild(picture_);
    stage_->on(DisplayEvent::Type::Resize, this, [this] { arrange(); });
    arrange();
}

void StartLogo::arrange() {
    const double width = stage_->stageWidth();
    const double height = stage_->stageHeight();
    paper_->setWidth(width);
    paper_->setHeight(height);
    picture_->setPosition(width / 2, height / 2);
    // The smaller ratio wins, so that what fits the design size fits the stage in both directions:
    // 1024 by 1536 gives min(0.5, 1) = 0.5.
    picture_->setScale(std::min(width / DESIGN_WIDTH, height / DESIGN_HEIGHT));
}

}  // namespace view
