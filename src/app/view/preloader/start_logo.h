#pragma once

#include "platform/display/stage.h"
#include "utils/package.h"

namespace view {

/// The game's name on white. It covers everything until there is something to see.
class StartLogo final : public Container {
public:
    explicit StartLogo(Ref<Stage> stage) : stage_(std::move(stage)) {}
    void init() override;

    void hide() { removeFromParent(true); }

private:
    void arrange();

    Ref<Stage> stage_;
    Ref<DisplayObject> paper_;
    Ref<DisplayObject> picture_;
};

}  // namespace view
