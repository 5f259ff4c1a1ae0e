#pragma once

#include "board/animations/animation_factory.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// The item that it was made of, with light that runs along the line which it will clear.
class ThunderboltView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    DisplayObject* displayObject() const override { return container_.get(); }
    std::vector<DisplayObject*> elasticDisplayObjects() const override {
        return {container_.get()};
    }

    DisplayObject* helpImage() const override { return helpImage_.get(); }
    void showHelpImage() override;
    void hideHelpImage() override;

    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;
    void release() override;

private:
    void createImage(bool centred) override;

    Ref<Container> container_;
    Ref<BoardImage> helpImage_;
};

/// A ring of light closes in on the cell while the thunderbolt grows. The queue goes on halfway.
class ThunderboltShowAnimation final : public CommandAnimation {
public:
    ThunderboltShowAnimation(const GameComponentCreationParams&, GameComponentView& view,
                             IAnimationFactory& factory)
        : view_(&view), factory_(factory) {}

private:
    void execute() override;

    Ref<GameComponentView> view_;
    IAnimationFactory& factory_;
};

}  // namespace view::games
