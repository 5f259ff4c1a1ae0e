#include "home/model/decor/decor.h"

namespace model::decor {

void JustDecorDisplayHandle::touch() {
    if (tapped_ || !display_) return;
    tapped_ = true;
    display_->playStateOnce("tap")->handle(this, [this](const Value&, const Value&) {
        tapped_ = false;
        if (display_) display_->playState("idle");
    });
}

}  // namespace model::decor
