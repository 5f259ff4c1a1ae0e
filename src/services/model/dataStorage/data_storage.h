#pragma once

#include <functional>
#include <vector>

#include "platform/core/context.h"
#include "services/config/client_version.h"
#include "services/model/dataMigration/data_migration.h"
#include "services/model/dataStorage/data_proxy.h"
#include "services/model/platform/application_active_status.h"
#include "services/model/settings/local_settings.h"
#include "utils/trigger/trigger_listener.h"

namespace model::dataStorage {

/// Loads the player's tables at the start and keeps them from then on: in files, on the server.
class IDataProxyController : public virtual Object {
public:
    /// True once the tables are as this controller knows them.
    virtual Ref<ITrigger> readyStatus() const = 0;
};

/// Collects the controllers of a build. They load one after another, in the order of their
/// registration.
///
/// A controller finds in its `Inject` the `DataProxy` and an `ITrigger` that is false while rows
/// must not be written, because somebody is changing several of them as one step.
class DataProxyControllers final : public virtual Object {
public:
    using Maker = std::function<Ref<IDataProxyController>(Injector&, const Given&)>;

    /// Others can ask the container for it as soon as it is made.
    template <class Controller>
    void add() {
        list.push_back([](Injector& injector, const Given& given) -> Ref<IDataProxyController> {
            const auto controller = injector.createWith<Controller>(given);
            injector.map<Controller>().toOwned(controller);
            return controller;
        });
    }

    std::vector<Maker> list;
};
class NtfRequestDataProxyControllers final : public Notice<DataProxyControllers&> {};

/// Nobody sends this signal: wait for the storage's `readyStatus`.
class NtfDataStorageReady final : public Notice<> {};

/// The player's data, for every module: the tables, and whether they are loaded.
class DataStorage final : public virtual Object {
public:
    explicit DataStorage(Inject in);
    void init() override;

    /// True once the tables are loaded. Nothing may be read from them before.
    Ref<ITrigger> readyStatus() const { return ready_; }
    DataProxy& proxy() const { return *proxy_; }

    /// From now until the handle is released, changes are neither saved nor sent: they will be
    /// together, or not at all when the game ends before.
    Ref<ISuspended> beginTransaction(Object* owner) { return transaction_->suspend(owner); }

protected:
    void onDestroy() override;

private:
    void create(const DataProxyControllers::Maker& maker, const Ref<ISuspended>& task);
    void becomeReady();
    void migrate();

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<config::IClientVersion> version_;
    Ref<settings::ILocalSettings> settings_;
    Ref<settings::ILocalSettings> secureSettings_;
    Ref<dataMigration::Migration> migration_;
    Ref<platform::IApplicationActiveStatus> active_;
    Ref<NtfRequestDataProxyControllers> request_;

    const Ref<DataProxy> proxy_ = make<DataProxy>();
    const Ref<Trigger> ready_ = make<Trigger>();
    const Ref<SuspendedTrigger> transaction_ = make<SuspendedTrigger>(true);
};
using IDataStorage = DataStorage;

class DataStorageConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<dataMigration::Migration>().toSingleton();
        injector().ensure<NtfDataStorageReady>();
        injector().ensure<NtfRequestDataProxyControllers>();
        map<IDataStorage>().toSingleton();
    }
};

}  // namespace model::dataStorage
