#pragma once

#include "social/model/friends/friends.h"
#include "story/model/questTasksHelper/quest_task_helper.h"

namespace model::questTasksHelper {

/// Opens the window of the player's friends.
class ShowFriends final : public IQuestTaskHelper {
public:
    explicit ShowFriends(Inject in) : window_(in) {}

    bool available() const override { return true; }
    void execute() override { window_->call(); }

private:
    Ref<friends::NtfRequestFriendsWindow> window_;
};

}  // namespace model::questTasksHelper
