#pragma once

#include "player/model/inventoryNotify/inventory_notify.h"
#include "screens/view/tabs/tabs_group.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/settings/local_settings.h"
#include "shop/model/store/store.h"
#include "shop/view/store/store_button_view.h"
#include "ui/window_store.h"
#include "utils/binding/binding_group.h"

namespace view::store {

using model::inventory::IInventoryItem;
using model::store::StoreTab;

/// The store on the screen: six tabs, and one row of cards that scrolls.
class StoreView final : public LayoutWindow,
                        public IWindowWithButtonBack,
                        public IWindowWithFlags,
                        public IWindowWithPresentationEffect {
public:
    /// Where it opens; each may be null.
    StoreView(Injector& injector, const Ref<ui::window_store>& clip, const StoreTab* tab,
              Ref<IInventoryItem> selectedItem);
    void init() override;

    const StoreTab* tab() const { return tab_; }
    const Ref<IInventoryItem>& selectedItem() const { return selectedItem_; }

    /// Asks for another tab: lessons and quests lead the player with it.
    void setTabsIndex(int index) { tabsIndexChangedSignal.dispatch(index); }
    Signal<int> tabsIndexChangedSignal;
    /// Brings its card into sight. False when this shelf hasn't got it.
    bool scrollToItem(IInventoryItem& item);

    ui::window_store& clip() const { return *clip_; }
    List& scrollContainer() const { return *clip_->scroll_container(); }
    LayoutGroup& tabs() const { return *clip_->tabs(); }
    void setStoreItems(const Ref<IList>& items) { scrollContainer().setItems(items); }

    bool backButtonClicked() override { return false; }
    Ref<ISet> windowFlags() override { return flags_; }
    Ref<IRectangleFitFromRatio> showEffect() override;

private:
    Injector& injector_;
    const Ref<ui::window_store> clip_;
    const StoreTab* const tab_;
    const Ref<IInventoryItem> selectedItem_;
    const Ref<ISet> flags_;
};

/// Fills the store with the shelf of the selected tab, and opens it next time where the player left
/// it. New things come into sight by themselves, and lose their badge when their tab is left.
class StoreTabsMediator final : public Mediator {
public:
    explicit StoreTabsMediator(Inject in)
        : view_(in), store_(in), badges_(in), settings_(in), injector_(in.injector()) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    void open();
    void show(int index);
    void keepPosition();
    /// What the player has looked at is no longer new.
    void markViewed();
    void pointAtNew(int index);

    Ref<StoreView> view_;
    Ref<model::store::IStore> store_;
    Ref<model::inventoryNotify::IInventoryNotify> badges_;
    Ref<model::settings::ILocalSettings> settings_;
    Injector& injector_;
    const Ref<tabs::TabsGroup> tabs_ = make<tabs::TabsGroup>();
    int shown_ = -1;
    const model::inventory::InventoryCategory* looked_ = nullptr;
};

}  // namespace view::store
