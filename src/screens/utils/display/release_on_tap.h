#pragma once

#include "platform/core/time.h"
#include "platform/display/stage.h"
#include "utils/package.h"

namespace utils {

/// Lets go of something as soon as the player touches the screen, wherever: a tip, a picture of the
/// tutorial. The stage keeps it until then, so nobody has to.
class ReleaseOnTap final : public ISuspended {
public:
    /// `orInTime` also lets go after five seconds.
    ReleaseOnTap(Stage& stage, Ref<ISuspended> handle, bool orInTime = false)
        : stage_(stage), handle_(std::move(handle)), orInTime_(orInTime) {}

    void init() override {
        touched_ = stage_.on<TouchEvent>(nullptr, [self = Ref(this)](TouchEvent& event) {
            if (event.touch(&self->stage_, Touch::Phase::Began)) self->release();
        });
        if (orInTime_) timer_ = Timers::once(this, PATIENCE_MS, [this] { release(); });
    }

    void release() override {
        const Ref<ISuspended> handle = std::exchange(handle_, nullptr);
        if (timer_) timer_->release();
        touched_.remove();
        if (handle) handle->release();
    }

private:
    static constexpr double PATIENCE_MS = 5000;

    Stage& stage_;
    Ref<ISuspended> handle_;
    const bool orInTime_;
    Slot touched_;
    Ref<Timer> timer_;
};

}  // namespace utils
