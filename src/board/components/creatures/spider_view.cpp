/*
 * Moves a spider between its states and throws its web. The states change in enter, which stops
 * the idle clock and then picks the animation for the new state; setState goes there only if the
 * state differs. The throw is a series put together at its start: the swing, the flight, the
 * shrinking of the web together with the chain's appearance, and the release of the web's picture.
 */
#include "board/components/creatures/spider_view.h"

#include "board/animations/animation_factory.h"
#include "board/field/game_field_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

/// Seconds that the web takes for each cell of its way.
constexpr double WEB_TIME = 0.09;
/// From the middle of the spider's cell to where the web comes out.
constexpr Point SPINNERET = {0, -35};

class ActivateSpiderAnimation final : public CommandAnimation {
public:
    explicit ActivateSpiderAnimation(Ref<SpiderView> spider) : spider_(std::move(spider)) {}

private:
    void execute() override {
        // The spider goes back to DEFAULT only if it is still ACTIVATED, since a stun that came in
        // meanwhile must stay. The command is held weakly, so the spider can settle even if the
        // command has gone by then.
        spider_->setState(SpiderState::ACTIVATED, [self = Weak(this), spider = spider_.get()] {
            if (self) self->complete();
            if (spider->currentState() == SpiderState::ACTIVATED) {
                spider->setState(SpiderState::DEFAULT);
            }
        });
    }

    Ref<SpiderView> spider_;
};

}  // namespace

void SpiderView::createImage(bool centred) {
    SkeletalCreatureView::createImage(centred);
    if (!animationFactory()) return;
    const bool stunned = static_cast<Spider&>(component()).state() == SpiderState::THUNDERSTRUCK;
    // Calls enter and not setState: state_ begins as DEFAULT, so setState would see no change and
    // neither the animation nor the idle clock would start.
    enter(stunned ? SpiderState::THUNDERSTRUCK : SpiderState::DEFAULT, {});
}

std::string SpiderView::animation(const std::string& name) const {
    return name + std::to_string(component().params().level);
}

void SpiderView::setState(SpiderState state, Callback onComplete) {
    if (state != state_) return enter(state, std::move(onComplete));
    if (onComplete) onComplete();
}

void SpiderView::enter(SpiderState state, Callback onComplete) {
    const SpiderState before = std::exchange(state_, state);
    stopIdling();
    switch (state) {
        case SpiderState::DEFAULT:
            startIdling(5);
            if (before != SpiderState::THUNDERSTRUCK) return playIdle(std::move(onComplete));
            return playOnce(animation("busy2idle"), [this, onComplete] {
                // The stir follows only if no other state came during the recovery, and the caller
                // isn't made to wait for it.
                if (state_ == SpiderState::DEFAULT) playIdle();
                if (onComplete) onComplete();
            });
        case SpiderState::ACTIVATED:
            return playOnce(animation("attack"), std::move(onComplete));
        case SpiderState::THUNDERSTRUCK:
            playLoop(animation("busy"));
            if (onComplete) onComplete();
    }
}

CreateChainBySpiderAnimation::CreateChainBySpiderAnimation(GameComponentView& chain,
                                                           Ref<IAnimation> appearance,
                                                           const GameComponent& spider,
                                                           IAnimationFactory& factory)
    : SerialAnimation(&factory.clock()),
      chain_(&chain),
      appearance_(std::move(appearance)),
      spider_(static_cast<SpiderView*>(
          factory.board().getCellView(*spider.cell()).getComponentView(spider))),
      factory_(factory) {}

void CreateChainBySpiderAnimation::start(Completed onComplete) {
    GameGuiResourceManager& pictures = factory_.resourceManager();
    Container& layer = *factory_.layers().top;
    const Point middle{pictures.cellWidth() / 2, pictures.cellHeight() / 2};
    const Point from = getTargetContainerPosition(layer, middle + SPINNERET, *spider_);
    const Point to = getTargetContainerPosition(layer, middle, *chain_);
    const Point way = to - from;

    const Ref<BoardImage> web = pictures.getComponentImage("spider_web", false);
    // With the pivot in the middle of the right edge, that end of the web leads and lands on the
    // target once the picture is turned along its way.
    web->alignPivot(1, 0.5);
    web->setScale(0);
    web->setTouchable(false);
    web->setRotation(std::atan2(way.y, way.x));
    web->setPosition(from);
    layer.addChild(web);

    const auto tween = [&](double seconds) { return factory_.getTweenAnimation(web, seconds); };
    // The time grows with the distance: a way of three cell widths takes 0.27 seconds, while the
    // web reaches full size in 0.09.
    const double flight = way.length() / pictures.cellWidth() * WEB_TIME;
    addAnimation(make<ActivateSpiderAnimation>(spider_));
    addAnimation(factory_.getParallelAnimation(
        {&tween(WEB_TIME)->animate(Tween::Scale, 1),
         &tween(flight)->animate(Tween::X, to.x).animate(Tween::Y, to.y)}));
    addAnimation(factory_.getParallelAnimation(
        {&tween(WEB_TIME / 2)->animate(Tween::Scale, 0), appearance_}));
    // Comes last, as the web must still be there while it shrinks.
    addAnimation(make<HandledCommand>([web] { web->release(); }));
    SerialAnimation::start(std::move(onComplete));
}

}  // namespace view::games
