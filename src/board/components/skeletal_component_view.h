#pragma once

#include "board/components/game_component_view.h"

namespace view::games {

/// A board object that is the skeleton of its kind. On the editor's board it is a picture.
class SkeletalComponentView : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;
    ~SkeletalComponentView() override;

    DisplayObject* displayObject() const override;
    model::displayAnimation::IDisplayAnimation* displayAnimation() const override {
        return skeleton_.get();
    }

    void release() override;

protected:
    void createImage(bool centred) override;

    /// Plays in place of what played before. `onComplete` is called, too, when it is cut off.
    void playOnce(const std::string& animation, Callback onComplete);
    void playLoop(const std::string& animation);

private:
    Ref<model::displayAnimation::IDisplayAnimation> skeleton_;
};

}  // namespace view::games
