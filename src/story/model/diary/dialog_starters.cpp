/*
 * Starts dialogs from an event, from a script command or for a page just given, and opens the
 * window for a request. The starters build a request and send it; ShowDialogWindow holds its
 * window back until a fitting screen is active. Whoever has to wait, the event's sender or the
 * script, is let go by a listener on the dialog's completion.
 */
#include "story/model/diary/dialog_starters.h"

#include "services/model/events/events_subscribe.h"
#include "story/view/dialog/dialog_view.h"
#include "utils/subscribe/subscribe_value.h"
#include "utils/trigger/on_triggered.h"

namespace model::diary {

void ShowDialogWindow::beforeExecute() {
    std::string screens;
    for (const std::string& each : request_->screenNameList()) {
        // Joins the patterns into one, so that any of them will do: "home" and "travel" become
        // "home|travel".
        screens += screens.empty() ? each : "|" + each;
    }
    onTriggered(this, screens_->getTrigger(screens.empty() ? "home" : screens),
                unsuspendAndCall(suspendWindowShow(this)));
}

Ref<view::IWindow> ShowDialogWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return injector().create<view::DialogView>(request_->dialog(), request_->layout());
}

void RegisterDialogEventsHandle::init() {
    hold(make<events::EventsSubscribe<DialogAsset>>(injector_, dialogs_->list(),
                                                    &DialogAsset::events))
        ->handleItem([this](DialogAsset& dialog) { start(dialog); });
}

void RegisterDialogEventsHandle::start(const DialogAsset& dialog) {
    const bool counted = dialog.repeats() > 0;
    // Without a positive limit nothing is read or stored. With a limit of 2, stored counts 0 and 1
    // pass and 2 stops the dialog.
    const int shown = counted ? repeats_->readOrWriteInt(dialog.repeatsId(), 0) : 0;
    if ((counted && shown >= dialog.repeats()) || !dialog.rules()->check()) return;

    const Ref<DialogRequest> request = dialog.createRequest(true, true);
    // Whoever sent the event may offer to wait: the drop window stays on the thing spoken of.
    if (injector_.has<ISubscriptional>()) {
        const Ref<ISubscriptional> sender = injector_.get<ISubscriptional>();
        sender->subscribe(nullptr);
        // Pairs with the subscribe above, and the captured reference keeps the sender alive until
        // then. Without it the sender would go on waiting after the last line.
        request->dialog()->addCompleteListener(nullptr, [sender] { sender->unsubscribe(nullptr); });
    }
    // Counts the request, not a finished dialog, and does so before sending, so that whatever the
    // request sets off reads the new number.
    if (counted) repeats_->write(dialog.repeatsId(), shown + 1);
    send_->call(*request);
}

void ShowDialogCommand::execute() {
    const auto& args = call_->command().args();
    if (args.empty()) logger_->fail("ShowDialog names no dialog");
    const std::string& name = args.front()->value();
    // An unknown name is only logged: the script is not suspended and goes straight on.
    if (!dialogs_->hasAsset(name)) return logger_->warn("Dialog {0} not found", {name});
    const Ref<IDialogController> dialog = dialogs_->dialog(name, true)->show();
    dialog->addCompleteListener(nullptr, unsuspendAndCall(call_->suspend(this)));
}

void ShowDialogForPage::execute() {
    if (!page_->dialog() || !page_->showDialog()) return;
    page_->dialog()->build(true, true)->onScreen("home")->onScreen("travel")->show();
}

}  // namespace model::diary
