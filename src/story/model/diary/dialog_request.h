#pragma once

#include <string>
#include <utility>
#include <vector>

#include "screens/view/windows/offer_handle.h"
#include "story/model/diary/dialog_controller.h"

namespace model::diary {

/// A dialog that waits for a screen on which it may be shown: "home", unless it names others.
class DialogRequest final : public virtual Object {
public:
    explicit DialogRequest(Ref<DialogController> dialog) : dialog_(std::move(dialog)) {}

    /// A pattern: "travel", "home|game", "*".
    DialogRequest* onScreen(const std::string& pattern);
    /// The layer of windows; "application" unless said otherwise.
    DialogRequest* onLayout(const std::string& layer) {
        layout_ = layer;
        return this;
    }

    const Ref<DialogController>& dialog() const { return dialog_; }
    const std::string& layout() const { return layout_; }
    const std::vector<std::string>& screenNameList() const { return screens_; }

private:
    const Ref<DialogController> dialog_;
    std::string layout_;
    std::vector<std::string> screens_;
};

class NtfRequestDialog final : public Notice<DialogRequest&> {
public:
    void callWithController(const Ref<DialogController>& dialog) {
        call(*make<DialogRequest>(dialog)->onScreen("home"));
    }
};

/// A dialog has started, for the journals. Nothing sends this so far.
class NtfDialogStarted final : public Notice<DialogAsset&, IDialogController&> {};

class DialogBuilder final : public IDialogBuilder {
public:
    DialogBuilder(Inject in, Ref<DialogRequest> request)
        : request_(std::move(request)), send_(in) {}

    IDialogBuilder* onScreen(const std::string& pattern) override;
    IDialogBuilder* onLayout(const std::string& layer) override;
    IDialogBuilder* addWindowFlag(const Value& flag) override;
    Ref<IDialogController> show() override;

private:
    DialogRequest& request() const;

    Ref<DialogRequest> request_;
    const Ref<NtfRequestDialog> send_;
};

/// The same dialog, always between black bars; null for null.
Ref<IDialog> CutSceneDialog(const Ref<IDialog>& dialog);

/// Shows lines that code has made, at once and on whatever screen.
class DialogWindow final : public virtual Object {
public:
    explicit DialogWindow(Inject in) : injector_(in.injector()), view_(in) {}

    /// Releasing the handle closes the window only when its last line has been read.
    Ref<view::IOfferHandle> display(const Ref<IReplicsFactory>& source);

private:
    Injector& injector_;
    const Later<view::IApplicationView> view_;
};
using IDialogWindow = DialogWindow;

}  // namespace model::diary
