#include "home/model/decor/show_decor_unlock_dialog.h"

#include <ranges>

#include "home/view/decor/unlock_scene.h"
#include "home/view/home/home_view.h"
#include "screens/model/sound/sound_system.h"

namespace model::decor {

using inventory::InventoryCategory;
using inventory::InventoryItemAsset;

ShowDecorUnlockDialog::ShowDecorUnlockDialog(Inject in)
    : injector_(in.injector()),
      request_(in),
      level_(in.named("level")),
      settings_(in),
      items_(in),
      dialogs_(in) {}

void ShowDecorUnlockDialog::execute() {
    const int level = static_cast<int>(level_->value());
    const int presented = settings_->readIntDef("level", 0);
    if (presented == 0) return settings_->writeInt("level", level);
    if (presented >= level) return;
    item_ = unlockedBy(level);
    if (item_ && dialogs_->getAsset(item_->name())->dialog)
        request_->register_<view::HomeView>(this);
}

Ref<InventoryItemAsset> ShowDecorUnlockDialog::unlockedBy(int level) const {
    const auto isMeant = [level](const Ref<InventoryItemAsset>& item) {
        const auto* category = item->category();
        return item->unlockLevel() == level && !item->hidden() &&
               (category == InventoryCategory::FOOD || category == InventoryCategory::DECOR ||
                category == InventoryCategory::PLANT);
    };
    const auto newestFirst = items_->list() | std::views::reverse;
    const auto found = std::ranges::find_if(newestFirst, isMeant);
    return found == newestFirst.end() ? nullptr : *found;
}

void ShowDecorUnlockDialog::start(const Ref<ISuspended>& done) {
    settings_->writeInt("level", static_cast<int>(level_->value()));
    injector_.create<view::decor::UnlockScene>(item_, dialogs_->getAsset(item_->name())->dialog)
        ->play(done);
    injector_.get<sound::ISoundSystem>()->play("new_item_unlock", "unlock_dialog");
}

}  // namespace model::decor
