#pragma once

#include <memory>
#include <span>

#include "platform/core/encoding/bytes.h"
#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "screens/view/application/application_view.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::video {

/// A film that can be played any number of times.
class IVideoSource : public virtual Object {
public:
    /// True once there is a stream.
    virtual Ref<ITrigger> ready() const = 0;
    /// Its bytes, from the first one.
    virtual std::span<const uint8_t> stream() const = 0;
};

/// A film whose file is in memory.
class VideoSourceFromByteArray final : public IVideoSource {
public:
    explicit VideoSourceFromByteArray(std::shared_ptr<const Bytes> bytes)
        : bytes_(std::move(bytes)) {}

    Ref<ITrigger> ready() const override { return StaticTrigger::TRUE; }
    std::span<const uint8_t> stream() const override { return *bytes_; }

private:
    const std::shared_ptr<const Bytes> bytes_;
};

/// One film on the screen.
class IVideoHandle : public virtual Object {
public:
    /// Turns false by itself at its end.
    virtual Ref<ITrigger> isPlaying() const = 0;
    virtual void close() = 0;
};

/// Shows films.
class IDisplayVideo : public virtual Object {
public:
    /// True while one is shown.
    virtual Ref<ITrigger> working() const = 0;
    virtual Ref<IVideoHandle> create(const Ref<IVideoSource>& source) = 0;
};

/// Plays them over the whole screen, on black. A touch ends a film, and one that can't be read is
/// over at once: nobody shall wait for it.
class DisplayVideo final : public IDisplayVideo {
public:
    explicit DisplayVideo(Inject in) : view_(in), logger_(in) {}

    Ref<ITrigger> working() const override { return working_; }
    Ref<IVideoHandle> create(const Ref<IVideoSource>& source) override;

private:
    const Later<view::IApplicationView> view_;
    const Ref<ILogger> logger_;
    const Ref<SuspendedTrigger> working_ = make<SuspendedTrigger>(true);
};

}  // namespace model::video
