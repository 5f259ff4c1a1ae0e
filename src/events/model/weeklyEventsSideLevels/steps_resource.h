#pragma once

#include <string>

#include "datafiles/model/text/text_storage.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/view/gameWindows/buy_powerup_window.h"
#include "player/model/inventory/abstract_inventory_item.h"
#include "player/model/profile/profile.h"
#include "services/model/settings/settings_io.h"
#include "services/model/timers/timer.h"
#include "utils/binding/value_handle.h"

// The tries that the levels of a trip cost.

namespace model::weeklyEventsSideLevels {

/// The `Steps` of a `Sequence`.
class StepsResourceAsset final : public assets::AssetItem {
public:
    StepsResourceAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// So many the player has at first, and again after each wait.
    const int limit;
    /// The counter that holds them. Sequences that name the same one share it, and the wait.
    const std::string counterName;
    /// In milliseconds.
    const double resetTimeout;
    /// What ends the wait when it is bought.
    const Ref<inventory::InventoryItemAsset> resetTimeoutItem;
};

/// Why the tries have changed, when no level did it: they are back, or a game that ended in a level
/// had still to pay for it.
class ResetStepsContext final : public journal::IEventContext {
public:
    ResetStepsContext() : IEventContext("reset_steps") {}
};

/// A lost level costs a try. Who has none left waits for a while, and has all of them again.
class StepsResource final : public gameLevels::ILevelEnterResource {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "steps_resource";

    /// `settings` remember the wait, and the tries of levels that aren't over.
    StepsResource(Inject in, Ref<StepsResourceAsset> asset, Ref<settings::ISettingsIO> settings);
    void init() override;

    ObservableValue<int>& amount() override { return *amount_; }
    Ref<profile::ICredit> takeCredit(int amount,
                                     const Ref<journal::IEventContext>& context) override;
    Ref<ISuspended> displayToPanel(Button& button, Container& container,
                                   ::assets::LocalizableTextField& textField) override;

    bool canRestoreAll(bool fromGameScreen) const override;
    /// Sells the rest of the wait. While there is none, it says how many tries are left.
    Ref<IAsyncResult> restoreAll(bool fromGameScreen) override;
    void registerNotify(time::ITime& time, localNotify::ILocalNotifyRequest& request) override;

private:
    void settleReserved();
    /// Goes into the wait, or out of it.
    void update();
    Ref<IAsyncResult> sellWait();
    Ref<IAsyncResult> tellFull();

    Injector& injector_;
    const Ref<StepsResourceAsset> asset_;
    const Ref<settings::ISettingsIO> settings_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<text::ITextStorage> texts_;
    const Ref<profile::ICustomCoins> counter_;
    Ref<timers::IServerTimers> timers_;
    const Ref<timers::ITimer> wait_;
    const Ref<ObservableValue<int>> amount_ = make<ObservableValue<int>>();
};

/// "steps"
class StepsResourceFactory final : public gameLevels::ILevelEnterResourceFactory {
public:
    explicit StepsResourceFactory(Inject in) : injector_(in.injector()) {}

    Ref<Object> produceAsset(assets::IAssetsContainer& container, XmlElement& element) override;
    Ref<gameLevels::ILevelEnterResource> produceResource(
        const Ref<Object>& asset, const Ref<settings::ISettingsIO>& settings) override {
        return injector_.create<StepsResource>(cast<StepsResourceAsset>(asset), settings);
    }

private:
    Injector& injector_;
};

/// "reset_steps_item": the end of the wait. Nobody buys it without being asked.
class ResetStepsItem final : public inventory::InventoryItem {
public:
    using InventoryItem::InventoryItem;

protected:
    Ref<inventory::IBuyRequest> showBuyConfirm(const Purchase& purchase) override {
        return ask<view::gameWindows::ShowPowerupBuyConfirmWindow>(purchase);
    }
};
using ResetStepsItemFactory = inventory::InventoryItemFactory<ResetStepsItem>;

}  // namespace model::weeklyEventsSideLevels
