#pragma once

#include <functional>
#include <vector>

#include "board/field/game_gui_resource_manager.h"
#include "board/field/touchable_view.h"
#include "match3/destroyer/destroy_plan.h"

namespace view::games {

/// An item or a board object on the screen. Its origin is the upper left corner of its cell; it
/// travels as a whole, while what is inside it turns, grows and fades.
///
/// Animations hold views by `Ref`: a view that was destroyed in the model stays where it is until
/// all animations of the move are over.
class GameObjectView : public TouchableView {
public:
    /// What show, hide, move and destroy animations work on. Null for what draws nothing.
    virtual DisplayObject* displayObject() const { return image(); }
    /// The main picture, if it has one.
    BoardImage* image() const { return image_.get(); }
    /// What is squashed when it lands.
    virtual std::vector<DisplayObject*> elasticDisplayObjects() const { return {}; }
    /// What moves it while nothing happens, if anything does.
    virtual IAnimation* defaultAnimation() const { return nullptr; }
    /// Its skeleton, if it has one.
    virtual model::displayAnimation::IDisplayAnimation* displayAnimation() const { return nullptr; }

    // ---- The hint blinks a brighter picture over it, where the art has one.

    virtual DisplayObject* helpImage() const { return nullptr; }
    /// Puts it above the picture, still transparent.
    virtual void showHelpImage() {}
    virtual void hideHelpImage() {}

    // ---- Moves. Some objects do something of their own when they set off and when they arrive.

    using Callback = std::function<void()>;
    virtual bool hasOnMoveStartAction() const { return false; }
    virtual bool hasOnCompleteMoveAction() const { return false; }
    virtual void onMoveStartAction(Callback = nullptr) {}
    virtual void onMoveCompleteAction(Callback = nullptr) {}

    /// Whether the object travels covered by others.
    bool blocked() const { return blocked_; }
    void setBlocked(bool blocked) { blocked_ = blocked; }

    // ---- Hits.

    /// A destroy animation takes over from here.
    virtual void onDestroyAnimationAdded() {}
    /// Shows one hit. What it gives is no longer needed once the move is over: hand it to the
    /// cell's `addObjectToRelease`.
    virtual std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) {
        return {};
    }

    // ---- Things in other layers that shall follow it.

    virtual void attachDisplayObject(const Ref<DisplayObject>&) {}
    virtual void dettachDisplayObject(DisplayObject*) {}

protected:
    void setImage(Ref<BoardImage> image) { image_ = std::move(image); }

private:
    Ref<BoardImage> image_;
    bool blocked_ = false;
};

using IGameObjectView = GameObjectView;

}  // namespace view::games
