#include "services/config/uncaught_errors.h"

#include <iostream>
#include <utility>

namespace config {

void UncaughtErrors::init() {
    before_ = uncaught::setHandler([this](const std::exception_ptr& error) { report(error); });
}

void UncaughtErrors::report(const std::exception_ptr& error) {
    Event event{error};
    // What fails while an error is told is only written down, or it would be told for ever.
    if (!std::exchange(reporting_, true)) {
        try {
            happened.dispatch(event);
        } catch (...) {
            std::cerr << messageOf(std::current_exception()) << '\n';
        }
        reporting_ = false;
    }
    if (before_) {
        before_(error);
    } else if (!event.prevented) {
        std::cerr << messageOf(error) << '\n';
    }
}

}  // namespace config
