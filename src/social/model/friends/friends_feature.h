#pragma once

#include "services/model/features/directional_feature.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::friends {

/// Friends come with the story, or with a login to a real network.
class FriendsFeature final : public features::DirectionalFeature {
public:
    explicit FriendsFeature(Inject in) : goal_(in.named("friends_enabled")) {}

private:
    Ref<ITrigger> createDefaultRule() override { return goal_->completed(); }

    const Later<questsGoals::IQuestGoal> goal_;
};
using IFriendsFeature = FriendsFeature;

}  // namespace model::friends
