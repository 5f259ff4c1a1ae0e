#pragma once

#include "board/animations/destroy/skeleton_destroy_animation.h"
#include "board/components/skeletal_component_view.h"

namespace view::games {

/// A bomb of one of three sizes. It trembles while the player has it selected.
class BombView final : public SkeletalComponentView {
public:
    using SkeletalComponentView::SkeletalComponentView;

    /// "bomb2": the name of its sounds and of its goal.
    std::string bombId() const { return idOf(component().params()); }
    /// The bomb rolls itself together. It settles by itself after `onCreate`.
    void appear(Object* owner, Callback onCreate);

    /// The bomb stays visible: its own skeleton shows the explosion.
    void onDestroyAnimationAdded() override {}
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;
    void release() override;

private:
    void createImage(bool centred) override;
    void setSelected(bool selected);
    void loop() { playLoop(ofItsSize(selected_ ? "active" : "idle")); }
    std::string ofItsSize(const std::string& animation) const;
    void sound(GameEventType event) const;

    Slot selection_;
    bool selected_ = false;
};

class BombShowAnimation final : public CommandAnimation {
public:
    BombShowAnimation(const GameComponentCreationParams&, GameComponentView& view,
                      IAnimationFactory&)
        : view_(&dynamic_cast<BombView&>(view)) {}

private:
    void execute() override {
        view_->appear(this, [this] { complete(); });
    }

    Ref<BombView> view_;
};

/// The explosion: the larger the bomb, the harder the board shakes.
class BombComplexDestroyAnimation final : public SkeletonDestroyAnimation {
public:
    using SkeletonDestroyAnimation::SkeletonDestroyAnimation;

private:
    void play() override;
};

/// A bomb only shrinks away, where something else shows the blast.
class BombSimpleDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
};

}  // namespace view::games
