#include "home/model/decor/decor_config.h"

#include "home/model/decor/begin_movable_delay.h"
#include "home/model/decor/decor_list.h"
#include "home/model/decor/show_decor_unlock_dialog.h"
#include "home/model/locationStats/location_power.h"
#include "home/view/decor/decor_view.h"
#include "player/model/inventory/inventory_items.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/events/game_events.h"
#include "services/model/profile/profile_services.h"
#include "shop/model/store/store.h"

namespace model::decor {
namespace {

using dataStorage::UserDecorRecord;
using inventory::DecorInventoryItemAsset;
using inventory::InventoryItemAssetsList;

/// Whatever decor the player gets stands in his home at once.
class AddDecor final : public Command {
public:
    explicit AddDecor(Inject in) : given_(in), decor_(in) {}

    void execute() override {
        const auto item = cast<inventory::DecorInventoryItem>(given_->inventoryItem());
        if (!item) return;
        const auto record = cast<DecorInventoryItemAsset>(item->asset());
        for (int i = 0; i < given_->changed(); ++i) decor_->createDecor(record);
    }

private:
    Ref<inventory::IInventoryItemChangedResult> given_;
    Ref<IDecorList> decor_;
};

/// "DecorAdded" and "DecorRemoved", with the names of the location and of the decor.
class DecorEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"DecorAdded", "DecorRemoved"};

    explicit DecorEvents(Inject in)
        : added_(in.named(EVENTS[0])),
          removed_(in.named(EVENTS[1])),
          decorAdded_(in),
          decorRemoved_(in) {}

    void init() override {
        decorAdded_->add(this, [this](IDecor& decor) { tell(*added_, decor); });
        decorRemoved_->add(this, [this](IDecor& decor) { tell(*removed_, decor); });
    }

private:
    static void tell(events::IGameEventSignal& event, const IDecor& decor) {
        event.call(decor.locationAsset()->name(), decor.name());
    }

    Ref<events::IGameEventSignal> added_, removed_;
    Ref<NtfDecorAdded> decorAdded_;
    Ref<NtfDecorRemoved> decorRemoved_;
};

class RegisterDecorEvents final : public Command {
public:
    explicit RegisterDecorEvents(Inject in) : request_(in) {}
    void execute() override { request_->registerObserver<DecorEvents>(); }

private:
    Ref<events::IGameEventsRequest> request_;
};

/// Tells the power of what stands in a place, or in all of them.
class FetchPowerSourcesForLocation final : public Command {
public:
    explicit FetchPowerSourcesForLocation(Inject in)
        : request_(in), storage_(in), items_(in), logger_(in) {}

    void execute() override {
        const auto& place = request_->location();
        for (const auto& row : storage_->proxy().list<UserDecorRecord>().items()) {
            if (!place || row->location_id == place->name()) append(row->decorClass);
        }
    }

private:
    void append(const std::string& name) {
        if (!items_->hasAsset(name)) return logger_->warn("Decor {0} not found", {name});
        const auto item = cast<DecorInventoryItemAsset>(items_->getInventoryAsset(name));
        if (!item) return logger_->warn("{0} is not decor", {name});
        request_->appendPower(item->power());
    }

    Ref<location::IPowerSourcesRequest> request_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<InventoryItemAssetsList> items_;
    Ref<ILogger> logger_;
};

/// Tells how many pieces of a kind stand in the current location.
class DecorCounter final : public virtual Object {
public:
    explicit DecorCounter(Inject in) : decor_(in), count_(in) {}

    void init() override {
        count_->add(this, [this](inventory::DecorCount& count) {
            for (const auto& each : decor_->decorList()) {
                if (each->inventoryItemAsset().get() == &count.asset) ++count.amount;
            }
        });
    }

private:
    Ref<IDecorList> decor_;
    Ref<inventory::NtfRequestDecorCount> count_;
};

class LoadDiscoverDialogs final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<DiscoverDialogAssetsList>(assets().xmlDataFile("inventory.xml"));
    }
};

class InitDecor final : public Command {
public:
    explicit InitDecor(Inject in) : services_(in) {}
    void execute() override { services_->mapSingleton<DecorCounter>(true); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

}  // namespace

void DecorConfig::configure() {
    map<NtfDecorAdded>().toSingleton();
    map<NtfDecorRemoved>().toSingleton();
    map<NtfDecorViewPlaced>().toSingleton();
    injector().ensure<NtfRequestDecor>();
    map<IDecorList>().toSingleton();

    Config::configure<view::decor::DecorViewConfig>();

    command<NtfRequestStaticData, LoadDiscoverDialogs>();
    command<profile::NtfRequestProfileServices, InitDecor>();
    command<events::NtfRequestGameEvents, RegisterDecorEvents>();
    command<inventory::NtfInventoryItemGived, AddDecor>();
    command<module::display::movable::NtfMovableBegined, BeginMovableDelay>();
    command<NtfDecorAdded, store::CloseStoreWindow>();
    command<location::NtfRequestPowerSourcesForLocation, FetchPowerSourcesForLocation>();
    command<displayScreen::NtfRequestScreenEnterTasks, ShowDecorUnlockDialog>();
}

}  // namespace model::decor
