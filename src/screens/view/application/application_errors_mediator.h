#pragma once

#include "services/config/uncaught_errors.h"
#include "services/model/logger/logger.h"

namespace view {

/// Tells the game of errors that nobody caught, as soon as there is somebody to tell.
class ApplicationErrorsMediator final : public Mediator {
public:
    explicit ApplicationErrorsMediator(Inject in) : errors_(in), happened_(in), logger_(in) {}
    void init() override {
        errors_->happened.add(this, [this](config::UncaughtErrors::Event& event) {
            event.preventDefault();
            handle(event.error);
        });
    }

private:
    void handle(const std::exception_ptr& error);

    Ref<config::UncaughtErrors> errors_;
    Ref<model::logger::NtfErrorHappend> happened_;
    Ref<ILogger> logger_;
};

}  // namespace view
