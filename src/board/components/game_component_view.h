#pragma once

#include "board/field/game_object_view.h"
#include "match3/components/game_component.h"
#include "match3/notify/game_event.h"
#include "utils/commands/commands.h"
#include "utils/trigger/trigger.h"

namespace view::games {

class BaseFrameClip;
class IComponentDefaultAnimation;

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

    IAnimation* defaultAnimation() const override;
    void onDestroyAnimationAdded() override;
    void release() override;

    /// True once all hits that were made for it so far have begun to show.
    Ref<ITrigger> lastHitShown = StaticTrigger::TRUE;

protected:
    /// Makes what is seen, centred on the cell or beginning in its corner.
    virtual void createImage(bool centred);
    void addImage(Ref<BoardImage> image);
    void releaseImage();
    /// Starts the idle animation that the table of kinds names, under all else that the view shows.
    void addDefaultAnimation();
    void releaseDefaultAnimation();
    /// The idle animation as the class that the kind has. Null while there is none.
    template <class Animation>
    Animation* defaultAnimationAs() const {
        return static_cast<Animation*>(defaultAnimation_.get());
    }

    void setCurrentLevel(int level) { currentLevel_ = level; }
    GameGuiResourceManager& resources() const { return resources_; }
    /// Null on the editor's board.
    IAnimationFactory* animationFactory() const { return animationFactory_; }

    /// The clock of the animation factory.
    Clock& clock() const;
    /// The sound of its own kind.
    void playSound(GameEventType event) const;
    /// Wraps a call for the end of an animation: it isn't made if the view has gone by then.
    ICommand::Completed whileThere(Callback call);

    /// Gives a picture back to its pool, if it has one, and clears the reference.
    void giveBack(Ref<BoardImage>& picture) const;
    void giveBack(Ref<BaseFrameClip>& clip) const;

    Point cellCentre() const { return {resources_.cellWidth() / 2, resources_.cellHeight() / 2}; }
    /// Adds a container for a thing of several pictures that turns and grows as one, around the
    /// middle of the cell.
    Ref<Container> addCentredContainer();
    static void putInto(Container& container, const Ref<DisplayObject>& part);
    /// Puts a picture in the middle of all cells that the object covers. The picture takes no
    /// touches: each of the cells takes its own.
    void spanBlock(DisplayObject& picture) const;

private:
    Ref<GameComponent> component_;
    int currentLevel_;
    GameGuiResourceManager& resources_;
    IAnimationFactory* animationFactory_;
    Ref<IComponentDefaultAnimation> defaultAnimation_;
};

using IGameComponentView = GameComponentView;

/// A mark on a cell. It shows a picture, a film or both; the editor's board always the picture.
class SpecialCellGameComponentView : public GameComponentView {
public:
    explicit SpecialCellGameComponentView(const GameComponentViewParams& params,
                                          bool showImage = true, bool showIdle = false)
        : GameComponentView(params), showImage_(showImage), showIdle_(showIdle) {}

protected:
    void createImage(bool centred) override;

private:
    bool showImage_;
    bool showIdle_;
};

/// A board object that the player can touch, and that things in other layers can follow.
class TouchableGameComponentView : public GameComponentView {
public:
    explicit TouchableGameComponentView(const GameComponentViewParams& params);

    /// Only within its own cell, however far its pictures reach over those around it.
    DisplayObject* hitTest(const Point& point) override;

    void setX(double x) override;
    void setY(double y) override;
    void attachDisplayObject(const Ref<DisplayObject>& object) override;
    void dettachDisplayObject(DisplayObject* object) override;

protected:
    void createImage(bool centred) override;

private:
    std::vector<Ref<DisplayObject>> attached_;
    Slot added_;
    /// Set when the view has come into another container. Its next place is the old one in other
    /// numbers, so what is attached to it must not move along.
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
