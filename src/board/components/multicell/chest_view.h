#pragma once

#include "board/animations/component_default_animation.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"
#include "match3/destroyer/destroy_plan.h"

namespace view::games {

class BoardImage;

/// The chest: a picture for how far it is open, a bar for what is left to do, and a glint. It
/// serves one chest, and glints from when it is made.
class ChestAnimation final : public Container, public IComponentDefaultAnimation {
public:
    ChestAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                   bool centred = true);

    /// Shows what a hit has left. `onComplete` is called at once.
    void updateStateAfterDestroy(DestroyerType destroyer, const DestroyTarget& target,
                                 const std::function<void()>& onComplete = {});

    void updateFromComponentParams(const GameComponentParams& params) override {
        showLevel(params.destroyStageInitialValue);
    }

    DisplayObject& displayObject() override { return *this; }
    void start(Completed = {}) override {}
    void stop() override {}
    bool executing() const override { return false; }
    void release() override;

private:
    Ref<BaseFrameClip> addLight(const std::string& film, bool loop, double fps);
    /// Tells whether the picture has changed.
    bool showLevel(int level);

    IAnimationFactory& factory_;
    int stagesCount_;
    /// From shut to open.
    FrameClip::Frames states_;
    int state_ = 0;
    Ref<Image> picture_;
    Ref<BoardImage> bar_;
    Ref<BaseFrameClip> glint_;
    Ref<BaseFrameClip> blast_;
};

/// A chest that opens hit by hit, and stays on the board when it is open.
class ChestView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// `onComplete` is called at once.
    void updateStateAfterDestroy(DestroyerType destroyer, const DestroyTarget& target,
                                 const Callback& onComplete = {}) {
        setCurrentLevel(target.targetComponentLevelAfterDestroy);
        chest().updateStateAfterDestroy(destroyer, target, onComplete);
    }

private:
    void createImage(bool centred) override {
        if (animationFactory()) {
            addDefaultAnimation();
        } else {
            addImage(resources().getImage("game_match3_chest_state_1", centred));
        }
        spanBlock(*childAt(0));
    }
    ChestAnimation& chest() const { return *defaultAnimationAs<ChestAnimation>(); }
};

using IChestView = ChestView;

/// The chest gives way a little. Open, it counts for its goal.
class ChestDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<ChestView>().updateStateAfterDestroy(node_.destroyerType, target_,
                                                    later([this] { report(); }));
    }

    void report() override {
        if (target_.targetComponentDestroyed()) countForGoal(componentName());
        complete();
    }
};

}  // namespace view::games
