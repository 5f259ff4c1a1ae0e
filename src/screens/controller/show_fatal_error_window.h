#pragma once

#include "data/dialogs.h"
#include "screens/model/diary/dialog.h"
#include "screens/model/display/fatal_action.h"
#include "services/config/client_version.h"
#include "services/model/logger/logger.h"

namespace controller {

/// Tells the player of an error that nobody caught, and then does what the build does about it.
/// Developers have their log instead.
class ShowFatalErrorWindow final : public Command {
public:
    explicit ShowFatalErrorWindow(Inject in)
        : error_(in.value<std::exception_ptr>()),
          version_(in),
          commands_(in),
          dialogs_(in.optional()),
          fatalAction_(in.value<model::display::FatalAction>("fatalAction")) {}

    void execute() override {
        if (version_->developerMode || !dialogs_) return;
        // What fails once often fails in every frame; one apology is enough.
        commands_->unmap<model::logger::NtfErrorHappend, ShowFatalErrorWindow>();
        const auto dialog = dialogs_->dialog(data::Dialogs::System_error_happend, true);
        dialog->onScreen("*")->onLayout("system")->show()->addCompleteListener(
            nullptr, [act = fatalAction_, error = error_] { act(error); });
    }

private:
    std::exception_ptr error_;
    Ref<config::IClientVersion> version_;
    Ref<CommandMap> commands_;
    Ref<model::diary::IDialogs> dialogs_;
    model::display::FatalAction fatalAction_;
};

}  // namespace controller
