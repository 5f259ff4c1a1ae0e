#pragma once

#include "datafiles/model/rules/rule_types.h"
#include "platform/core/context.h"
#include "services/model/data/data_files.h"
#include "services/model/data/load_system_static_data.h"
#include "services/model/data/static_data.h"

namespace model {

/// The loading of all data files before the first screen.
class DataConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        command<NtfRequestStaticData, LoadSystemStaticData>();
        rules::Type::add<rules::ChanceAsset>("chance");
        map<IStaticData>().toSingleton();
        map<text::IDataFiles>().toSingleton<DataFiles>();
    }
};

}  // namespace model
