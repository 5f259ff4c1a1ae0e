#pragma once

#include <optional>
#include <string>

#include "screens/controller/show_confirm_window.h"
#include "screens/view/windows/confirm_window.h"
#include "utils/request/request.h"

class InputField;

namespace ui {
class window_input;
}

namespace view {

/// Asks the player for a line of text: the name of the pet.
///
///     const auto request = make<InputRequest>(name);
///     requestInput->call(*request);
///     request->addCompleteHandler(this, [this, request] { rename(*request->resultValue()); });
class InputRequest final : public Request {
public:
    explicit InputRequest(std::string defaultValue) : defaultValue_(std::move(defaultValue)) {}

    /// What the field offers at first, and the answer of a player who leaves it empty.
    const std::string& defaultValue() const { return defaultValue_; }
    const std::optional<std::string>& resultValue() const { return result_; }
    void setResult(std::string text) { result_ = std::move(text); }

private:
    const std::string defaultValue_;
    std::optional<std::string> result_;
};

class NtfRequestInput final : public Notice<InputRequest&> {};

/// Holds the request back until its window has closed.
class ShowInputWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowInputWindow(Inject in) : ShowConfirmWindow(in), request_(in) {}

protected:
    void beforeExecute() override { waiting_ = request_->suspend(this); }
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowResult(const Value&) override { answer(); }
    void onRelaseAssets() override { answer(); }

private:
    void answer();

    Ref<InputRequest> request_;
    Ref<ISuspended> waiting_;
};

class InputMessageView final : public ConfirmWindowView {
public:
    InputMessageView(const Ref<ui::window_input>& layout, Ref<InputRequest> request);

    InputRequest& request() const { return *request_; }
    InputField& input() const;

private:
    const Ref<ui::window_input> layout_;
    const Ref<InputRequest> request_;
};

/// Hands each new text to the request, so that it is there whatever closes the window.
class InputMessageMediator final : public Mediator {
public:
    explicit InputMessageMediator(Inject in) : window_(in) {}
    void init() override;

private:
    void takeText();

    Ref<InputMessageView> window_;
};

}  // namespace view
