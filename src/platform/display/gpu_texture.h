#pragma once

#include <cstdint>
#include <functional>

#include "platform/core/signal.h"
#include "platform/display/picture.h"

/// The graphics context that is current. When the system takes it away, all that was in it is gone:
/// textures see that by its number, and are sent to the card once more.
class GpuContext {
public:
    static int number() { return number_; }
    static void changed() {
        ++number_;
        lost().dispatch();
    }
    /// The textures are gone from the card. Whoever wants to send them again bit by bit listens
    /// here.
    static Signal<>& lost() {
        static auto* signal = new Signal<>;
        return *signal;
    }

private:
    static inline int number_ = 0;
};

/// A picture on the graphics card. It travels there when it's drawn for the first time, so it can
/// be made before there is a window.
class GpuTexture : public virtual Object {
public:
    int width() const { return width_; }
    int height() const { return height_; }

    /// Binds it to the active texture unit and returns its name there.
    unsigned bind();
    /// It was on the card, and isn't any more.
    bool isLost() const { return context_ >= 0 && !onCard(); }

protected:
    GpuTexture(int width, int height) : width_(width), height_(height) {}
    ~GpuTexture() override;

    /// Sends the pixels to the bound texture; `whole` when the card has none of them yet.
    virtual void send(bool whole) = 0;
    bool onCard() const { return context_ == GpuContext::number(); }
    /// The pixels differ from those on the card.
    void pixelsChanged() { upToDate_ = false; }

private:
    int width_;
    int height_;
    unsigned name_ = 0;
    int context_ = -1;
    bool upToDate_ = false;
};

/// A texture that shows a picture.
class PictureTexture final : public GpuTexture {
public:
    /// Gives the same picture again after the context was lost.
    using Restore = std::function<Picture()>;

    /// Without `restore` the pixels stay in memory.
    explicit PictureTexture(Picture picture, Restore restore = nullptr);

private:
    void send(bool whole) override;

    Picture picture_;
    Restore restore_;
};
