#pragma once

#include <vector>

#include "platform/core/context.h"
#include "screens/model/display/error_message.h"
#include "screens/view/application/application_view.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"

namespace view {

/// Tells the player that their progress isn't saved, or that a part of it was damaged, as soon as
/// there is a screen to tell it on.
class SavingTroublesMediator final : public Mediator {
public:
    explicit SavingTroublesMediator(Inject in)
        : view_(in), failed_(in), damaged_(in), errors_(in), texts_(in) {}
    void init() override;

private:
    using Text = Ref<model::text::ITextItem> (*)(model::text::ITextStorage&);

    void tell();

    Ref<IApplicationView> view_;
    Ref<model::dataStorageOffline::NtfSavingFailed> failed_;
    Ref<model::dataStorageOffline::NtfSaveDamaged> damaged_;
    Later<model::display::IErrorMessage> errors_;
    Later<model::text::ITextStorage> texts_;
    std::vector<Text> untold_;
};

}  // namespace view
