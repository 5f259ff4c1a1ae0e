#pragma once

#include "board/animations/component_default_animation.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

enum class CaterpillarState : uint8_t {
    DEFAULT,
    PRE_DROP,
    AFTER_DROP,
    DESTROY,  // it leaves the cocoon as a butterfly
    COCOON,   // its cocoon grows or is torn
};

/// The silk around a caterpillar, one turn for each stage.
class CaterpillarCocoonStateAnimation final : public Container, public virtual IReleasable {
public:
    CaterpillarCocoonStateAnimation(IAnimationFactory& factory, bool centred);

    /// At once; 0 is no cocoon.
    void setStage(int stage);
    /// The new turns fade in, or those that are torn fade away.
    void stepTo(int stage);
    void release() override { setStage(0); }

private:
    void show(Image& picture, int stage) const;

    IAnimationFactory& factory_;
    FrameClip::Frames stages_;
    bool centred_;
    int stage_ = 0;
    /// During a step the smaller cocoon lies under the larger one.
    const Ref<Image> under_ = make<Image>();
    const Ref<Image> over_ = make<Image>();
};

/// The caterpillar in its cocoon. It shows nothing until it is given a state.
class CaterpillarAnimation final : public ComponentStatesAnimation {
public:
    CaterpillarAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                         bool centred = true);

    /// `level` counts the stages that are not wrapped yet. Nobody waits for the cocoon: for that
    /// state `onComplete` is called at once.
    void setState(CaterpillarState state, int level, std::function<void()> onComplete = {});

    void updateFromComponentParams(const GameComponentParams& params) override;
    void release() override;

private:
    static constexpr Film FILMS[] = {{"default", true, 8},
                                     {"pre_drop", false, 24},
                                     {"after_drop", false, 15},
                                     {"destroy", true, 18}};

    Ref<CaterpillarCocoonStateAnimation> cocoon_;
    int stagesCount_ = 0;
};

/// A caterpillar on its way down, in a cocoon that grows with each move.
class CaterpillarView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// `level` counts the stages that are not wrapped yet.
    void setState(CaterpillarState state, int level, Callback onComplete = {});

    DisplayObject* displayObject() const override {
        return defaultAnimationAs<CaterpillarAnimation>();
    }
    bool hasOnMoveStartAction() const override { return true; }
    bool hasOnCompleteMoveAction() const override { return true; }
    void onMoveStartAction(Callback onComplete = {}) override;
    void onMoveCompleteAction(Callback onComplete = {}) override;
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType,
                                                const DestroyTarget& target) override;

private:
    void createImage(bool centred) override;

    bool leaving_ = false;
};

/// A caterpillar's cocoon grows or is torn. At an exit the caterpillar leaps for joy and flies to
/// its goal; one that is wrapped up before it gets there becomes a butterfly and flutters off.
class CaterpillarDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
};

}  // namespace view::games
