#pragma once

#include <memory>
#include <string>
#include <vector>

#include "datafiles/assets/xml/platform_connection_type.h"
#include "platform/core/logger.h"
#include "platform/system/file.h"
#include "services/utils/io/fs_double_buffer.h"

namespace model::journalMobile {

/// What a journal has to tell of one event.
class JournalItem final : public virtual Object {
public:
    JournalItem(std::string kind, Ref<ValueRecord> fields);

    const std::string target;
    const Ref<ValueRecord> body;
    /// As it stands in the file. That is written anew with each event, by another thread: thousands
    /// may wait there while the server is out of reach.
    const std::shared_ptr<const Bytes> written;
};
using IJournalItem = JournalItem;
using JournalItems = std::vector<Ref<IJournalItem>>;

/// What journals have still to deliver, oldest first. It is on the disk as well, so it waits there
/// for the next connection or the next start.
///
/// One slice at a time is under way: what is taken stays in the list until it is known to have
/// arrived.
class FileCache final : public virtual Object {
public:
    /// Each platform has a folder of its own.
    FileCache(const std::string& name, const assets::PlatformConnectionType& platform,
              Ref<ILogger> logger);
    void init() override;

    int size() const { return static_cast<int>(items_.size()); }
    void push(std::string target, Ref<ValueRecord> body);
    /// The next ones to deliver, oldest first.
    JournalItems recieve() const;
    /// Takes items from the list that have arrived.
    void remove(const JournalItems& slice);
    /// The slice has arrived, but nobody wants it. After three times the slices get smaller, until
    /// the item that spoils them is alone: that one is left out, and what stands behind it goes on.
    void refuse(const JournalItems& slice);

protected:
    void onDestroy() override;

private:
    /// In a slice.
    static constexpr size_t MOST = 50;

    FileCache(const File& folder, const std::string& name, Ref<ILogger> logger)
        : logger_(std::move(logger)),
          files_(folder.at(name), folder.at(name + "2"), folder.at(name + ".marker"), logger_) {}

    void read(BytesReader& input);
    std::vector<std::shared_ptr<const Bytes>> written() const;
    void save();
    void write();

    const Ref<ILogger> logger_;
    FsDoubleBuffer files_;
    JournalItems items_;
    size_t most_ = MOST;
    int refusals_ = 0;
    /// The files are behind the list.
    bool changed_ = false;
    bool writing_ = false;
};
using IFileCache = FileCache;

}  // namespace model::journalMobile
