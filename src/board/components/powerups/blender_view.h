#pragma once

#include "board/animations/destroy/skeleton_destroy_animation.h"
#include "board/components/skeletal_component_view.h"

namespace view::games {

class BlenderView final : public SkeletalComponentView {
public:
    using SkeletalComponentView::SkeletalComponentView;

    /// It whirls on its way from the energy gauge, and lands.
    void showShining() { playLoop("active"); }
    void hideShining() {
        playOnce("landing", [this] { playLoop("idle"); });
    }

    /// The blender stays visible: its own skeleton shows its end.
    void onDestroyAnimationAdded() override { pause(); }
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;

private:
    void createImage(bool centred) override;
    void pause();
};

/// The blender itself bursts. Its bolts are the business of the plan's animation.
class BlenderBaseDestroyAnimation : public SkeletonDestroyAnimation {
public:
    using SkeletonDestroyAnimation::SkeletonDestroyAnimation;

protected:
    void play() override;
};

/// Two blenders were swapped: this one swells, and a wave runs from it over the whole board.
class DoubleBlenderWaveDestroyAnimation final : public BlenderBaseDestroyAnimation {
public:
    using BlenderBaseDestroyAnimation::BlenderBaseDestroyAnimation;

    /// In cells: to beyond the farthest corner of the board.
    static int waveRadius(const GameCell& from);

    void release() override;

private:
    void play() override;

    Ref<BoardImage> wave_;
    Ref<IAnimation> spreading_;
};

}  // namespace view::games
