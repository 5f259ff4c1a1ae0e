#include "analytics/model/rateApplication/rate_application_service.h"

#include "services/model/time/pause.h"

namespace model::rateApplication {
namespace {

constexpr int MIN_LEVEL = 10;
constexpr double INTERVAL_SCALE = 172'800'000;  // two days
constexpr const char* SETTINGS_ATTEMPTS = "attempt";
constexpr const char* SETTINGS_LAST_ATTEMPT_TIME = "time";
constexpr const char* SETTINGS_SUCCESS = "success";

}  // namespace

RateApplicationService::RateApplicationService(Inject in)
    : settings_(in.named("rateMe")),
      clock_(in),
      level_(in.named("level")),
      winned_(in),
      success_(make<settings::TriggerFromIO>(settings_, SETTINGS_SUCCESS, false)) {}

void RateApplicationService::init() {
    winned_->add(this, [this] { takeWin(); });
}

void RateApplicationService::takeWin() {
    if (success_->triggerValue() || level_->value() < MIN_LEVEL) return;
    const int attempts = settings_->readIntDef(SETTINGS_ATTEMPTS, 0);
    const double last = settings_->readFloatDef(SETTINGS_LAST_ATTEMPT_TIME, 0);
    if (time::isPauseOver(*clock_, last, attempts * INTERVAL_SCALE))
        needToDisplay_->setTriggerValue(true);
}

void RateApplicationService::displayResult(bool success) {
    if (!needToDisplay_->triggerValue()) return;
    needToDisplay_->setTriggerValue(false);
    settings_->writeInt(SETTINGS_ATTEMPTS, settings_->readIntDef(SETTINGS_ATTEMPTS, 0) + 1);
    settings_->writeFloat(SETTINGS_LAST_ATTEMPT_TIME, clock_->ms());
    if (success) success_->setTriggerValue(true);
}

}  // namespace model::rateApplication
