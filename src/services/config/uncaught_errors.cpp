#include "services/config/uncaught_errors.h"

#include <iostream>
#include <utility>

namespace config {

void UncaughtErrors::init() {
    before_ = uncaught::setHandler([this](const std::exception_ptr& error) { report(error); });
}

void UncaughtErrors::report(const std::exception_ptr& error) {
    Event event{error};
    // An error that happens while another one is told isn't told in turn, or that might never end.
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
