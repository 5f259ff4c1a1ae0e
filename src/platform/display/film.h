#pragma once

#include <memory>
#include <optional>
#include <span>

#include "platform/display/picture.h"

/// Reads a film, an Ogg file with Theora pictures, out of memory: one picture after another.
class Film {
public:
    /// The bytes must stay where they are. Anything but a film is a `DataError`.
    explicit Film(std::span<const uint8_t> file);
    ~Film();

    /// How long each picture is shown.
    double pictureSeconds() const;
    /// Nothing at the end, and where the file breaks off.
    std::optional<Picture> next();

private:
    struct Decoder;
    const std::unique_ptr<Decoder> decoder_;
};
