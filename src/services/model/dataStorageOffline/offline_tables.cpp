#include "services/model/dataStorageOffline/offline_tables.h"

#include <algorithm>
#include <future>
#include <vector>

#include "platform/system/jobs.h"
#include "services/model/logger/logger.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::DataProxy;
using dataStorage::TableRecord;

constexpr double RETRY_MS = 5000;

/// The markers of a save are gathered in a folder of the first name. The moment in which it gets
/// the second decides the save, for all tables at once.
constexpr const char* GATHERED_MARKERS = "markers.new";
constexpr const char* DECIDED_MARKERS = "markers";

void placeDecidedMarkers(const File& storage) {
    const File decided = storage.at(DECIDED_MARKERS);
    for (const File& each : decided.list()) each.moveTo(storage.at(each.name()));
    decided.remove();
}

void writeTogether(const File& storage, const std::vector<OfflineTable::Write>& writes) {
    placeDecidedMarkers(storage);
    const File gathered = storage.at(GATHERED_MARKERS);
    gathered.remove();
    for (const auto& [target, content] : writes) {
        target.buffer.write(content);
        gathered.at(target.marker.name()).write(Bytes{target.index});
    }
    gathered.moveTo(storage.at(DECIDED_MARKERS));
    placeDecidedMarkers(storage);
}

}  // namespace

void OfflineTables::init() {
    // The last run may have died in the middle of it.
    if (!readonly_) uncaught::guard([] { placeDecidedMarkers(File::storage()); });
    for (DataProxy::Table& each : proxy_->tables()) {
        if (!each.CAN_STORE_TO(dataStorage::StoreType::OFFLINE)) continue;
        const auto logger = make<logger::SubLogger>(each.name, logger_);
        tables_[&each] = make<OfflineTable>(each, logger, readonly_);
    }
    follow();
}

void OfflineTables::follow() {
    const auto change = [this](DataProxy::Table& table) {
        if (tables_.contains(&table)) tables_[&table]->change();
    };
    proxy_->rowInserted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowDeleted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowUpdated.add(
        this, [=](DataProxy::Table& table, TableRecord&, std::string_view) { change(table); });
    for (const auto& each : tables_) {
        each.second->due.add(this, [this, table = each.second.get()] {
            if (!canWrite_->triggerValue()) return;
            table->take();
            write();
        });
    }
    // When the first transaction opens, what was finished before must not wait for it. When the
    // last one closes, its changes go together.
    canWrite_->triggerSignal().add(
        this, [this](ITrigger&) { uncaught::guard([this] { saveChanged(); }); });
}

void OfflineTables::flush() {
    if (canWrite_->triggerValue()) saveChanged();
    for (const auto& each : tables_) each.second->flush();
}

bool OfflineTables::finish() {
    waitForFiles();
    if (canWrite_->triggerValue()) saveChanged();
    write();
    waitForFiles();
    return std::ranges::none_of(tables_, [](const auto& each) { return each.second->unwritten(); });
}

void OfflineTables::saveChanged() {
    proxy_->flush();
    for (const auto& each : tables_) each.second->take();
    write();
}

void OfflineTables::write() {
    if (writing_) return;
    std::vector<Ref<OfflineTable>> tables;
    std::vector<OfflineTable::Write> writes;
    for (const auto& each : tables_) {
        if (!each.second->unwritten()) continue;
        tables.push_back(each.second);
        writes.push_back(each.second->startWrite());
    }
    if (tables.empty()) return;
    if (retry_) retry_->release();
    writing_ = true;
    // A disk can take longer than a frame.
    Jobs::start(
        this,
        [storage = File::storage(), writes = std::move(writes)] { writeTogether(storage, writes); },
        [this, tables](std::future<void> done) {
            writing_ = false;
            const std::shared_future<void> outcome = done.share();
            bool written = true;
            for (const auto& each : tables) written &= each->endWrite([&] { outcome.get(); });
            if (written) {
                write();  // what was taken meanwhile
                return;
            }
            retry_ = Timers::once(this, RETRY_MS, [this] { write(); });
            writeFailed.dispatch();
        });
}

void OfflineTables::waitForFiles() const {
    while (writing_) {
        Jobs::finish();
        Jobs::deliver();
    }
}

}  // namespace model::dataStorageOffline
