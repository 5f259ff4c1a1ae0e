#pragma once

#include "screens/model/displayImage/image.h"
#include "utils/errors.h"

namespace model::displayImage {

/// The handle of nothing.
class NoImageHandle final : public IImageHandle {
public:
    Ref<ITrigger> loaded() const override { return StaticTrigger::TRUE; }
    Signal<>& changed() override { return changed_; }
    IImageHandle* fit(const Rectangle&, IRectangleFitStragegy*) override { return this; }
    IImageHandle* pivot(Ref<IPointInRect>) override { return this; }
    IImageHandle* align(const Rectangle&, IRectangleAlignStrategy*) override { return this; }
    IImageHandle* withBounds(IRectangleFitStragegy*, IRectangleAlignStrategy*) override {
        return this;
    }
    bool setState(const std::string&) override { return false; }
    void release() override {}

private:
    Signal<> changed_;
};

/// Shows nothing. It is also the base of pictures that are stored as nothing.
class NoImage : public IImage {
public:
    static const Ref<NoImage> INSTANCE;
    /// The name of its factory. It stands in the players' files, so it can't change.
    static constexpr const char* FACTORY = "model.displayImage.impl::NoImageFactory";

    Ref<IImageHandle> display(Container*) override { return make<NoImageHandle>(); }
    Ref<ISuspended> preload(Object*) override { return NoSuspended::INSTANCE; }
    std::string deserializer() const override { return FACTORY; }
    std::string serializeToString() const override { return {}; }
};
inline const Ref<NoImage> NoImage::INSTANCE = make<NoImage>();

class NoImageFactory final : public IImageFactory {
public:
    Ref<IImage> produce(const std::string&) override { return NoImage::INSTANCE; }
};

/// The base of pictures that can't be stored, nor, unless they say otherwise, be preloaded.
class TransientImage : public IImage {
public:
    Ref<ISuspended> preload(Object*) override { throw NotImplementsError(this, "preload"); }
    std::string deserializer() const final { throw NotImplementsError(this, "deserializer"); }
    std::string serializeToString() const final {
        throw NotImplementsError(this, "serializeToString");
    }
};

}  // namespace model::displayImage
