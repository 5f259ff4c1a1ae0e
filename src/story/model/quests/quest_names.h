#pragma once

#include "platform/core/encoding/xml.h"

namespace model::quests {

class QuestBunchAssetsList;

/// Rules, and some tasks, look up what they name only when the story gets to them. This refuses a
/// wrong name while the file is read, weeks of play earlier.
void checkNames(const QuestBunchAssetsList& quests, const XmlElement& element);

}  // namespace model::quests
