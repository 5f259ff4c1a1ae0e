#pragma once

#include <filesystem>

#include "platform/system/jobs.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/profile_test.h"
#include "rewards/model/drop/drop.h"

/// Tests in which a player wins things.
class RewardsTest : public model::profile::ProfileTest {
protected:
    using Info = Ref<model::drop::IDropSourceInfo>;

    model::drop::IDrop& drops() const { return *injector().get<model::drop::IDrop>(); }
    Info itemReward(const std::string& name) const {
        return make<model::drop::DropSourceInfoFromInventoryItem>(record(name));
    }
    Info nutsReward(int amount) const {
        return make<model::drop::DropSourceInfoFromCurrency>(&nuts(), amount);
    }
    int amountOf(const std::string& item) const { return record(item)->itemInstance()->amount(); }

    /// The program is killed: only what lies on the disk at this moment is there at the next start.
    void crashAndStart() {
        namespace fs = std::filesystem;
        // Saves that are under way get to the disk, one after the other; no time passes for new
        // ones.
        for (int save = 0; save < 4; ++save) {
            Jobs::finish();
            wait(0);
        }
        const File copy = utils::makeMemoryFolder();
        fs::copy(folder_.path(), copy.path(), fs::copy_options::recursive);
        close();
        Jobs::finish();
        folder_.remove();
        fs::rename(copy.path(), folder_.path());
        startWithProfile();
    }

private:
    Ref<model::inventory::InventoryItemAsset> record(const std::string& name) const {
        return injector().get<model::inventory::InventoryItemAssetsList>()->getAsset(name);
    }
};
