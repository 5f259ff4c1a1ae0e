#include "services/model/dataStorageOffline/offline_table.h"

#include <algorithm>
#include <set>

#include "platform/system/jobs.h"
#include "services/model/dataStorageOffline/table_file.h"
#include "utils/trigger/on_triggered.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::DataProxy;
using dataStorage::TableRecord;

constexpr double QUIET_MS = 1000;
/// What changes all the time is saved all the same.
constexpr double LONGEST_MS = 3000;

}  // namespace

OfflineTable::OfflineTable(DataProxy::Table& table, Ref<ITrigger> canWrite, Ref<ILogger> logger,
                           bool readonly)
    : table_(table),
      canWrite_(std::move(canWrite)),
      logger_(std::move(logger)),
      readonly_(readonly),
      files_{File::storage().at(table.name + ".json"), File::storage().at(table.name + ".json2")},
      buffer_(files_[0], files_[1], File::storage().at(table.name + ".marker"), logger_) {}

void OfflineTable::init() {
    if (!files_[0].exists() && !files_[1].exists()) {
        logger_->debug("New table");
        return;
    }
    if (load()) return;
    table_.broken = true;
    buffer_.revertFile();
    if (!load()) logger_->warn("Broken");
}

bool OfflineTable::load() {
    std::vector<Ref<TableRecord>> rows;
    try {
        bool exists = false;
        buffer_.read([&](BytesReader* input) {
            exists = input;
            if (input) rows = readTable(*input, table_);
        });
        if (!exists) return false;
    } catch (const std::exception&) {
        return false;  // the buffer has told it
    }

    // Of several rows with one key the last counts.
    std::set<std::string> keys;
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        if (keys.insert((*row)->key()).second) continue;
        logger_->warn("Duplicate record {0}", {(*row)->key()});
        *row = nullptr;
    }
    for (const Ref<TableRecord>& row : rows) {
        if (row) table_.rows->addItem(row);
    }
    return true;
}

void OfflineTable::change() {
    const double now = TimeSource::current().uptimeMs();
    if (!changed_) firstChangeMs_ = now;
    changed_ = true;
    saveIn(std::clamp(firstChangeMs_ + LONGEST_MS - now, 0.0, QUIET_MS));
}

void OfflineTable::flush() {
    saveIn(QUIET_MS);
}

void OfflineTable::finish() {
    if (changed_ && canWrite_->triggerValue()) save();
}

void OfflineTable::saveIn(double ms) {
    if (waiting_) return;
    if (timer_) timer_->release();
    timer_ = Timers::once(this, ms, [this] {
        waiting_ = true;
        onTriggered(this, canWrite_, [this] { save(); });
    });
}

void OfflineTable::save() {
    waiting_ = false;
    if (writing_) {
        saveIn(QUIET_MS);
        return;
    }
    for (const Ref<TableRecord>& row : ListOf<TableRecord>(table_.rows).items()) row->flush();
    // What the rows have just taken over is a part of this save.
    if (timer_) timer_->release();
    if (readonly_) return;

    BytesWriter content;
    writeTable(content, table_);
    changed_ = false;
    writing_ = true;
    logger_->debug("Flush");
    // A disk can take longer than a frame.
    Jobs::start(this, buffer_.startWrite(content.take()), [this](std::future<void> done) {
        writing_ = false;
        // After a failure the next save tries again.
        if (!buffer_.endWrite([&] { done.get(); })) changed_ = true;
    });
}

}  // namespace model::dataStorageOffline
