#pragma once

#include <gtest/gtest.h>

#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/settings.h"

/// A program without a window on virtual time, with an empty folder for the player's files.
class SystemTest : public testing::Test {
protected:
    using Log = std::vector<std::string>;

    void SetUp() override {
        TimeSource::setCurrent(time_);
        File::setStorage(folder_.path());
        application_ = make<Application>();
        uncaught::setHandler([this](std::exception_ptr error) { reported_ = messageOf(error); });
    }
    void TearDown() override {
        Settings::closeAll();
        Timers::clear();
        application_ = nullptr;
        TimeSource::setCurrent(nullptr);
        uncaught::setHandler(nullptr);
        folder_.remove();
    }

    void pass(double ms) { application_->advance(ms); }

    const Ref<VirtualTime> time_ = make<VirtualTime>();
    const File folder_ = File::makeTemporary();
    Ref<Application> application_;
    /// The last error that nobody caught.
    std::string reported_;
};

/// Something that can own replies, timers and jobs.
struct Owner final : virtual Object {};
