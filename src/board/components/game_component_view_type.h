#pragma once

#include "board/components/game_component_view.h"
#include "match3/destroyer/destroy_plan.h"

namespace view::games {

class GameCellView;
class IComponentDefaultAnimation;

/// How one kind of board object looks and moves: the classes of its view and its animations. All
/// kinds stand in one table, `game_component_view_type.cpp`. What a row leaves out has a plain form
/// for all kinds: no idle animation, a picture that shrinks, one that fades in, one that changes
/// into that of the next level.
struct GameComponentViewType {
    std::optional<GameComponentType> type;  // none: everything that has no row

    Ref<GameComponentView> (*componentViewClass)(const GameComponentViewParams&);

    Ref<IComponentDefaultAnimation> (*componentDefaultAnimatonClass)(const GameComponentParams&,
                                                                     IAnimationFactory&,
                                                                     bool centred) = nullptr;
    /// Shows one hit, and tells the view of it.
    Ref<IAnimation> (*componentDestroyAnimationClass)(const DestroyNode&, const DestroyTarget&,
                                                      GameCellView&, IAnimationFactory&) = nullptr;
    using Growth = Ref<IAnimation> (*)(const GameComponentCreationParams&, GameComponentView&,
                                       IAnimationFactory&);
    Growth componentCreationAnimationClass = nullptr;
    Growth componentIncreaseLevelAnimation = nullptr;

    static const GameComponentViewType& of(GameComponentType type);
};

/// A class of destroy animations, as tables name it.
template <class Animation>
Ref<IAnimation> hit(const DestroyNode& node, const DestroyTarget& target, GameCellView& cellView,
                    IAnimationFactory& factory) {
    return make<Animation>(node, target, cellView, factory);
}

}  // namespace view::games
