#pragma once

#include <filesystem>

#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/profile_test.h"

namespace model::inventory {

/// Tests on the player's things, in a game that can be killed.
class ItemsTest : public profile::ProfileTest {
protected:
    IInventoryItem& item(const std::string& name) const {
        return *injector().get<InventoryItemAssetsList>()->getAsset(name)->itemInstance();
    }
    /// What the disk would hold if the game were killed now.
    void rememberDisk() {
        std::filesystem::remove_all(copy());
        std::filesystem::copy(dataFolder(), copy(), std::filesystem::copy_options::recursive);
    }
    void startFromRememberedDisk() {
        close();
        std::filesystem::remove_all(dataFolder());
        std::filesystem::rename(copy(), dataFolder());
        startWithProfile();
    }
    std::filesystem::path dataFolder() const { return folder_.path(); }
    std::filesystem::path copy() const { return dataFolder().string() + "-killed"; }
};

}  // namespace model::inventory
