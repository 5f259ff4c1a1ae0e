#include "rewards/model/chest/chest.h"

namespace model::chest {

void ChestConfig::configure() {
    map<NtfChestSlotAdded>().toSingleton();
    map<NtfChestSlotRemoved>().toSingleton();
    map<NtfDecorPlacedIntoChest>().toSingleton();
    map<NtfDecorPlacedIntoFullChest>().toSingleton();
    map<NtfDecorPlacedIntoChestSuccessfully>().toSingleton();
}

}  // namespace model::chest
