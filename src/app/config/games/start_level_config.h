#pragma once

#include "platform/core/context.h"

namespace config {

/// For developers: the game begins with that level instead of the home screen. It is one of the
/// build's own configurations, which come first.
class StartLevelConfig final : public IConfig {
public:
    explicit StartLevelConfig(int index) : index_(index) {}
    void inject(Inject in) { context_ = in.get<Context>().get(); }
    void configure() override;

private:
    int index_;
    Context* context_ = nullptr;
};

}  // namespace config
