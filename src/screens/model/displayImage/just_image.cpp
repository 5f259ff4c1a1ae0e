/*
 * Loads pictures from files or the web and shows them once their textures are there. The handle
 * requests its files in init, waits for them one by one in waitFrom, and passes the textures that
 * exist to showAll. There one subclass shows a single image and the other a stack of centred
 * layers. A source that isPicture refuses is left out just like a file without a texture.
 */
#include "screens/model/displayImage/just_image.h"

#include <algorithm>

#include "platform/display/images.h"
#include "screens/model/displayImage/image_container.h"

namespace model::displayImage {
namespace {

/// Sources also come out of the player's files and from servers: none may lead out of the pictures.
bool isPicture(const std::string& source) {
    // Two dots are refused anywhere, even inside a name such as "a..b.png". Of the sources with a
    // scheme only http and https pass, and only in lower case.
    if (source.empty() || source.find("..") != source.npos) return false;
    return source.find("://") == source.npos || source.starts_with("https://") ||
           source.starts_with("http://");
}

/// Null for what is no picture.
Ref<IImageResource> request(IGameAssets& loader, const std::string& source) {
    if (!isPicture(source)) return nullptr;
    return loader.assets().imageFileMap(
        loader, source, [](const ResourceParam& param) { return param.asOptional(); });
}

/// Waits for its files, and shows what a subclass makes of those that are there.
class FilesHandle : public ImageHandle {
public:
    // The loader is kept by reference and used in init only, so it has to live until that is done.
    FilesHandle(Container* place, IGameAssets& loader, std::vector<std::string> sources)
        : ImageHandle(place), loader_(loader), sources_(std::move(sources)) {}

    void init() override {
        ImageHandle::init();
        for (const std::string& source : sources_) {
            // All files are requested before the first wait, so none has to wait for another to
            // start. Refused sources leave no gap in files_, which can be shorter than sources_.
            if (const auto file = request(loader_, source)) files_.push_back(hold(file));
        }
        waitFrom(0);
    }

protected:
    virtual void showAll(const std::vector<Ref<Texture>>& textures) = 0;

private:
    void waitFrom(size_t index) {
        if (index < files_.size()) {
            // Each handler starts the wait for the next file, so with three files the index 3 ends
            // the chain. With no files at all, waitFrom(0) goes straight on to showAll.
            files_[index]->addCompleteHandler(this, [this, index] { waitFrom(index + 1); });
            return;
        }
        std::vector<Ref<Texture>> textures;
        for (const IImageResource* file : files_) {
            // Gathered in the order of the sources, whichever file finished first; the layers
            // depend on it.
            if (Ref<Texture> texture = file->texture()) textures.push_back(std::move(texture));
        }
        showAll(textures);
    }

    IGameAssets& loader_;
    const std::vector<std::string> sources_;
    std::vector<IImageResource*> files_;
};

class JustImageHandle final : public FilesHandle {
public:
    using FilesHandle::FilesHandle;

private:
    /// Whoever waits for the picture goes on.
    void onDestroy() override {
        // The base goes first, so that those who are told by loaded_ find the picture already
        // gone.
        FilesHandle::onDestroy();
        loaded_->release();
    }
    void showAll(const std::vector<Ref<Texture>>& textures) override {
        // With no texture the wait still ends, but changed_ stays silent as nothing new is shown.
        textures.empty() ? loaded_->release() : show(make<Image>(textures.front()));
    }
};

class JustImageLasagnaHandle final : public FilesHandle {
public:
    using FilesHandle::FilesHandle;

private:
    void showAll(const std::vector<Ref<Texture>>& textures) override {
        Point frame;
        for (const Ref<Texture>& each : textures) {
            // Width and height are taken separately, so the frame may be larger than any one
            // layer. Textures of 100 by 40 and 60 by 80 give 100 by 80, and the layers stand at 0,
            // 20 and 20, 0.
            frame = {std::max(frame.x, each->width()), std::max(frame.y, each->height())};
        }
        const auto layers = make<Container>();
        for (const Ref<Texture>& each : textures) {
            const auto layer = make<Image>(each);
            layer->setPosition((frame - Point{each->width(), each->height()}) * 0.5);
            layers->addChild(layer);
        }
        // Also reached without any texture: an empty container is shown, and loaded_ and changed_
        // both fire.
        show(layers);
    }
};

}  // namespace

Ref<IImageHandle> JustImage::display(Container* place) {
    return make<JustImageHandle>(place, *loader_, std::vector{source_});
}

Ref<ISuspended> JustImage::preload(Object*) {
    // The loader shares the file among all who hold it.
    const Ref<IImageResource> file = request(*loader_, source_);
    // A refused source is no error: the caller gets a handle that it can release like any other.
    if (!file) return NoSuspended::INSTANCE;
    return make<SafeSuspended>(file);
}

Ref<IImageHandle> JustImageLasagna::display(Container* place) {
    return make<JustImageLasagnaHandle>(place, *loader_, sources_);
}

std::string JustImageLasagna::toString() const {
    std::string text;
    for (const std::string& source : sources_) text += (text.empty() ? "" : ",") + source;
    return "JustImageLasagna(" + text + ")";
}

}  // namespace model::displayImage
