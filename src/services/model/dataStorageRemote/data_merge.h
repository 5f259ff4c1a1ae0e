#pragma once

#include "services/model/dataStorage/data_proxy.h"
#include "utils/async/async_result.h"
#include "utils/enum.h"

namespace model::dataStorageRemote {

/// Which copy of the player's tables wins: the device's or the server's.
class MergeResult final : public Enum<MergeResult> {
public:
    static Constant LOCAL, REMOTE;
    using Enum::Enum;
};
inline MergeResult::Constant MergeResult::LOCAL = define("local", 0);
inline MergeResult::Constant MergeResult::REMOTE = define("remote", 1);

/// Lets the player choose between two copies that differ.
class IDataMergeWindow : public virtual Object {
public:
    /// Opens as soon as windows can be shown, and stays until there is a `MergeResult`.
    virtual Ref<IAsyncResult> display(Ref<dataStorage::DataProxy> deviceTables,
                                      Ref<dataStorage::DataProxy> serverTables) = 0;
};

}  // namespace model::dataStorageRemote
