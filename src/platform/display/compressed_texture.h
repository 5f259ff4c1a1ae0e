#pragma once

#include <memory>
#include <string>

#include "platform/core/encoding/bytes.h"
#include "platform/display/gpu_texture.h"

/// A picture that stays compressed on the graphics card, where it takes a quarter of the room. Its
/// file is a KTX with one picture in ETC2, the colours multiplied by alpha.
class CompressedTexture final : public GpuTexture {
public:
    using File = std::shared_ptr<const Bytes>;

    /// Anything else is a `DataError` that names `source`.
    static Ref<CompressedTexture> create(File file, const std::string& source);

private:
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    CompressedTexture(int width, int height, File file)
        : GpuTexture(width, height), file_(std::move(file)) {}

    void send(bool whole) override;

    const File file_;
};
