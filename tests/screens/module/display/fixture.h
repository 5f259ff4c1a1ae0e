#pragma once

#include <gtest/gtest.h>

#include "platform/core/context.h"
#include "platform/core/random.h"
#include "platform/display/images.h"
#include "platform/display/mediate_stage.h"
#include "platform/display/stage.h"
#include "utils/memory_logger.h"

namespace module::display {

using Log = std::vector<std::string>;

/// A square of 100 units that tells a log what happens to it.
class Square : public Container {
public:
    Square(Log& log, const std::string& name, const Point& place) : log_(log) {
        setName(name);
        setPosition(place);
    }
    void init() override { addChild(make<Quad>(100, 100)); }

protected:
    void tell(const std::string& what) { log_.push_back(name() + " " + what); }

private:
    Log& log_;
};

/// A stage with mediators and one screen. Nothing may go wrong unseen, and nothing may stay behind.
class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        uncaught::setHandler([](const std::exception_ptr& error) { FAIL() << messageOf(error); });
        injector().map<Stage>().toValue(stage_);
        injector().map<ILogger>().toValue(make<utils::MemoryLogger>());
        mediateStage(*stage_, context_->mediators());
        stage_->addChild(screen_);
    }
    ~ScreenTest() override {
        context_->destroy();
        context_ = nullptr;
        screen_ = nullptr;
        stage_ = nullptr;
        uncaught::setHandler(nullptr);
        EXPECT_EQ(Object::living(), livingBefore_);
    }

    Injector& injector() const { return context_->injector(); }

    template <class Made>
    Made* add(const std::string& name, const Point& place) {
        const auto made = make<Made>(log_, name, place);
        screen_->addChild(made);
        return made.get();
    }
    void pass(double seconds) {
        for (long ticks = std::lround(seconds * 60); ticks > 0; --ticks)
            stage_->advanceTime(1. / 60);
    }
    void closeScreen() { std::exchange(screen_, nullptr)->removeFromParent(true); }
    /// What was told since the last time.
    Log told() { return std::exchange(log_, {}); }

    /// Made at its first use, and there for good.
    const Random& chance_ = Random::shared();
    const std::map<std::string, int> livingBefore_ = Object::living();
    Log log_;
    Ref<Stage> stage_ = make<Stage>(1000, 1000);
    Ref<Context> context_ = make<Context>();
    Ref<Container> screen_ = make<Container>();
};

}  // namespace module::display
