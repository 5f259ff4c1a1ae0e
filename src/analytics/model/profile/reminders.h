#pragma once

#include <cmath>

#include "platform/core/context.h"
#include "player/model/profile/property_scale.h"
#include "services/model/localNotify/local_notify.h"
#include "social/model/social/shared.h"

// What the device tells the player about his profile while the game is closed.

namespace model::profile {

/// The pet misses him after a day, after three and after seven, however well it was fed.
class RegisterHungerNotify final : public Command {
public:
    explicit RegisterHungerNotify(Inject in) : request_(in), texts_(in) {}

    void execute() override {
        remind("lumIsHungry", 1);
        remind("day3reminder", 3);
        remind("day7reminder", 7);
    }

private:
    void remind(const std::string& id, int days) {
        request_->register_(Priority::MEDIUM, social::sharedText(*texts_, id), IntervalUnits::DAY,
                            days);
    }

    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<text::ITextStorage> texts_;
};

/// Who has left without a life hears when all are back.
class RegisterHealthRestoreNotify final : public Command {
public:
    explicit RegisterHealthRestoreNotify(Inject in)
        : request_(in), texts_(in), health_(in.named("health")) {}

    void execute() override {
        const double wait = health_->timeToReachValue(health_->max())->timeLeft();
        if (!std::isfinite(wait) || health_->value() >= 1) return;
        request_->register_(Priority::HIGH, social::sharedText(*texts_, "allHealthRecovery"),
                            IntervalUnits::MS, wait);
    }

private:
    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<text::ITextStorage> texts_;
    Ref<IProfilePropertyScale> health_;
};

}  // namespace model::profile
