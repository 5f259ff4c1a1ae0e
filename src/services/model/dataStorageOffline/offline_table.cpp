#include "services/model/dataStorageOffline/offline_table.h"

#include <algorithm>
#include <set>

#include "services/model/dataStorageOffline/table_file.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::DataProxy;
using dataStorage::TableRecord;

constexpr double QUIET_MS = 1000;
/// A table that is never quiet is saved so long after its first change.
constexpr double LONGEST_MS = 3000;

}  // namespace

OfflineTable::OfflineTable(DataProxy::Table& table, Ref<ILogger> logger, bool readonly)
    : table_(table),
      logger_(std::move(logger)),
      readonly_(readonly),
      files_{File::storage().at(table.name + ".json"), File::storage().at(table.name + ".json2")},
      marker_(File::storage().at(table.name + ".marker")),
      buffer_(files_[0], files_[1], marker_, logger_) {}

void OfflineTable::init() {
    const std::optional<uint8_t> decided = jointSave::decidedIndex(File::storage(), marker_);
    if (decided == buffer_.startWrite().index) buffer_.revertInMemory();
    if (!decided && isNew()) {
        logger_->debug("New table");
        // An undecided first save may have left this file. The next save clears the marker by which
        // `isNew` knows that, and the file would look like one to fall back on.
        if (!readonly_) uncaught::guard([this] { files_[1].remove(); });
        return;
    }
    if (load()) return;
    table_.broken = true;
    if (readonly_) {
        buffer_.revertInMemory();
    } else {
        buffer_.revertFile();
    }
    if (!load()) logger_->warn("Broken");
}

/// Whether no save was ever decided. What an undecided one has left may be a part of a transaction.
bool OfflineTable::isNew() const {
    if (files_[0].exists()) return false;
    return !files_[1].exists() ||
           (!marker_.exists() && jointSave::isUndecided(File::storage(), marker_));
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
    dueIn(std::clamp(firstChangeMs_ + LONGEST_MS - now, 0.0, QUIET_MS));
}

void OfflineTable::flush() {
    if (changed_) return;
    // The table has no changes, so nothing is lost if the game ends before the timer does.
    if (timer_) timer_->release();
    timer_ = Timers::once(this, QUIET_MS, [this] {
        change();
        due.dispatch();
    });
}

void OfflineTable::dueIn(double ms) {
    if (timer_) timer_->release();
    timer_ = Timers::once(this, ms, [this] { due.dispatch(); });
}

void OfflineTable::take() {
    if (!changed_) return;
    for (const Ref<TableRecord>& row : ListOf<TableRecord>(table_.rows).items()) {
        uncaught::guard([&] { row->flush(); });
    }
    // Rows that put in newer values have started the timer again, but this save has those already.
    timer_->release();
    if (!readonly_) {
        BytesWriter content;
        writeTable(content, table_);
        taken_ = content.take();
        takenAgain_ = true;
    }
    changed_ = false;
}

jointSave::Write OfflineTable::startWrite() {
    logger_->debug("Flush");
    takenAgain_ = false;
    return {buffer_.startWrite(), *taken_};
}

bool OfflineTable::endWrite(const std::function<void()>& outcome) {
    if (!buffer_.endWrite(outcome)) return false;
    if (!takenAgain_) taken_.reset();
    return true;
}

}  // namespace model::dataStorageOffline
