#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// A golden cell, or a silver one on top of that. It lights up while its cell is selected.
class TypedCellView final : public MultilevelGameComponentView, public ISelectable {
public:
    using MultilevelGameComponentView::MultilevelGameComponentView;

    bool selected() const override { return selected_; }
    void setSelected(bool selected) override;

    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType destroyer,
                                                const DestroyTarget& target) override;
    void release() override;

private:
    bool showsLowerLayers() const override { return true; }
    void showSelection();

    bool selected_ = false;
    Ref<BoardImage> selectedImage_;
};

/// The silver, or the gold, shrinks away from its cell.
class TypedCellDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    Ref<IAnimation> createDestroyAnimation() override {
        return factory_.getDestroyAnimation(
            componentView_->getImageForLevel(target_.targetComponentLevel));
    }
    void addObjectsToRelease() override { applyHit(); }
    void dispatchEvent() override {}
    void onClipComplete() override {
        if (hitCounts()) countForGoal(componentName());
    }
};

}  // namespace view::games
