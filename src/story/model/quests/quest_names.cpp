/*
 * Walks the tree of an XML element and looks up the names that stand as text in certain children,
 * so that a wrong one stops the loading. A table says which pair of parent and child holds a name
 * and which lookup it needs.
 */
#include "story/model/quests/quest_names.h"

#include "home/model/location/location_assets.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/quests/quest_assets.h"
#include "utils/text/format.h"

namespace model::quests {
namespace {

void requireQuest(const QuestBunchAssetsList& quests, const std::string& name) {
    if (!quests.getQuestFromName(name, true)) throw DataError(format("Unknown quest %s", name));
}

template <class Storage>
void requireRecord(const QuestBunchAssetsList& quests, const std::string& name) {
    // The record itself isn't used here: the call is made for the lookup, with the list of the
    // given type.
    quests.env().injector().get<Storage>()->getAsset(name);
}

/// A child whose text is a name.
struct NamingChild {
    std::string_view parent;
    std::string_view child;
    void (*require)(const QuestBunchAssetsList& quests, const std::string& name);
};

constexpr NamingChild namingChildren[] = {
    {"Rule", "quest", requireQuest},
    {"Rule", "openedQuest", requireQuest},
    {"Rule", "inventoryItem", requireRecord<inventory::InventoryItemAssetsList>},
    {"Rule", "locationClass", requireRecord<location::LocationAssetsList>},
    {"Rule", "negativeLocationClass", requireRecord<location::LocationAssetsList>},
    {"questTask", "quest", requireQuest},
    {"questTask", "recipe", requireRecord<inventory::InventoryItemAssetsList>},
    {"questTask", "startDialog", requireRecord<diary::DialogAssetsList>},
};

}  // namespace

void checkNames(const QuestBunchAssetsList& quests, const XmlElement& element) {
    for (const Ref<XmlElement>& child : element.children) {
        for (const NamingChild& each : namingChildren) {
            // The parent counts as well as the child: "recipe" is looked up under "questTask" but
            // not under "Rule".
            if (each.parent == element.name && each.child == child->name)
                each.require(quests, child->text);
        }
        try {
            // What the filter turns down isn't walked, so names deeper inside it go unchecked.
            if (assets::filterAsset(*child, quests.env())) checkNames(quests, *child);
        } catch (...) {
            // Each level reports its own step before it passes the error on, so the path to the
            // bad element is told from the inside out.
            quests.env().failedIn(element, *child);
            throw;
        }
    }
}

}  // namespace model::quests
