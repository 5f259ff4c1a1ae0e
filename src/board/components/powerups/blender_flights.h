#pragma once

#include <span>

#include "board/animations/animation_factory.h"

namespace view::games {

/// The blenders that a full gauge has made fly to their cells one after another, and the items
/// there make room. The gauge looks full until the last one has left it.
class FlyEnergyComponentsToGameField final : public ParallelAnimation {
public:
    FlyEnergyComponentsToGameField(std::span<const Ref<GameComponent>> blenders,
                                   IAnimationFactory& factory);
    void init() override;

private:
    std::vector<Ref<GameComponent>> blenders_;
    IAnimationFactory& factory_;
};

}  // namespace view::games
