#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"
#include "utils/trigger/trigger.h"

namespace view::games {

/// A rainbow flower, which takes the colour of a match beside it.
class TransformingByGameItemComponentView : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Changes the colour. The objects that it returns are no longer needed once the move is over.
    virtual std::vector<Ref<Object>> changeColor(GameItemType colour, Callback onComplete = {});
    /// True while no change of colour is on its way.
    const Ref<SuspendedTrigger>& getAnimationsSuspendedTrigger() const { return changes_; }
    /// What flies to the goal.
    virtual DisplayObject* coloredDisplayObject() const { return image(); }

    /// Hides nothing: the object stays as it is, to be carried off.
    void onDestroyAnimationAdded() override {}

protected:
    void createImage(bool centred) override;
    /// The one fades while the other appears.
    void crossFade(DisplayObject& from, DisplayObject& to, Callback onComplete);

private:
    void showColour(GameItemType colour);

    const Ref<SuspendedTrigger> changes_ = make<SuspendedTrigger>();
};

using ITransformingByGameItemComponentView = TransformingByGameItemComponentView;

/// A rainbow flower or a chameleon takes the colour of the match beside it. One that has the colour
/// already flies to its goal, or fades when nobody wants it.
class TransformingByGameItemComponentDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void leave();
    void end();
};

}  // namespace view::games
