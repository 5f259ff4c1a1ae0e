/*
 * Keeps the reminders in memory and looks through them once a minute, so they last only as long as
 * the game runs. A reset, which the base class calls when the player returns, drops both the list
 * and the timer.
 */
#include "analytics/model/localNotify/desktop_notify_manager.h"

#include "player/model/profile/profile.h"

namespace model::localNotify {
namespace {

/// Nobody waits for a reminder to the second.
constexpr double LOOK_PERIOD = 60'000;

class HasDesktopMessages final : public Guard {
public:
    explicit HasDesktopMessages(Inject in) : desktop_(in.optional()) {}
    bool approve() override { return desktop_ && desktop_->available(); }

private:
    Ref<DesktopMessages> desktop_;
};

}  // namespace

void DesktopNotifyManager::doResetAllNotify() {
    waiting_.clear();
    if (timer_) timer_->release();
}

void DesktopNotifyManager::doRegisterNotify(const std::vector<LocalNotify>& list) {
    waiting_ = list;
    timer_ = Timers::every(this, LOOK_PERIOD, [this] { showDue(); });
}

void DesktopNotifyManager::showDue() {
    const Date now = Date::now();
    std::erase_if(waiting_, [&](const LocalNotify& each) {
        // One due 20 seconds after a look is shown 40 seconds late. The test runs once for each
        // item, so showing it in here shows it once.
        if (each.date > now) return false;
        desktop_->show(each.shared->title, each.shared->body);
        return true;
    });
}

void DesktopLocalNotifyConfig::configure() {
    Config::configure<LocalNotifyConfig>();
    mediator<profile::IProfileView, DesktopNotifyManager, HasDesktopMessages>();
}

}  // namespace model::localNotify
