#pragma once

#include <functional>

#include "screens/model/displayImage/image.h"

namespace model::displayImage {

/// What a picture is in the display list. It sizes and places its content as it was told, however
/// much later that content comes.
class ImageContainer final : public Container {
public:
    /// `onDispose` is called once, when it is disposed of or ends.
    explicit ImageContainer(std::function<void()> onDispose) : onDispose_(std::move(onDispose)) {}

    /// Shows `content` in place of what it had. The same one again is measured anew.
    void activate(const Ref<DisplayObject>& content);

    // As in `IImageHandle`. The size and the place are two things: of the ways to place it, the
    // last one counts, and a new size does away with an alignment.

    void fit(const Rectangle& rectangle, IRectangleFitStragegy* strategy);
    void pivot(Ref<IPointInRect> point);
    void align(const Rectangle& rectangle, IRectangleAlignStrategy* strategy);
    void withBounds(IRectangleFitStragegy* fitting, IRectangleAlignStrategy* aligning);

    void dispose() override;

protected:
    void onDestroy() override;

private:
    void takeBounds();
    void update();

    Ref<DisplayObject> content_;
    Rectangle contentBounds_;
    Rectangle fitBox_;
    IRectangleFitStragegy* fit_ = nullptr;
    Ref<IPointInRect> pivot_;
    Rectangle alignBox_;
    IRectangleAlignStrategy* align_ = nullptr;
    /// What `withBounds` has asked for, until there is a content.
    struct {
        IRectangleFitStragegy* fit = nullptr;
        IRectangleAlignStrategy* align = nullptr;
    } wanted_;
    std::function<void()> onDispose_;
};

/// The base of handles whose picture stands in an `ImageContainer`. That keeps its handle, so
/// nobody else has to; each of the two ends with the other.
class ImageHandle : public IImageHandle {
public:
    /// Puts the container into its place.
    void init() override;

    Ref<ITrigger> loaded() const override { return loaded_; }
    Signal<>& changed() override { return changed_; }

    IImageHandle* fit(const Rectangle& rectangle, IRectangleFitStragegy* strategy) override;
    IImageHandle* pivot(Ref<IPointInRect> point) override;
    IImageHandle* align(const Rectangle& rectangle, IRectangleAlignStrategy* strategy) override;
    IImageHandle* withBounds(IRectangleFitStragegy* fitting,
                             IRectangleAlignStrategy* aligning) override;
    bool setState(const std::string&) override { return false; }

    void release() final { destroy(); }

protected:
    explicit ImageHandle(Container* place) : place_(place) {}

    void onDestroy() override;

    /// The picture is there.
    void show(const Ref<DisplayObject>& content);
    /// The container for a layout call; null once the handle is released.
    virtual ImageContainer* layout() { return node_.get(); }

    Weak<ImageContainer> node_;
    const Ref<ReleasebleTrigger> loaded_ = make<ReleasebleTrigger>(false);
    Signal<> changed_;

private:
    Container* const place_;  // for `init` only
};

}  // namespace model::displayImage
