#pragma once

#include "platform/core/context.h"
#include "screens/model/display/error_message.h"
#include "screens/view/application/application_view.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"

namespace view {

/// Tells the player that their progress isn't saved, as soon as there is a screen to tell it on.
class SavingFailedMediator final : public Mediator {
public:
    explicit SavingFailedMediator(Inject in) : view_(in), failed_(in), errors_(in), texts_(in) {}
    void init() override;

private:
    void tell();

    Ref<IApplicationView> view_;
    Ref<model::dataStorageOffline::NtfSavingFailed> failed_;
    Later<model::display::IErrorMessage> errors_;
    Later<model::text::ITextStorage> texts_;
    bool untold_ = false;
};

}  // namespace view
