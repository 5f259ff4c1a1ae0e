#pragma once

#include "model/games/components/game_component.h"
#include "view/games/field/game_object_view.h"

namespace view::games {

class GameGuiResourceManager;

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
    /// The level that is shown, which follows the model's when its hits are shown.
    int currentLevel() const { return currentLevel_; }
    virtual DisplayObject* getImageForLevel(int) const { return image(); }

    void onDestroyAnimationAdded() override;
    void release() override;

protected:
    /// Makes what is seen, centred on the cell or beginning in its corner.
    virtual void createImage(bool centred);
    /// The name of its picture.
    virtual std::string imageId() const { return component_->id(); }

    void setCurrentLevel(int level) { currentLevel_ = level; }
    GameGuiResourceManager& resources() const { return resources_; }
    IAnimationFactory* animationFactory() const { return animationFactory_; }

private:
    Ref<GameComponent> component_;
    int currentLevel_;
    GameGuiResourceManager& resources_;
    IAnimationFactory* animationFactory_;
};

using IGameComponentView = GameComponentView;

/// A board object that the player can touch, and that others can follow while it moves.
class TouchableGameComponentView : public GameComponentView {
public:
    explicit TouchableGameComponentView(const GameComponentViewParams& params);

    void setX(double x) override;
    void setY(double y) override;
    void attachDisplayObject(const Ref<DisplayObject>& object) override;
    void dettachDisplayObject(DisplayObject* object) override;

protected:
    std::string imageId() const override { return idOf(component().params()); }

private:
    struct Attached {
        Ref<DisplayObject> object;
        Point offset;
    };
    Point offsetOf(const DisplayObject& object) const;

    std::vector<Attached> attached_;
    Slot added_;
    /// It came into another container: its followers have other offsets from now on.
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
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;
    void release() override;

protected:
    void createImage(bool centred) override;
    /// The name of the picture of a layer.
    virtual std::string imageId(int level) const;
    using TouchableGameComponentView::imageId;

    /// The layers below the top one, the lowest first.
    std::vector<Ref<Image>> lowerImages_;

private:
    bool centred_ = true;
};

using IMultilevelGameComponentView = MultilevelGameComponentView;

}  // namespace view::games
