#include "screens/model/display/error_message.h"

#include "data/ui.h"
#include "screens/view/windows/error_lines.h"

namespace model::display {

using namespace view;

Ref<IOfferHandle> ErrorMessage::request(const Ref<text::ITextItem>& text, bool autoClose) {
    return offer(
        view_->windowsQueue(),
        make<ErrorLineWindowView>(ui::error_line_window::create(injector_), text, autoClose));
}

Ref<IOfferHandle> ErrorMessage::requestNoInternet(bool autoClose) {
    return request(data::Ui::error_no_internet_connection_message(*texts_), autoClose);
}

Ref<IOfferHandle> ErrorMessage::requestNoWebConnection() {
    return offer(view_->windowsQueue(), injector_.create<WebErrorLineWindowView>(
                                            ui::error_no_web_connection_window::create(injector_),
                                            data::Ui::error_no_web_connection_message(*texts_)));
}

Ref<IOfferHandle> ErrorMessage::requestNoScreen() {
    return offer(view_->windowsQueue(), make<SystemErrorLineWindowView>(
                                            ui::error_line_window::create(injector_),
                                            data::Ui::error_no_screen_message(*texts_), false));
}

}  // namespace model::display
