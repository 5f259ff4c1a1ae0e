/*
 * Plays one lightning bolt from a blender to its target, with a flare at the far end. The outer
 * animation measures both ends in the top layer, builds the pictures there and runs the bolt and
 * the flare side by side; the inner one changes the bolt's texture, length and opacity on every
 * tick. The pictures stay in the layer, hidden, after the end, so release has to follow to take
 * them out.
 */
#include "board/components/powerups/blender_lightning_animation.h"

#include <algorithm>
#include <cmath>

#include "board/field/game_object_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr const char* LIGHTNING_TEXTURES = "game_m3anim_lightningADD_";
constexpr const char* ITEM_FLARE_TEXTURES = "game_m3anim_flareADD_";
constexpr double FRAME_RATE = 12;

/// The lightning shoots out to its full length, flickers and dies away. Its picture repeats along
/// it, so that a long one looks like a short one.
class BlenderShowHideLighthingAnimation final : public CommandAnimation, public IAnimatable {
public:
    BlenderShowHideLighthingAnimation(IAnimationFactory& factory, Ref<TiledImage> lightning,
                                      double length, double seconds)
        : clock_(factory.clock()),
          frames_(factory.resourceManager().getTextures(LIGHTNING_TEXTURES)),
          lightning_(std::move(lightning)),
          length_(length),
          seconds_(seconds) {}

    void stop() override {
        // Without this the clock would go on ticking a stopped animation.
        clock_.remove(this);
        CommandAnimation::stop();
    }

    void advanceTime(double seconds) override {
        time_ += seconds;
        // Without frames, or with a length of zero seconds, the first tick goes straight to the
        // end, so that show doesn't divide by zero.
        if (time_ < seconds_ && !frames_->empty()) return show(time_ / seconds_);
        // The clock may hold the last reference, and the lines below still use this object.
        const Ref<IAnimation> self = this;
        clock_.remove(this);
        lightning_->setVisible(false);
        complete();
    }

private:
    static constexpr double SHOOTING = 0.15;
    static constexpr double DYING = 0.3;

    void execute() override { clock_.add(this); }

    void show(double share) {
        // At 12 frames a second, 0.5 seconds give frame 6, which in a set of four is frame 2.
        const Ref<Texture>& frame = (*frames_)[size_t(time_ * FRAME_RATE) % frames_->size()];
        lightning_->setTexture(frame);
        // Full length is reached at a share of 0.15, so 0.075 gives half of it. The opacity falls
        // from a share of 0.7 on and is one half at 0.85.
        lightning_->setWidth(length_ * std::min(share / SHOOTING, 1.0));
        lightning_->setAlpha(std::min((1 - share) / DYING, 1.0));
    }

    Clock& clock_;
    FrameClip::Frames frames_;
    Ref<TiledImage> lightning_;
    double length_;
    double seconds_;
    double time_ = 0;
};

}  // namespace

BlenderLightningAnimation::BlenderLightningAnimation(IAnimationFactory& factory,
                                                     GameObjectView& blender,
                                                     GameObjectView& target, bool shine)
    : ParallelAnimation(&factory.clock()),
      factory_(factory),
      blender_(&blender),
      target_(&target),
      shine_(shine) {}

void BlenderLightningAnimation::shineUntilEndOf(CompositeAnimation& bolts) {
    bolts.completeSignal.addOnce(this, [this] { target_->hideHelpImage(); });
}

Point BlenderLightningAnimation::middleOf(const GameObjectView& view) const {
    // Both ends go through this conversion, so that their difference is a true distance and angle
    // in the layer where the bolt is drawn.
    const GameGuiResourceManager& board = factory_.resourceManager();
    return getTargetContainerPosition(*factory_.layers().top,
                                      {board.cellWidth() / 2, board.cellHeight() / 2}, view);
}

void BlenderLightningAnimation::start(Completed onComplete) {
    Container& layer = *factory_.layers().top;
    const Point from = middleOf(*blender_);
    const Point way = middleOf(*target_) - from;

    const FrameClip::Frames frames = factory_.resourceManager().getTextures(LIGHTNING_TEXTURES);
    // Without frames the bolt has no height, and its animation ends on the first tick.
    const double thickness = frames->empty() ? 0 : frames->front()->height();
    lightning_ = make<TiledImage>(nullptr, 0, thickness);
    lightning_->setName(LIGHTNING_TEXTURES);
    lightning_->setBlendMode(BlendMode::Additive);
    // The pivot lies at the middle of the left edge: the bolt turns about the blender's centre and
    // grows away from it.
    lightning_->setPivot(0, thickness / 2);
    lightning_->setRotation(std::atan2(way.y, way.x));
    lightning_->setPosition(from);
    layer.addChild(lightning_);

    // Both middles were measured before this move. It comes between adding the lightning and
    // adding the flare, so that the blender covers the root of the bolt.
    changeContainer(blender_->displayObject(), layer);

    flare_ = factory_.getAnimation(ITEM_FLARE_TEXTURES, false, FRAME_RATE, true);
    flare_->setBlendMode(BlendMode::Additive);
    flare_->setPosition(from + way);
    layer.addChild(flare_);

    // The bolt lasts half as long as the flare: 12 flare frames take 1 second, and the bolt 0.5.
    addAnimation(make<BlenderShowHideLighthingAnimation>(
        factory_, lightning_, std::hypot(way.x, way.y), flare_->numFrames() / FRAME_RATE / 2));
    addAnimation(flare_);
    if (shine_) lightUp();
    completeSignal.addOnce(this, [this] { flare_->setVisible(false); });
    factory_.eventDispatcher().dispatchEvent(GameEventType::ENERGY_SPEND,
                                             GameEventTargetType::BLENDER);
    ParallelAnimation::start(std::move(onComplete));
}

void BlenderLightningAnimation::lightUp() {
    target_->showHelpImage();
    // Showing the help image doesn't ensure that there is one.
    if (DisplayObject* light = target_->helpImage()) light->setAlpha(0.9);
}

void BlenderLightningAnimation::release() {
    // Stops first, so that no running step still uses the pictures taken away below. Both are null
    // if start hasn't run, and null again after a first release.
    stop();
    if (lightning_) std::exchange(lightning_, nullptr)->removeFromParent();
    if (flare_) factory_.releaseAnimation(*std::exchange(flare_, nullptr));
    target_->hideHelpImage();
}

}  // namespace view::games
