/*
 * Each line is a clip from the factory, laid into the layer as soon as it is added, and a serial
 * animation that stretches it, fades it and hides it. The clips are also kept in a list, because
 * hiding a line does not give it back: release() does that for all of them.
 */
#include "board/animations/with_line_animation.h"

#include <cmath>

#include "board/field/game_gui_resource_manager.h"
#include "platform/display/stage.h"

namespace view::games {
namespace {

// A line passes five cells in the time between two waves.
constexpr double SECONDS_PER_CELL = IAnimationFactory::destroysTimeInterval / 5;
constexpr double FADE_TIME = 0.3;
constexpr double THICKNESS = 3;

/// One line grows from where it stands to a cell beyond the screen, and fades.
class ThunderboltLineAnimation final : public SerialAnimation {
public:
    // The line must be on the stage already, since its stage and its parent are used here.
    ThunderboltLineAnimation(const Ref<BaseFrameClip>& line, DirectionType direction,
                             IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()) {
        const Stage& stage = *line->stage();
        const auto [right, down] = moveVector(direction);
        // Lines to the right or down are measured to the far corner, the others to the origin.
        // From x = 300 to the left, with cells of 60 and a layer that is not shifted, this gives
        // (0 - 300) * -1 + 60 = 360, which is six cells.
        const Point corner = line->parent()->globalToLocal(
            right + down > 0 ? Point{stage.stageWidth(), stage.stageHeight()} : Point{});
        const double cell = factory.resourceManager().cellHeight();
        const double distance =
            std::abs((corner.x - line->x()) * right + (corner.y - line->y()) * down + cell);

        line->setScaleX(THICKNESS);
        // With no length the line stays unseen until its delay is over.
        line->setScaleY(0);
        addAnimation(
            &factory.getTweenAnimation(line, distance / cell * SECONDS_PER_CELL)
                 ->animate(Tween::ScaleY, distance / std::max(line->ownBounds().height, 1.0))
                 .before([line] { line->start(); }));
        addAnimation(&factory.getTweenAnimation(line, FADE_TIME)->animate(Tween::Alpha, 0));
        addAnimation(make<HandledCommand>([line] {
            line->stop();
            line->setVisible(false);
        }));
    }
};

}  // namespace

void WithLineAnimation::addLine(const Point& from, DirectionType direction, double delay) {
    const Ref<BaseFrameClip> line = factory_.getAnimation("game_m3anim_line_thunderbolt_", true, 8);
    lines_.push_back(line);
    // A random first frame keeps the lines of a cross from flickering in step.
    line->setCurrentFrame(factory_.random().below(line->numFrames()));
    line->setBlendMode(BlendMode::Additive);
    // The picture of a line points upwards.
    line->alignPivot(0.5, 1);
    line->setRotation(rotation(direction) - rotation(DirectionType::TOP));
    line->setPosition(layer_.globalToLocal(from));
    // Has to come before the animation is made, which looks up the stage through the parent.
    layer_.addChild(line);
    addAnimation(make<ThunderboltLineAnimation>(line, direction, factory_), delay);
}

void WithLineAnimation::addCross(const Point& from) {
    for (const DirectionType side : swapDirections) addLine(from, side);
}

void WithLineAnimation::release() {
    // Stops the tweens before their clips go back. The exchange empties the list first, so a
    // second call gives back no clip twice.
    stop();
    for (const Ref<BaseFrameClip>& each : std::exchange(lines_, {})) {
        factory_.releaseAnimation(*each);
    }
}

}  // namespace view::games
