/*
 * Shows a warning message in a confirm window and passes the designer's answer on through a
 * signal. The results listed in the message decide which buttons the window has, and the captions
 * follow from that. Whoever asked has to listen for the closing signal, which doesn't say which
 * message was answered.
 */
#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "screens/controller/show_confirm_window.h"
#include "screens/view/windows/confirm_window.h"

namespace view::match3Editor {

using WarningWindowView = ConfirmWindowView;

/// The editor's one way to tell the designer something, or to ask him.
class ShowWarningWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowWarningWindow(Inject in)
        : ShowConfirmWindow(in, DEFAULT_WINDOW),
          message_(in.value<notify::WarningMessage>()),
          closed_(in) {}

private:
    Ref<IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup&) override {
        const auto window = make<WarningWindowView>(clip, message_.results);
        // The buttons were set up from the results above, so a visible discard button marks a
        // question, and otherwise it is a plain notice.
        window->message()->setText(message_.text);
        // The editor speaks Russian, whatever the game does.
        if (window->button_discard()->visible()) {
            setCaption(*window->button_confirm(), "Да");
            setCaption(*window->button_discard(), "Нет");
        } else {
            setCaption(*window->button_confirm(), "Хорошо");
        }
        return window;
    }
    void onWindowResult(const Value& result) override {
        closed_->call(result.object<WindowResult>());
    }

    static void setCaption(Button& button, const std::string& caption) {
        // The button needs a child named "caption" of this type; one of another type makes the
        // cast throw std::bad_cast.
        auto& field = dynamic_cast<assets::LocalizableTextField&>(*button.findByName("caption"));
        field.setLocalizableText(nullptr);
        field.setText(caption);
    }

    const notify::WarningMessage message_;
    Ref<notify::NtfWarningMessageClosed> closed_;
};

}  // namespace view::match3Editor
