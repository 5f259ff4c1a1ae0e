#pragma once

#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/time/time.h"
#include "services/model/variables/variables.h"

namespace model::rateApplication {

/// Decides when the player is asked: right after a win, from level 10 on. Each refusal makes the
/// next pause two days longer; who has agreed once is never asked again.
class RateApplicationService final : public virtual Object {
public:
    explicit RateApplicationService(Inject in);
    void init() override;

    /// Whether the player is to be asked. True until he has answered, or until the end of this run.
    Ref<ITrigger> needToDisplay() const { return needToDisplay_; }
    Ref<ITrigger> success() const { return success_; }
    /// How the question ended. Only the first answer counts.
    void displayResult(bool success);

private:
    void takeWin();

    Ref<variables::IVariables> settings_;
    Ref<time::ITime> clock_;
    Ref<profile::IProfilePropertyScale> level_;
    Ref<profile::NtfGameWinned> winned_;
    const Ref<Trigger> needToDisplay_ = make<Trigger>();
    const Ref<settings::TriggerFromIO> success_;
};
using IRateApplicationService = RateApplicationService;

}  // namespace model::rateApplication
