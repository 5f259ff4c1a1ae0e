#include "screens/view/application/application_errors_mediator.h"

#include "platform/system/failure.h"

namespace view {

void ApplicationErrorsMediator::handle(const std::exception_ptr& error) {
    ILogger::Args arguments{messageOf(error)};
    try {
        std::rethrow_exception(error);
    } catch (const LoggerError&) {
        return;  // it was told where it happened
    } catch (const Error& known) {
        arguments.push_back(known.name());
        if (known.id() == failure::inputOutput || known.id() == failure::security ||
            known.id() == failure::noSpace) {
            // Something couldn't be loaded or stored. Whoever wanted it does without.
            logger_->warn("{0} {1}", arguments);
            return;
        }
    } catch (...) {
        arguments.push_back(nullptr);
    }
    happened_->call(error);
    try {
        logger_->error("{0} {1}", arguments);
    } catch (const LoggerError&) {
        // Nobody is left whom it could stop.
    }
}

}  // namespace view
