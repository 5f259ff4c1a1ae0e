#pragma once

#include <string>
#include <vector>

#include "screens/model/displayImage/no_image.h"
#include "services/model/assets/game_assets.h"

namespace model::displayImage {

/// The picture of one file. It loads in the background; one that is missing shows nothing.
class JustImage final : public IImage {
public:
    /// The name of its factory. It stands in the players' files, so it can't change.
    static constexpr const char* FACTORY = "model.displayImage.impl::JustImageFactory";

    /// `source` is the name of a loose picture, "ui_update.png", or an address on the web.
    JustImage(Ref<IGameAssets> loader, std::string source)
        : loader_(std::move(loader)), source_(std::move(source)) {}

    Ref<IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object* owner) override;
    std::string deserializer() const override { return FACTORY; }
    std::string serializeToString() const override { return source_; }
    std::string toString() const override { return "JustImage(" + source_ + ")"; }

private:
    const Ref<IGameAssets> loader_;
    const std::string source_;
};

class JustImageFactory final : public IImageFactory {
public:
    explicit JustImageFactory(Inject in) : loader_(in) {}
    Ref<IImage> produce(const std::string& source) override {
        return make<JustImage>(loader_, source);
    }

private:
    const Ref<IGameAssets> loader_;
};

/// Several files, centred on one another, the first one lowest: a banner with its icons. It shows
/// when all have loaded, without those that are missing.
class JustImageLasagna final : public TransientImage {
public:
    JustImageLasagna(Ref<IGameAssets> loader, std::vector<std::string> sources)
        : loader_(std::move(loader)), sources_(std::move(sources)) {}

    Ref<IImageHandle> display(Container* place) override;
    std::string toString() const override;

private:
    const Ref<IGameAssets> loader_;
    const std::vector<std::string> sources_;
};

}  // namespace model::displayImage
