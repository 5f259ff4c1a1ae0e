/*
 * Puts a request for text on the screen and sees to it that the request gets an answer. The
 * command suspends the request before it runs and lets it go on when the window has its result or
 * its assets are released, whichever comes first. Meanwhile the mediator writes each edit into
 * that same request, so that closing has nothing left to collect.
 */
#include "screens/view/windows/input/input_window.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "ui/window_input.h"

namespace view {

Ref<IWindow> ShowInputWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    const auto layout = ui::window_input::create(injector());
    const auto texts = injector().get<model::text::ITextStorage>();
    layout->message()->setLocalizableText(data::Ui::window_input_message_text(*texts));
    return make<InputMessageView>(layout, request_);
}

void ShowInputWindow::answer() {
    if (!waiting_) return;
    if (!request_->resultValue()) request_->setResult(request_->defaultValue());
    // Emptied before the release, so that the second of the two calls finds null and stops.
    std::exchange(waiting_, nullptr)->release();
}

InputMessageView::InputMessageView(const Ref<ui::window_input>& layout, Ref<InputRequest> request)
    : ConfirmWindowView(layout, {WindowResult::SUCCESS}),
      layout_(layout),
      request_(std::move(request)) {}

InputField& InputMessageView::input() const {
    return *layout_->input();
}

void InputMessageMediator::init() {
    InputField& input = window_->input();
    input.setText(window_->request().defaultValue());
    input.setPrompt(window_->request().defaultValue());
    input.selectAll();
    input.setFocus();
    input.on(DisplayEvent::Type::AddedToStage, this, [&input] { input.setFocus(); });
    input.changed.add(this, [this] { takeText(); });
    input.on(DisplayEvent::Type::Enter, this, CloseWindowWith(*window_, WindowResult::SUCCESS));
}

void InputMessageMediator::takeText() {
    // Once the window has its result, the answer stands and later edits are ignored.
    if (!window_->windowResult().value().isNone()) return;
    std::string text = window_->input().text();
    // Of "  Max " remains "Max". With nothing but spaces the search gives npos, npos + 1 wraps to
    // 0, and all is erased: the default is the answer then.
    text.erase(text.find_last_not_of(' ') + 1);
    text.erase(0, text.find_first_not_of(' '));
    InputRequest& request = window_->request();
    request.setResult(text.empty() ? request.defaultValue() : text);
}

}  // namespace view
