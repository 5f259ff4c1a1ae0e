#pragma once

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/settings/local_settings.h"
#include "story/model/diary/dialog_assets.h"

namespace model::decor {

/// What is said when an item of inventory.xml is unlocked; mostly nothing.
class DiscoverDialogAsset final : public assets::AssetItem {
public:
    DiscoverDialogAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          dialog(
              getFirstAssetItem<diary::DialogAsset>("DiscoverDialog", Ref<diary::DialogAsset>())) {}

    const Ref<diary::DialogAsset> dialog;
};

class DiscoverDialogAssetsList final : public assets::AssetStorage<DiscoverDialogAsset> {
public:
    DiscoverDialogAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "inventoryItem") {}
};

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
    Ref<DiscoverDialogAssetsList> dialogs_;
    Ref<inventory::InventoryItemAsset> item_;
};

}  // namespace model::decor
