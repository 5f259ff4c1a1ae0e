/*
 * Parses a line's destination once, in the constructor, and carries it out in `execute`. Going to
 * the home or travel screen holds the dialog line until that screen is active; the other targets
 * act at once and hold nothing.
 */
#include "story/model/diary/replic_navigate.h"

#include <iterator>
#include <sstream>
#include <vector>

#include "board/notify/game/game_signals.h"
#include "home/model/location/current_location.h"
#include "home/view/travel/notify.h"
#include "screens/view/application/notify.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "social/model/friends/friends.h"
#include "utils/trigger/on_triggered.h"

namespace model::diary {

ReplicNavigate::ReplicNavigate(Injector& injector, const std::string& text) : injector_(injector) {
    std::istringstream stream(text);
    const std::vector<std::string> words(std::istream_iterator<std::string>(stream), {});
    target_ = NavigateTarget::parse(words.empty() ? "" : words[0]);
    if (target_ == NavigateTarget::HOME && words.size() > 1) {
        location_ = injector.get<location::LocationAssetsList>()->getAsset(words[1]);
    }
    // "friend net 42" fills both fields. "friend none", or any other count of words, leaves them
    // empty, and `visitFriend` then sets no current friend.
    if (target_ == NavigateTarget::FRIEND && words.size() == 3 && words[1] != "none") {
        network_ = words[1];
        friendKey_ = words[2];
    }
}

void ReplicNavigate::execute(ISuspendable& line) const {
    if (target_ == NavigateTarget::HOME) {
        // Set before the screen is checked: if home is already shown, `goTo` returns at once, and
        // the location must change all the same.
        if (location_) injector_.get<location::ICurrentLocation>()->setLocation(location_);
        goTo<view::NtfRequestHomeScreen>("home", line);
    } else if (target_ == NavigateTarget::TRAVEL) {
        goTo<view::NtfRequestTravelWindow>("travel", line);
    } else if (target_ == NavigateTarget::FRIEND) {
        visitFriend();
    } else {
        // Reached for "game" and for whatever else isn't one of the three targets above.
        injector_.get<notify::NtfGameButtonClicked>()->call(nullptr, nullptr);
    }
}

template <class Request>
void ReplicNavigate::goTo(const std::string& screen, ISuspendable& line) const {
    const auto there = injector_.get<view::IActiveScreenTriggerFabric>()->getTrigger(screen);
    if (there->triggerValue()) return;
    // The request first: when it fails, nothing is held.
    injector_.get<Request>()->call();
    onTriggered(&line, there, unsuspendAndCall(line.suspend(nullptr)));
}

void ReplicNavigate::visitFriend() const {
    const auto friends = injector_.get<friends::IFriends>();
    friends->setCurrentFriend(network_.empty() ? nullptr
                                               : friends->getFriend(network_, friendKey_));
}

}  // namespace model::diary
