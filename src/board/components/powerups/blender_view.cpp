/*
 * Shows a blender with its idle loop and plays its end, either alone or as a pair that sends a
 * wave over the whole board. A hit pauses the loop first, and the base animation then counts the
 * blender for the goal, throws its coin and explodes it. The pair's animation adds a wave, a sound
 * and a shake around that same routine. It runs the spreading itself, outside the base class's
 * clip, and so has to stop it in release.
 */
#include "board/components/powerups/blender_view.h"

#include <cmath>

#include "board/animations/blast_effects.h"
#include "match3/field/game_field.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace view::games {

void BlenderView::createImage(bool centred) {
    SkeletalComponentView::createImage(centred);
    // There may be no skeleton to animate, and pause makes the same check.
    if (displayAnimation()) playLoop("idle");
}

void BlenderView::pause() {
    if (displayAnimation()) displayAnimation()->pause();
}

std::vector<Ref<Object>> BlenderView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    pause();
    return {};
}

void BlenderBaseDestroyAnimation::play() {
    if (factory_.goalWants(componentName())) countForGoal(componentName());
    // A pair has already made its own sound by the time it gets here, so the usual event is left
    // out for it.
    const bool silent = (node_.swapedCell && !node_.swapedBase) ||
                        node_.destroyerType == DestroyerType::BLENDER_BLENDER;
    if (!silent) dispatchEvent();
    throwRewardCoin();
    explode("destroy");
}

// ---- Two of them.

int DoubleBlenderWaveDestroyAnimation::waveRadius(const GameCell& from) {
    const GameField& board = from.gameField();
    // Reaches from the cell to the farthest corner, its own row and column included. On a board of
    // 9 by 9 a corner cell gives 9 and 9, a distance of 12.7 and so a radius of 13; the middle
    // cell gives 5 and 5 and a radius of 8.
    const int rows = std::max(from.rowIndex() + 1, board.rowCount() - from.rowIndex());
    const int columns = std::max(from.columnIndex() + 1, board.columnCount() - from.columnIndex());
    return static_cast<int>(std::hypot(rows, columns)) + 1;
}

void DoubleBlenderWaveDestroyAnimation::play() {
    wave_ = BlowWaveAnimation::getWave(factory_);
    place(*wave_, *componentView_, *factory_.layers().top);
    sound(GameEventType::DESTROY, "blender_blender");
    shakeBoard(3);
    BlenderBaseDestroyAnimation::play();

    const int radius = waveRadius(*node_.cell);
    // The time grows with the radius, so the wave moves at the same speed from whatever cell it
    // starts.
    const double seconds = IAnimationFactory::destroysTimeInterval * radius * 1.1;
    spreading_ = factory_.getParallelAnimation(
        {make<BlowWaveAnimation>(wave_, radius, false, factory_, seconds, easing::linear),
         &factory_.getTweenAnimation(componentView_->displayObject(), seconds)
              ->animate(Tween::Scale, 2)});
    spreading_->start();
}

void DoubleBlenderWaveDestroyAnimation::release() {
    // The spreading stops before the wave it drives is released. Each pointer is emptied as it is
    // used, so a second call, or one without play, skips both steps.
    if (spreading_) std::exchange(spreading_, nullptr)->stop();
    if (wave_) std::exchange(wave_, nullptr)->release();
    BlenderBaseDestroyAnimation::release();
}

}  // namespace view::games
