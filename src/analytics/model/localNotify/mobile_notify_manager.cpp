/*
 * Hands the whole list to the phone at once, with a date for each reminder, so no timer is needed
 * here. All of it depends on ready_, which is set some time after doInit and only if the "ntf"
 * experiment says so; until then resets and new lists are ignored.
 */
#include "analytics/model/localNotify/mobile_notify_manager.h"

#include "player/model/profile/profile.h"
#include "services/model/platformAB/ab_test.h"
#include "utils/errors.h"
#include "utils/functional/next_frame.h"

namespace model::localNotify {
namespace {

/// Its id, name and description.
constexpr const char* CHANNEL = "gameNotifyChannel";

}  // namespace

void MobileNotifyManager::doInit() {
    if (!wanted_) return;
    callInNextFrame(this, [this] {
        phone_->initialize();
        if (phone_->phone() == PhoneKind::ANDROID) {
            phone_->registerChannel(CHANNEL, CHANNEL, CHANNEL);
        }
        // The base class resets right after doInit, when this is still false and the reset does
        // nothing. That is why the cancelling is repeated here.
        ready_ = true;
        // The phone still has the reminders of the last run.
        phone_->cancelAll();
    });
}

void MobileNotifyManager::doResetAllNotify() {
    if (ready_) phone_->cancelAll();
}

void MobileNotifyManager::doRegisterNotify(const std::vector<LocalNotify>& list) {
    if (!ready_ || list.empty()) return;
    if (phone_->phone() == PhoneKind::OTHER) NoMatchError::throwError();
    const char* channel = phone_->phone() == PhoneKind::ANDROID ? CHANNEL : "";
    // Ids start at 1 for each list. That fits because the previous list is cancelled when the
    // player returns.
    int id = 0;
    for (const LocalNotify& each : list) {
        phone_->schedule({++id, each.date.ms(), each.shared->title, each.shared->body, channel});
    }
}

void MobileLocalNotifyConfig::configure() {
    Config::configure<LocalNotifyConfig>();
    const auto experiment = make<platformAB::ABSingletonProvider>(injector(), "ntf");
    for (const char* without : {"1", "2"}) experiment->optionValue(without, false);
    for (const char* with : {"3", "4"}) experiment->optionValue(with, true);
    map<bool>("ntf").toProvider(experiment);
    mediator<profile::IProfileView, MobileNotifyManager>();
}

}  // namespace model::localNotify
