/*
 * Runs the registered creators in ascending priority; on a repeated check only those whose
 * multipleCheck() is true get a turn.
 */
#include "match3/creators/prestep_complete_game_object_creator.h"

namespace match3 {

void PrestepCompleteGameObjectCreatorManager::register_(
    IPrestepCompleteGameObjectCreator& creator) {
    creators_.add(creator, [](const auto& each) { return priority(each.creatorType()); });
}

void PrestepCompleteGameObjectCreatorManager::checkGameObjectsToCreate(bool repeated) {
    // Walks a copy, since a creator may unregister during its turn.
    for (const Ref<IPrestepCompleteGameObjectCreator>& each : creators_.copy()) {
        if (!repeated || each->multipleCheck()) each->checkGameObjectsToCreate();
    }
}

}  // namespace match3
