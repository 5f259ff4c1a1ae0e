#include "story/model/questTasksHelper/inventory_item_from_store.h"

#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/windows/window_catcher.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_view.h"
#include "tutorial/model/tutorial/tutorial_locks.h"

namespace model::questTasksHelper {

using tutorial::ITutorialHandle;
using tutorial::OfferItemLock;
using tutorial::TutorialWithCallback;
using tutorial::TypeAndNameLock;
using view::store::StoreView;

namespace {

/// How long something is pointed at that the player needn't touch.
constexpr double LOOK_AT_TAB_MS = 1500;
constexpr double LOOK_AT_CARD_MS = 2000;

Ref<ISuspended> mark(ITutorialHandle& step, const std::string& button) {
    return step.setTarget(TypeAndNameLock::of<Button>(button));
}

}  // namespace

InventoryItemFromStore::InventoryItemFromStore(Inject in, Ref<inventory::IInventoryItem> item,
                                               bool detailed, FollowUp followUp)
    : injector_(in.injector()),
      item_(std::move(item)),
      detailed_(detailed),
      followUp_(std::move(followUp)),
      store_(in),
      windows_(in),
      tutorial_(in) {}

const store::StoreTab* InventoryItemFromStore::tab() const {
    const auto& tabs = store::StoreTab::getList();
    const auto found = std::ranges::find_if(tabs, [&](const auto* each) {
        return store_->getTabList(*each)->getItemIndex(item_) >= 0;
    });
    return found == tabs.end() ? nullptr : *found;
}

void InventoryItemFromStore::execute() {
    if (!available()) return;
    if (detailed_) {
        tutorial_->runInQueue<TutorialWithCallback>(TutorialWithCallback::Guide(
            [self = Ref(this)](const Ref<ITutorialHandle>& step) { self->showWay(step); }));
        return;
    }
    store_->show(tab());
    windows_->onCatch<StoreView>(
        nullptr, [self = Ref(this)](StoreView& window) { self->pointAtCard(window); });
}

void InventoryItemFromStore::showWay(const Ref<ITutorialHandle>& step) {
    const auto storeButton = mark(*step, "#store_button");
    windows_->onCatch<StoreView>(nullptr, [self = Ref(this), step, storeButton](StoreView& window) {
        storeButton->release();
        const store::StoreTab* tab = self->tab();
        window.setTabsIndex(tab->order());
        const auto tabButton = mark(*step, tab->uiTabName);
        Timers::once(&window, LOOK_AT_TAB_MS, [self, step, tabButton, &window] {
            tabButton->release();
            step->complete();
            self->pointAtCard(window);
        });
    });
}

void InventoryItemFromStore::pointAtCard(StoreView& window) {
    window.scrollToItem(*item_);
    tutorial_->runInQueue<TutorialWithCallback>(
        TutorialWithCallback::Guide([self = Ref(this)](const Ref<ITutorialHandle>& step) {
            const auto card =
                step->setTarget(make<OfferItemLock>(std::vector<Ref<Object>>{self->item_}));
            if (self->followUp_) return self->followUp_(step, card, self->item_);
            Timers::once(nullptr, LOOK_AT_CARD_MS, [step, card] {
                card->release();
                step->complete();
            });
        }));
}

InventoryItemFromStore::FollowUp InventoryItemFromStore::buyDecor(Injector& injector) {
    return [&injector](const Ref<ITutorialHandle>& step, const Ref<ISuspended>& card,
                       const Ref<inventory::IInventoryItem>&) {
        using view::store::BuyConfirmWindowView;
        injector.get<windows::IWindowCatcher>()->onCatch<BuyConfirmWindowView>(
            nullptr, [step, card](BuyConfirmWindowView& window) {
                card->release();
                const auto confirm = mark(*step, "#button_confirm");
                window.windowResult().connect(nullptr, [step, confirm] {
                    confirm->release();
                    step->complete();
                });
            });
    };
}

}  // namespace model::questTasksHelper
