#pragma once

#include <vector>

#include "platform/core/context.h"
#include "platform/display/display_object.h"

namespace module::display {
namespace dragndrop {

/// Where something can be let go: the pet that eats it, the basket that buys it. A view is asked by
/// itself while it is on the stage; anything else answers `NtfDropTargetRequest`.
class IDropTarget : public virtual Object {
public:
    /// What the finger has to be on.
    virtual DisplayObject* dropDisplayObject() = 0;
    /// Asked once, when a drag begins.
    virtual bool canDrop(Object* model) = 0;
    virtual void dropEnter(Object* model) = 0;
    /// The finger has left, or has let go.
    virtual void dropExit(Object* model) = 0;
    /// It was dropped here.
    virtual void dragComplete(Object* model) = 0;
};

/// How a drag has ended.
class DragNDropResult final : public virtual Object {
public:
    DragNDropResult(Ref<Object> model, Ref<IDropTarget> target)
        : model_(std::move(model)), target_(std::move(target)) {}

    Object* dragModel() const { return model_.get(); }
    /// Null when it was let go elsewhere.
    IDropTarget* dropTarget() const { return target_.get(); }
    bool succes() const { return target_ != nullptr; }

private:
    const Ref<Object> model_;
    const Ref<IDropTarget> target_;
};
using IDragNDropResult = DragNDropResult;

/// A view that the player can pick up. It stays where it is: a picture of it follows the finger.
class IDragItem : public virtual Object {
public:
    virtual DisplayObject* dragDisplayObject() = 0;
    /// What it stands for.
    virtual Object* dragModel() = 0;
    virtual bool canStartDrag() = 0;
    /// The time to hide.
    virtual void dragStart() = 0;
    /// Comes once for each start, also when the view leaves the stage meanwhile.
    virtual void dragComplete(IDragNDropResult& result) = 0;
};

/// Every listener adds its target. Of two under the finger, the earlier one counts.
class NtfDropTargetRequest final : public Notice<std::vector<Weak<IDropTarget>>&> {};
/// With the model of what was picked up.
class NtfDragStarted final : public Notice<const Ref<Object>&> {};
class NtfDragCompleted final : public Notice<IDragNDropResult&> {};

}  // namespace dragndrop

/// Lets every `IDragItem` on the stage be dragged onto every `IDropTarget`.
class DragNDropConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace module::display
