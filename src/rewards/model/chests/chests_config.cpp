/*
 * Registers the chests, their keys and lessons, loads the drop lists and shows the timed chest on
 * the home screen. The item factories are mapped under provider names. The mediator follows two
 * values: the amount of the chest decides whether there is an icon, and its timer decides whether
 * that icon calls for attention. A click goes back to the item's useItem, which opens the chest or
 * offers the rest of the wait.
 */
#include "rewards/model/chests/chests_config.h"

#include "home/model/panelNotifies/panel_notifies.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/model/chests/chest_opened.h"
#include "rewards/model/chests/chest_tutorials.h"
#include "rewards/model/chests/chests.h"
#include "screens/model/displayImage/just_image.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/timers/timer_views.h"
#include "utils/binding/value_handle.h"

namespace model::chests {
namespace {

using inventory::IInventoryItemFactory;
using inventory::InventoryItemFactory;

// Both lists come from the same document; each finds its own part by the name that its constructor
// passes on.
class LoadChestStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<TimedChestDropAssetsList>(assets().xmlDataFile("chests.xml"));
        appendXMLStorage<GoldenChestDropAssetsList>(assets().xmlDataFile("chests.xml"));
    }
};

/// While the player holds a timed chest, it is an icon at the side of the home screen that counts
/// down and calls when it can be opened.
class PanelNotifyTimedChestMediator final : public Mediator {
public:
    explicit PanelNotifyTimedChestMediator(Inject in)
        : panel_(in), loader_(in), clock_(in), items_(in) {}

    void init() override {
        chest_ = cast<ITimedChestInventoryItem>(items_->getAsset("timed_chest")->itemInstance());
        // The amount can change while the mediator lives, so the icon comes and goes with it. hold
        // ties this handle to the mediator.
        hold(make<ValueHandle>(chest_, "amount", [this](int amount) {
            if (amount > 0) {
                show();
            } else {
                hide();
            }
        }));
    }

protected:
    void onDestroy() override { hide(); }

private:
    void show() {
        // A further report of a positive amount must not add a second icon.
        if (icon_) return;
        const Ref<timers::ITimerView> wait = chest_->openTimeout();
        icon_ = panel_->display(make<displayImage::JustImage>(loader_, "timed_chest_small.png"),
                                make<timers::TimerText>(clock_, wait, toHHMMorMMSS));
        icon_->notifyClickedSignal().add(this, [this] { chest_->useItem(); });
        // Created after the icon because its handler uses icon_. While the timer runs, alarm and
        // notify are off; when it stops, both go on.
        calls_ = make<ValueHandle>(wait, "isRunning", [this](bool closed) {
            icon_->setAlarm(!closed);
            icon_->setNotify(!closed);
        });
    }
    void hide() {
        // Makes a second call harmless, for instance when the amount has fallen to 0 before the
        // mediator is destroyed.
        if (!icon_) return;
        // The timer handler goes first, since it would otherwise reach for an icon that is gone.
        // Emptying both members lets show build them anew.
        std::exchange(calls_, nullptr)->release();
        std::exchange(icon_, nullptr)->release();
    }

    Ref<panelNotifies::IPanelNotifyView> panel_;
    Ref<IGameAssets> loader_;
    Ref<time::ITime> clock_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<ITimedChestInventoryItem> chest_;
    Ref<panelNotifies::IPanelNotifyHandle> icon_;
    Ref<ValueHandle> calls_;
};

}  // namespace

void ChestsConfig::configure() {
    command<NtfRequestStaticData, LoadChestStaticData>();
    map<NtfChestOpened>().toSingleton();
    // The same interface is mapped four times, told apart by the provider name of each item.
    map<IInventoryItemFactory>(TimedChestItem::PROVIDER)
        .toSingleton<InventoryItemFactory<TimedChestItem>>();
    map<IInventoryItemFactory>(GoldenChestItem::PROVIDER)
        .toSingleton<InventoryItemFactory<GoldenChestItem>>();
    map<IInventoryItemFactory>(KeySilverItem::PROVIDER)
        .toSingleton<InventoryItemFactory<KeySilverItem>>();
    map<IInventoryItemFactory>(KeyGoldenItem::PROVIDER)
        .toSingleton<InventoryItemFactory<KeyGoldenItem>>();
    map<IDropFromChestTutorialWindow>().toSingleton();

    using namespace inventoryExchange;
    // The condition keeps the lesson away from purchases that failed for other reasons.
    command<NtfInventoryItemBuyFailure, ShowChestKeysTutorialWindow, IsNotEnoughSilverKeys>();
    // Limited to the right panel, so that other panels of the same type don't show the chest as
    // well.
    mediator<panelNotifies::IPanelNotifyView, PanelNotifyTimedChestMediator,
             panelNotifies::IsRightPanel>();
}

}  // namespace model::chests
