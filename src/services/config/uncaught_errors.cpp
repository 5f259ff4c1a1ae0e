#include "services/config/uncaught_errors.h"

#include <iostream>

namespace config {

void UncaughtErrors::init() {
    before_ = uncaught::setHandler([this](const std::exception_ptr& error) { report(error); });
}

void UncaughtErrors::report(const std::exception_ptr& error) {
    Event event{error};
    try {
        happened.dispatch(event);
    } catch (const std::exception& another) {
        std::cerr << another.what() << '\n';
    }
    if (before_) {
        before_(error);
    } else if (!event.prevented) {
        std::cerr << messageOf(error) << '\n';
    }
}

}  // namespace config
