#pragma once

#include <string>
#include <vector>

#include "match3/tasks/game_task_asset.h"
#include "platform/core/encoding/xml.h"

namespace match3 {

/// What a kind of goal can be about, and how its `Task` element says so.
struct GameTaskSpecification {
    const std::vector<std::string>& getAllInnerIDs() const { return ids; }
    /// A new element about that id, with a count of 0 where the kind has one.
    Ref<XmlElement> getDefaultXML(const std::string& id) const;
    /// What an element of this kind is about.
    std::string getID(const XmlElement& element) const;

    GameTaskType type;
    std::vector<std::string> ids;
    /// The child that names the id; none when there is no choice.
    std::string_view idTag = {};
    /// The file tells the target, not the board.
    bool needsCount = false;
};

using IGameTaskSpecification = GameTaskSpecification;

const GameTaskSpecification& specificationOf(GameTaskType type);

}  // namespace match3
