/*
 * Remembers a failed save in one flag and reports it once a real screen is active; several
 * failures before that give a single message.
 */
#include "screens/view/application/saving_failed_mediator.h"

#include "data/ui.h"

namespace view {

void SavingFailedMediator::init() {
    failed_->add(this, [this] {
        untold_ = true;
        tell();
    });
    view_->screenAddedSignal.add(this, [this](IScreenView&) { tell(); });
}

void SavingFailedMediator::tell() {
    if (!untold_ || !isRealScreen(view_->activeScreen())) return;
    untold_ = false;
    errors_->request(data::Ui::error_no_saving_message(*texts_));
}

}  // namespace view
