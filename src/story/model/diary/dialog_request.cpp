/*
 * Gathers on which screens, in which layer and with which window flags a dialog is to be shown,
 * then sends that as one request. The builder passes each setting on to its DialogRequest until
 * show() sends it and returns the controller. DialogWindow goes round requests and offers a view
 * to the windows queue directly.
 */
#include "story/model/diary/dialog_request.h"

#include <algorithm>

#include "story/view/dialog/dialog_view.h"
#include "utils/errors.h"

namespace model::diary {
namespace {

class CutScene final : public IDialog {
public:
    explicit CutScene(Ref<IDialog> dialog) : dialog_(std::move(dialog)) {}

    // The caller's second flag is ignored; the wrapped dialog always gets true.
    Ref<IDialogBuilder> build(bool flag, bool) override { return dialog_->build(flag, true); }
    DialogAsset* dialogAsset() override { return dialog_->dialogAsset(); }

private:
    const Ref<IDialog> dialog_;
};

}  // namespace

DialogRequest* DialogRequest::onScreen(const std::string& pattern) {
    if (std::ranges::count(screens_, pattern) == 0) screens_.push_back(pattern);
    return this;
}

DialogRequest& DialogBuilder::request() const {
    // show() empties request_, so every later call on the builder throws, a second show()
    // included.
    if (!request_) throw AlreadyCalled();
    return *request_;
}

IDialogBuilder* DialogBuilder::onScreen(const std::string& pattern) {
    request().onScreen(pattern);
    return this;
}

IDialogBuilder* DialogBuilder::onLayout(const std::string& layer) {
    request().onLayout(layer);
    return this;
}

IDialogBuilder* DialogBuilder::addWindowFlag(const Value& flag) {
    request().dialog()->addWindowFlag(flag);
    return this;
}

Ref<IDialogController> DialogBuilder::show() {
    const Ref<DialogRequest> sent(&request());
    // Cleared before sending, so the builder is already spent while the receivers run; `sent`
    // keeps the request alive.
    request_ = nullptr;
    send_->call(*sent);
    return sent->dialog();
}

Ref<IDialog> CutSceneDialog(const Ref<IDialog>& dialog) {
    return dialog ? make<CutScene>(dialog) : nullptr;
}

Ref<view::IOfferHandle> DialogWindow::display(const Ref<IReplicsFactory>& source) {
    const auto dialog = injector_.create<DialogController>(source);
    return offer(view_->windowsQueue(), injector_.create<view::DialogView>(dialog));
}

}  // namespace model::diary
