#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// A box of radishes. Now and then they hop; each hit pulls one out.
class RadishView final : public TouchableGameComponentView, public IAnimatable {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Hands out the foremost radish, which stays where it is. Null when the box is empty.
    Ref<BoardImage> getRadishToDestroy();
    int radishCount() const { return static_cast<int>(radishes_.size()); }
    bool allRadishDestroyed() const { return radishes_.empty(); }
    DisplayObject* radishBoxDisplayObject() const { return box_.get(); }

    void advanceTime(double seconds) override;
    void release() override;

private:
    void createImage(bool centred) override;
    Ref<BoardImage> addPicture(const std::string& id);
    void jump();

    Ref<BoardImage> box_;
    /// The front of the box.
    Ref<BoardImage> mask_;
    /// From the back to the front.
    std::vector<Ref<BoardImage>> radishes_;
    double jumpPeriod_ = 0;
    double sinceJump_ = 0;
};

using IRadishBoxView = RadishView;

/// One radish hops out of the box and flies to its goal. The queue waits only for the last one,
/// until the empty box begins to fall off the screen.
class RadishDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
};

}  // namespace view::games
