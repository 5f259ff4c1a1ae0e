#pragma once

#include "model/games/components/game_component.h"
#include "view/games/field/game_object_view.h"

namespace view::games {

/// What the view of a board object is made with. Without an animation factory (on the level
/// editor's board) it is a still picture.
struct GameComponentViewParams {
    Ref<GameComponent> component;
    int level;
    GameGuiResourceManager& resources;
    IAnimationFactory* animationFactory;
};

/// A board object on the screen. Each kind has its class, named by `GameComponentViewType`; this is
/// what they share, and enough for marks on the floor, which take no touches.
class GameComponentView : public GameObjectView {
public:
    explicit GameComponentView(const GameComponentViewParams& params);
    void init() override { createImage(true); }

    GameComponent& component() const { return *component_; }
    GameComponentType componentType() const { return component_->type(); }
    /// The level that is shown. The model is often further already.
    int currentLevel() const { return currentLevel_; }
    virtual DisplayObject* getImageForLevel(int) const { return image(); }

    void onDestroyAnimationAdded() override;
    void release() override;

protected:
    /// Makes what is seen, centred on the cell or beginning in its corner.
    virtual void createImage(bool centred);
    void addImage(Ref<BoardImage> image);

    void setCurrentLevel(int level) { currentLevel_ = level; }
    GameGuiResourceManager& resources() const { return resources_; }
    /// Null on the editor's board.
    IAnimationFactory* animationFactory() const { return animationFactory_; }

    Point cellCentre() const { return {resources_.cellWidth() / 2, resources_.cellHeight() / 2}; }

private:
    Ref<GameComponent> component_;
    int currentLevel_;
    GameGuiResourceManager& resources_;
    IAnimationFactory* animationFactory_;
};

using IGameComponentView = GameComponentView;

/// A board object that the player can touch, and that things in other layers can follow.
class TouchableGameComponentView : public GameComponentView {
public:
    explicit TouchableGameComponentView(const GameComponentViewParams& params);

    void setX(double x) override;
    void setY(double y) override;
    void attachDisplayObject(const Ref<DisplayObject>& object) override;
    void dettachDisplayObject(DisplayObject* object) override;

protected:
    void createImage(bool centred) override;

private:
    std::vector<Ref<DisplayObject>> attached_;
    Slot added_;
    /// It came into another container, so its next place is the old one in other numbers.
    bool staleX_ = false;
    bool staleY_ = false;
};

/// A board object of several layers, one picture each. Only the top one shows.
class MultilevelGameComponentView : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    DisplayObject* getImageForLevel(int level) const override;
    /// Adds the layers up to that level, which must be higher than the present one.
    void increaseLevelTo(int level);
    /// One hit takes one layer.
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType,
                                                const DestroyTarget& target) override;
    void release() override;

protected:
    void createImage(bool centred) override;
    /// The name of the picture of a layer.
    virtual std::string layerId(int level) const;
    /// Whether the lower layers show through.
    virtual bool showsLowerLayers() const { return false; }

private:
    void addLayers(int level);
    int layerCount() const { return static_cast<int>(lowerImages_.size()) + (image() ? 1 : 0); }

    /// The layers below the top one, the lowest first.
    std::vector<Ref<BoardImage>> lowerImages_;
    bool centred_ = true;
};

using IMultilevelGameComponentView = MultilevelGameComponentView;

}  // namespace view::games
