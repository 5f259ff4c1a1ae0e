#pragma once

#include "story/model/questTasks/task_of.h"

// Tasks about friends.

namespace model::questTasks {

/// Send so many gifts. While it runs, the player has friends to send them to.
class MakeGiftTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    void destroyListening() override;
    Helper createHelper() override;
    social::Owner* helpsAt() const override { return social::Owner::ANY; }

    Ref<ISuspended> friends_;
};

/// Visit so many friends. The same one counts again only after a day.
class VisitFriendTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

class ConnectToSocialNetworkAsset final : public QuestTaskAsset {
public:
    ConnectToSocialNetworkAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element), socialKey(getFirst("socialKey")) {}

    const std::string socialKey;
};

/// Be logged in to a network.
class ConnectToSocialNetworkTask final : public TaskOf<ConnectToSocialNetworkAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

}  // namespace model::questTasks
