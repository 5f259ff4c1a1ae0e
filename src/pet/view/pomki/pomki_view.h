#pragma once

#include <string>
#include <vector>

#include "pet/model/characterState/character_states.h"
#include "pet/view/pomki/pomki_place.h"
#include "platform/display/skeleton.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"

namespace view::pomki {

/// The pet's figure. Its animations are spread over several skeletons, of which one is seen.
class PomkiView final : public Container,
                        public IPomkiView,
                        public IAnimatable,
                        public module::display::dragndrop::IDropTarget {
public:
    /// `hold` is released with the view.
    PomkiView(const std::vector<Ref<SkeletonData>>& looks, const Point& place, double size,
              Ref<ISuspended> hold);
    void init() override;

    void play(const model::characterState::CharacterAct& act);
    /// At the end of each round of its animation.
    Signal<> completed;
    /// Null until it was told what to play.
    Skeleton* currentAnimation() const { return current_; }

    bool unbreakable() const override { return unbreakable_; }
    Ref<ITrigger> bubbleAllowed() const override { return bubbleAllowed_; }
    Container* bubbleContainer() override { return bubble_.get(); }
    DisplayObject* pomkiDisplayObject() override { return this; }

    // Food can be dropped on it.
    DisplayObject* dropDisplayObject() override { return this; }
    bool canDrop(Object* model) override;
    void dropEnter(Object* model) override { dropEntered.dispatch(model); }
    void dropExit(Object*) override {}
    void dragComplete(Object*) override {}
    Signal<const Ref<Object>&> dropEntered;

    void advanceTime(double seconds) override;
    /// The figure is touched as a whole, its bubble by itself.
    DisplayObject* hitTest(const Point& point) override;
    void dispose() override;

private:
    const Point place_;
    const double size_;
    Ref<ISuspended> hold_;
    std::vector<Ref<Skeleton>> figures_;
    Skeleton* current_ = nullptr;
    const Ref<Container> bubble_ = make<Container>();
    bool unbreakable_ = true;
    const Ref<Trigger> bubbleAllowed_ = make<Trigger>();
};

}  // namespace view::pomki
