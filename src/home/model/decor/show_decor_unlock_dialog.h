#pragma once

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/settings/local_settings.h"

namespace model::decor {

/// Presents the newest thing that the player's level has unlocked, when he is at home again.
class ShowDecorUnlockDialog final : public Command, public IAsyncQueueTask {
public:
    explicit ShowDecorUnlockDialog(Inject in);
    void execute() override;

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return 10; }

private:
    Ref<inventory::InventoryItemAsset> unlockedBy(int level) const;

    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<profile::IProfilePropertyScale> level_;
    /// The level at which something was presented last.
    Ref<settings::ILocalSettings> settings_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<inventory::InventoryItemAsset> item_;
};

}  // namespace model::decor
