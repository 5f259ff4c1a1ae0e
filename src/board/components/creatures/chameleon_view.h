#pragma once

#include <deque>

#include "board/components/barriers/transforming_by_game_item_component_view.h"

namespace view::games {

/// A chameleon on its stone. With each new colour it flicks its tongue; colours that come faster
/// than that wait their turn.
class ChameleonView final : public TransformingByGameItemComponentView {
public:
    using TransformingByGameItemComponentView::TransformingByGameItemComponentView;

    /// Calls `onComplete` at once: the move goes on while it changes.
    std::vector<Ref<Object>> changeColor(GameItemType colour, Callback onComplete = {}) override;
    DisplayObject* coloredDisplayObject() const override;

    DisplayObject* displayObject() const override { return container_.get(); }
    /// The stone goes, the chameleon stays to be carried off.
    void onDestroyAnimationAdded() override;
    void release() override;

private:
    struct Change {
        GameItemType colour;
        /// Until it has been shown, neither the move nor the chameleon is over.
        Ref<ISuspended> holds;
    };

    void createImage(bool centred) override;
    void showNextChange();
    void lookAbout(GameItemType colour);
    void play(GameItemType colour, const std::string& film, bool loop, double fps);

    Ref<Container> container_;
    Ref<BoardImage> stone_;
    Ref<BaseFrameClip> clip_;
    Ref<BaseFrameClip> fadingClip_;
    /// The first one is being shown.
    std::deque<Change> waiting_;
};

using IChameleonView = ChameleonView;

}  // namespace view::games
