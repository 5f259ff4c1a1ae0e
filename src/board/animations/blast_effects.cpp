/*
 * Shows what a blast does besides clearing cells: a ring that grows or closes in, a light under
 * one cell and a jolt of the whole board. The ring is a series of tweens that its user starts and
 * may wait for, while the light hands its series to the factory and reports completion at once.
 * The shake listens for requests from init() on, but is on the clock only while jolts are queued:
 * shake() fills the queue, and advanceTime() takes one off each tick.
 */
#include "board/animations/blast_effects.h"

#include <algorithm>

#include "board/field/game_field_view.h"

namespace view::games {
namespace {

constexpr double FLASH_SHOW_TIME = 0.2;
constexpr double FLASH_HIDE_TIME = 0.3;

/// By the power of the blast, from 1.
constexpr double AMPLITUDES[] = {6, 8, 10};

/// The way of a jolted board, once into each corner.
constexpr Point PATTERN[] = {
    {1, -1},  {0.5, -0.5},  {0, -1}, {0.5, -0.5},  {1, 0},  {0.5, -0.5},  {0, 0},
    {-1, -1}, {-0.5, -0.5}, {-1, 0}, {-0.5, -0.5}, {0, -1}, {-0.5, -0.5}, {0, 0},
    {-1, 1},  {-0.5, 0.5},  {0, 1},  {-0.5, 0.5},  {-1, 0}, {-0.5, 0.5},  {0, 0},
    {1, 1},   {0.5, 0.5},   {0, 1},  {0.5, 0.5},   {1, 0},  {0.5, 0.5},   {0, 0},
};

}  // namespace

BlowWaveAnimation::BlowWaveAnimation(const Ref<DisplayObject>& wave, int level, bool reverse,
                                     IAnimationFactory& factory, double seconds, Easing curve)
    : SerialAnimation(&factory.clock()) {
    // Scales are relative to the picture's own width, so `point` shrinks it to one unit; a width
    // below 1 counts as 1, which avoids a division by zero. With a picture 200 wide, cells of 70
    // and level 1, `whole` is 3 * 70 / 200 = 1.05: the ring ends three cells across, its own and
    // one on either side.
    const double point = 1 / std::max(wave->ownBounds().width, 1.0);
    const double whole = (2 * level + 1) * factory.resourceManager().cellWidth() * point;
    wave->setScale(reverse ? whole : point);
    wave->setAlpha(reverse ? 0.2 : 1);
    addAnimation(&factory.getTweenAnimation(wave, seconds, std::move(curve))
                      ->animate(Tween::Scale, reverse ? point : whole)
                      .animate(Tween::Alpha, 1));
    if (!reverse) addAnimation(&factory.getTweenAnimation(wave, 0.1)->animate(Tween::Alpha, 0));
}

Ref<BoardImage> BlowWaveAnimation::getWave(IAnimationFactory& factory) {
    Ref<BoardImage> wave = factory.resourceManager().getImage("game_m3anim_additional_bomb_wave");
    wave->setBlendMode(BlendMode::Additive);
    return wave;
}

ShowGameCellBlowShineAnimation::ShowGameCellBlowShineAnimation(GameCellView& cellView,
                                                               IAnimationFactory& factory)
    : cellView_(&cellView), factory_(factory) {}

void ShowGameCellBlowShineAnimation::execute() {
    const Ref<BaseFrameClip> light = &cellView_->blowShineView();
    const auto fade = [&](double alpha, double seconds) -> Ref<ICommand> {
        return &factory_.getTweenAnimation(light, seconds)->animate(Tween::Alpha, alpha);
    };
    const auto hide = make<HandledCommand>([light] {
        light->stop();
        light->setVisible(false);
    });
    light->setVisible(true);
    // The film itself is a step of the series, so the light fades out only after it has reported
    // its end. Alpha isn't set beforehand: the first fade rises from whatever is there.
    factory_.playEffect(*light, factory_.getSerialAnimation({fade(1, FLASH_SHOW_TIME), light,
                                                             fade(0, FLASH_HIDE_TIME), hide}));
    complete();
}

GameFieldBlowShakeAnimation::GameFieldBlowShakeAnimation(GameFieldView& board,
                                                         IAnimationFactory& factory)
    : board_(&board.rootContainer()), factory_(factory) {}

void GameFieldBlowShakeAnimation::init() {
    requests_ = factory_.signals().get<NtfGameFieldBlowShakeRequest>().add(
        this, [this](int power) { shake(power); });
}

void GameFieldBlowShakeAnimation::shake(int power) {
    const double amplitude = AMPLITUDES[std::clamp(power, 1, 3) - 1];
    // The queue goes back to its full 28 jolts, and those still to come keep their strength if it
    // is greater. With 10 jolts of 10 left, a blast of power 1 leaves these as they are and adds
    // 18 of 6. `next_` stays, so the board goes on along its way without a leap.
    jolts_.resize(std::size(PATTERN));
    for (double& each : jolts_) each = std::max(each, amplitude);
    factory_.clock().add(this);
}

void GameFieldBlowShakeAnimation::advanceTime(double) {
    if (jolts_.empty()) {
        // A prolonged shake can end in the middle of the pattern, so the board is put back
        // explicitly before the clock lets go.
        moveTo({});
        next_ = 0;
        factory_.clock().remove(this);
        return;
    }
    moveTo(PATTERN[next_] * jolts_.front());
    jolts_.pop_front();
    next_ = (next_ + 1) % std::size(PATTERN);
}

void GameFieldBlowShakeAnimation::moveTo(const Point& offset) {
    // Moves by the difference to the last offset, so that positions set by others in the meantime
    // survive. From {6, -6} to {3, -3}, both containers go by {-3, 3}.
    const Point way = offset - std::exchange(offset_, offset);
    for (Container* each : {board_.get(), factory_.layers().all}) {
        each->setPosition(each->x() + way.x, each->y() + way.y);
    }
}

}  // namespace view::games
