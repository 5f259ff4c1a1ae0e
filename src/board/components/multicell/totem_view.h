#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// A totem that lies under the items, across or upright.
class TotemView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Hides nothing: the totem stays as it is, to be carried off.
    void onDestroyAnimationAdded() override {}
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override {
        return {Ref<Object>(this)};
    }

private:
    void createImage(bool centred) override;
};

using ITotemView = TotemView;

/// When the items on it have burst, it rises, stands upright and flies to its goal.
class TotemDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
};

}  // namespace view::games
