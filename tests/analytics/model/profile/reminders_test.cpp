#include "analytics/model/profile/reminders.h"

#include "player/model/profile/profile_test.h"

namespace model::profile {
namespace {

TEST_F(ProfileTest, OnlyAPlayerWithoutLivesIsRemindedOfThem) {
    struct Reminders final : localNotify::ILocalNotifyRequest {
        void register_(Priority*, const Ref<social::IShared>& shared, IntervalUnits* units,
                       double amount) override {
            minutes[shared->title] = units->toMS(amount) / MINUTE;
        }
        std::map<std::string, double> minutes;
    };
    const auto remindersWith = [this](double value) {
        scale("health").setValue(value);
        const auto request = make<Reminders>();
        injector().get<localNotify::NtfRequestLocalNotify>()->call(*request);
        return request->minutes;
    };
    EXPECT_FALSE(remindersWith(1).contains("All lives are back!"));
    EXPECT_NEAR(remindersWith(0)["All lives are back!"], 5 / scale("health").restPerUnit(), 1.1);
}

}  // namespace
}  // namespace model::profile
