#pragma once

#include <string>
#include <vector>

#include "datafiles/model/rules/rule_assets.h"
#include "services/model/events/event_assets.h"

namespace model::characterState {

/// Something that the pet does: an animation, when it may come, and what may follow it.
class StateAsset final : public assets::AssetItem {
public:
    /// Where the pet stands.
    static constexpr double DEFAULT_OFFSET_Y = 460;

    StateAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// Whether an event may bring it while the pet is in the state of that name.
    bool canJumpFrom(const std::string& state) const;

    const std::string animation;
    /// Told to the game whenever it is entered; empty for none.
    const std::string dispath;
    const bool loop;
    const double offsetY;
    /// Neither an event nor a quest ends it before its time.
    const bool unbreakable;
    /// The pet may show its wishes meanwhile.
    const bool bubbleAllowed;
    /// How likely it is beside others.
    const double priority;
    /// The states that may follow.
    const std::vector<std::string> jump;
    /// It is only entered while these hold.
    const Ref<rules::RuleAssetsList> rules;
    /// What brings it at once.
    const Ref<events::EventAssetsList> events;
    /// Only while the pet is in one of these states; none stands for all.
    const std::vector<std::string> from;
};

/// All states of the pet. The first one whose rules hold is what it begins with.
class StateAssetsList final : public assets::AssetStorage<StateAsset> {
public:
    /// A state that leads nowhere or comes from nowhere is an error.
    StateAssetsList(assets::IAssetsContainer& container, XmlElement& document);
};

}  // namespace model::characterState
