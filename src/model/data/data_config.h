#pragma once

#include "model/data/data_files.h"
#include "model/data/load_system_static_data.h"
#include "model/data/static_data.h"
#include "model/rules/rule_types.h"
#include "platform/core/context.h"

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
