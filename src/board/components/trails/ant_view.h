#pragma once

#include "board/animations/component_default_animation.h"
#include "board/animations/core/composite_animations.h"
#include "board/components/game_component_view.h"
#include "match3/components/trails/ant_trail.h"

namespace view::games {

enum class AntState : uint8_t { DEFAULT, MOVE };

/// The ant itself: it treads on the spot, or runs.
class AntAnimation final : public ComponentStatesAnimation {
public:
    AntAnimation(const GameComponentParams& params, IAnimationFactory& factory, bool centred = true)
        : ComponentStatesAnimation(params.componentType, FILMS, factory, centred) {}

    void setState(AntState state, std::function<void()> onComplete = {}) {
        showFilm(static_cast<size_t>(state), std::move(onComplete));
    }
    void updateFromComponentParams(const GameComponentParams&) override {
        setState(AntState::DEFAULT);
    }

private:
    static constexpr Film FILMS[] = {{"default", true, 6}, {"move", true, 24}};
};

using IAntAnimation = AntAnimation;

/// An ant under the item that it carries. It looks along its road. Its head and the arms that hold
/// the load are drawn above that, and so in another layer.
class AntView final : public SpecialCellGameComponentView {
public:
    explicit AntView(const GameComponentViewParams& params)
        : SpecialCellGameComponentView(params, false, true) {}

    DisplayObject* displayObject() const override { return ant(); }
    bool hasOnMoveStartAction() const override { return true; }
    bool hasOnCompleteMoveAction() const override { return true; }
    void onMoveStartAction(Callback = {}) override { ant()->setState(AntState::MOVE); }
    void onMoveCompleteAction(Callback = {}) override { ant()->setState(AntState::DEFAULT); }
    void release() override;

private:
    void createImage(bool centred) override;
    AntAnimation* ant() const { return defaultAnimationAs<AntAnimation>(); }

    Ref<Container> head_;
    Ref<BoardImage> headImage_;
};

using IAntView = AntView;

/// One step of all ants, with what they carry. The cell views hand their views on while this is
/// made.
class ShowAntTrailMoveApplied final : public ParallelAnimation {
public:
    ShowAntTrailMoveApplied(const std::vector<Ref<AntTrailMovePlan>>& plans,
                            IAnimationFactory& factory);
};

}  // namespace view::games
