#pragma once

#include <vector>

#include "platform/controls/button.h"
#include "platform/core/context.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/view/windows/window.h"

namespace view {

/// A message and up to three buttons that answer it with "success", "close" or "discard".
class ConfirmWindowView : public LayoutWindow {
public:
    using Buttons = std::vector<WindowResult*>;

    /// Of "#button_close", "#button_success" and "#button_discard" only `buttons` are shown.
    ConfirmWindowView(Ref<ClipBinding> clip, Buttons buttons)
        : LayoutWindow(std::move(clip)), buttons_(std::move(buttons)) {}
    void init() override;

    ClipBinding& clip() const { return clipBinding(); }
    const Buttons& buttons() const { return buttons_; }

    /// The button that agrees. Every such window has one; some call it otherwise.
    virtual Button* button_confirm() const { return clip().getElement<Button>("#button_confirm"); }
    // Null where the layout has none.
    Button* button_close() const { return clip().getElement<Button>("#button_close"); }
    Button* button_discard() const { return clip().getElement<Button>("#button_discard"); }
    assets::LocalizableTextField* message() const {
        return clip().getElement<assets::LocalizableTextField>("#message");
    }
    LayoutGroup* contentGroup() const { return clip().getElement<LayoutGroup>("#content_group"); }

private:
    const Buttons buttons_;
};

/// Closes the window with what its buttons stand for.
class ConfirmWindowMediator final : public Mediator {
public:
    explicit ConfirmWindowMediator(Inject in) : window_(in) {}
    void init() override;

private:
    Ref<ConfirmWindowView> window_;
};

}  // namespace view
