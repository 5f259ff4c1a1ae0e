#pragma once

#include <functional>
#include <optional>

#include "platform/core/time.h"
#include "platform/system/file.h"
#include "services/model/dataStorage/data_proxy.h"
#include "services/model/dataStorageOffline/joint_save.h"
#include "services/utils/io/fs_double_buffer.h"

namespace model::dataStorageOffline {

/// The files of one of the player's tables, and how far they are behind it. A save has two steps:
/// the rows are taken as they are at one moment, and what was taken is kept until it is written.
class OfflineTable final : public virtual Object {
public:
    /// A read-only one writes nothing.
    OfflineTable(dataStorage::DataProxy::Table& table, Ref<ILogger> logger, bool readonly);
    /// Loads the rows, of a damaged file those of the one before. What can't be read is left alone
    /// and is an error: it may be whole.
    void init() override;

    /// Something has changed: a save is due when the table has been quiet for a second, and three
    /// seconds after the first change at the latest.
    void change();
    /// A save is due within a second, changed or not.
    void flush();
    Signal<> due;

    /// Takes the rows, if they have changed since the last time.
    void take();
    /// Something was taken that isn't in the files yet.
    bool unwritten() const { return taken_.has_value(); }

    /// What was taken, and where it belongs.
    jointSave::Write startWrite();
    /// `outcome` throws what the writing threw. After a failure the table is still `unwritten`.
    bool endWrite(const std::function<void()>& outcome);

private:
    bool isNew(std::optional<uint8_t> undecided) const;
    bool load();
    void dueIn(double ms);

    dataStorage::DataProxy::Table& table_;
    const Ref<ILogger> logger_;
    const bool readonly_;
    const File marker_;
    FsDoubleBuffer buffer_;

    bool changed_ = false;
    double firstChangeMs_ = 0;
    Ref<Timer> timer_;
    std::optional<Bytes> taken_;
    /// The write that is under way has older rows than `taken_`.
    bool takenAgain_ = false;
};

}  // namespace model::dataStorageOffline
