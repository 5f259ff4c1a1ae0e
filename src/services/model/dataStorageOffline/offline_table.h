#pragma once

#include "platform/core/time.h"
#include "platform/system/file.h"
#include "services/model/dataStorage/data_proxy.h"
#include "utils/io/fs_double_buffer.h"
#include "utils/trigger/trigger.h"

namespace model::dataStorageOffline {

/// Keeps one of the player's tables in files of this device.
class OfflineTable final : public virtual Object {
public:
    /// A read-only one writes nothing. `canWrite` is false while rows are being changed as one
    /// step.
    OfflineTable(dataStorage::DataProxy::Table& table, Ref<ITrigger> canWrite, Ref<ILogger> logger,
                 bool readonly);
    /// Loads the rows.
    void init() override;

    /// Something has changed: saves the table when it has been quiet for a second, and three
    /// seconds after the first change at the latest.
    void change();
    /// Saves the table in a second, changed or not.
    void flush();
    /// The program ends: saves now what isn't saved yet.
    void finish();

private:
    bool load();
    void saveIn(double ms);
    void save();

    dataStorage::DataProxy::Table& table_;
    const Ref<ITrigger> canWrite_;
    const Ref<ILogger> logger_;
    const bool readonly_;
    const File files_[2];
    FsDoubleBuffer<File> buffer_;

    bool changed_ = false;
    double firstChangeMs_ = 0;
    Ref<Timer> timer_;
    /// A save is due, but somebody is still changing rows as one step.
    bool waiting_ = false;
    bool writing_ = false;
};

}  // namespace model::dataStorageOffline
