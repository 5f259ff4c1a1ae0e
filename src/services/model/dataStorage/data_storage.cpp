#include "services/model/dataStorage/data_storage.h"

#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::dataStorage {
namespace {

/// The build that ran last.
constexpr const char* LAST_VERSION = "last_version";

/// A row that is made before the tables are loaded would stand beside the saved one, and hide it.
void refuseEarlyRow(DataProxy::Table& table, TableRecord& row) {
    table.rows->removeItem(Ref(&row));
    throw Error("A row of " + table.name + " was made before the tables are loaded");
}

}  // namespace

DataStorage::DataStorage(Inject in)
    : injector_(in.injector()),
      logger_(in),
      version_(in),
      settings_(in),
      secureSettings_(in.named("secure")),
      migration_(in),
      active_(in),
      request_(in) {}

void DataStorage::init() {
    const auto controllers = make<DataProxyControllers>();
    request_->call(*controllers);
    if (controllers->list.empty()) {
        logger_->warn("Nod IDataProxyController exists");
        ready_->setTriggerValue(true);
    } else {
        // Each controller is made in a turn of its own, when whoever asked for the storage has it.
        const auto loaded = make<SuspendedTrigger>();
        Slot refusal = proxy_->rowInserted.add(this, &refuseEarlyRow);
        for (const DataProxyControllers::Maker& each : controllers->list) {
            Timers::once(this, 0, [this, each, refusal, task = loaded->suspend(this)]() mutable {
                refusal.remove();
                create(each, task);
            });
        }
        onTriggered(this, loaded, [this] { becomeReady(); });
    }
    hold(make<TriggerHandler>(active_, [this](bool active) {
        if (!active) proxy_->flush();
    }));
}

void DataStorage::create(const DataProxyControllers::Maker& maker, const Ref<ISuspended>& task) {
    const Ref<ITrigger> canWrite = make<NotTrigger>(transaction_);
    const Ref<IDataProxyController> controller =
        maker(injector_, Given().put(proxy_).put(canWrite));
    unsuspendOnTriggered(controller->readyStatus(), task, true);
}

void DataStorage::becomeReady() {
    migrate();
    ready_->setTriggerValue(true);
    // In both: the secure ones are lost with their key.
    secureSettings_->writeInt(LAST_VERSION, version_->buildNumber);
    settings_->writeInt(LAST_VERSION, version_->buildNumber);
}

void DataStorage::migrate() {
    const int last =
        secureSettings_->readIntDef(LAST_VERSION, settings_->readIntDef(LAST_VERSION, -1));
    if (last == -1 || last >= version_->buildNumber) return;
    migration_->apply(last, version_->buildNumber, *proxy_);
    proxy_->flush();
    logger_->info("migration from {0} to {1}", {last, version_->buildNumber});
}

void DataStorage::onDestroy() {
    ready_->setTriggerValue(false);
}

}  // namespace model::dataStorage
