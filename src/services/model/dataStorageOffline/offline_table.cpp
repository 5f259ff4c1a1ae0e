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
      marker_(File::storage().at(table.name + ".marker")),
      buffer_(File::storage().at(table.name + ".json"), File::storage().at(table.name + ".json2"),
              marker_, logger_) {}

void OfflineTable::init() {
    const File storage = File::storage();
    const std::optional<uint8_t> decided = jointSave::decidedIndex(storage, marker_);
    const std::optional<uint8_t> undecided = jointSave::undecidedIndex(storage, marker_);
    const uint8_t next = buffer_.startWrite().index;
    // Without a marker, the newer buffer may be one that doesn't count yet.
    if (decided == next || (!decided && undecided == 1 - next)) buffer_.revertInMemory();
    if (!decided && isNew(undecided)) {
        logger_->debug("New table");
        // An undecided first save may have left a file. The next save clears the marker by which
        // `isNew` knows that, and the file would look like one to fall back on.
        if (!readonly_) uncaught::guard([this] { buffer_.other().remove(); });
        return;
    }
    if (!load()) {
        table_.broken = true;
        if (readonly_) {
            buffer_.revertInMemory();
        } else {
            buffer_.revertFile();
        }
        if (!load()) {
            logger_->warn("Broken");
            if (!readonly_) uncaught::guard([this] { marker_.remove(); });
            return;
        }
    }
    // The next save fills the missing file.
    if (!buffer_.other().exists()) flush();
}

/// Whether no save was ever decided. What an undecided one has left may be a part of a transaction.
bool OfflineTable::isNew(std::optional<uint8_t> undecided) const {
    if (buffer_.current().exists()) return false;
    return !buffer_.other().exists() || (!marker_.exists() && undecided);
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
    } catch (const DataError&) {
        // The buffer has told it. The next save would write over what can perhaps still be read.
        const File& damaged = buffer_.current();
        if (!readonly_) {
            uncaught::guard(
                [&] { damaged.moveTo(File::storage().at("damaged/" + damaged.name())); });
        }
        return false;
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
    return {buffer_.startWrite(), buffer_.current(), *taken_};
}

bool OfflineTable::endWrite(const std::function<void()>& outcome) {
    if (!buffer_.endWrite(outcome)) return false;
    if (!takenAgain_) taken_.reset();
    return true;
}

}  // namespace model::dataStorageOffline
