#pragma once

#include "platform/core/context.h"
#include "services/model/dataStorageRemote/data_merge.h"

namespace view {

/// Shows two saved games side by side, the server's and the device's. The player chooses one, and
/// confirms on a second page: the other one is lost.
class DataMergeWindow final : public model::dataStorageRemote::IDataMergeWindow {
public:
    explicit DataMergeWindow(Inject in) : injector_(in.injector()) {}

    Ref<IAsyncResult> display(Ref<model::dataStorage::DataProxy> deviceTables,
                              Ref<model::dataStorage::DataProxy> serverTables) override;

private:
    Injector& injector_;
};

class DataMergeConfig final : public Config {
public:
    using Config::Config;
    void configure() override {
        map<model::dataStorageRemote::IDataMergeWindow>().toSingleton<DataMergeWindow>();
    }
};

}  // namespace view
