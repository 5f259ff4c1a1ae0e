/*
 * Queues a text for each trouble and, once a real screen is active, requests them in the order in
 * which they came.
 */
#include "screens/view/application/saving_troubles_mediator.h"

#include "data/ui.h"

namespace view {

void SavingTroublesMediator::init() {
    const auto tellOf = [this](Signal<>& trouble, Text text) {
        trouble.add(this, [this, text] {
            untold_.push_back(text);
            tell();
        });
    };
    tellOf(*failed_, data::Ui::error_no_saving_message);
    tellOf(*damaged_, data::Ui::error_damaged_save_message);
    view_->screenAddedSignal.add(this, [this](IScreenView&) { tell(); });
}

void SavingTroublesMediator::tell() {
    if (!isRealScreen(view_->activeScreen())) return;
    // The list is emptied before the first request, so a tell() set off meanwhile can't report the
    // same text twice.
    for (const Text text : std::exchange(untold_, {})) errors_->request(text(*texts_));
}

}  // namespace view
