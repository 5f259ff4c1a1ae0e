/*
 * Ties the player's tables to their files. Each row change restarts the timer of its table; when
 * that fires outside a transaction, the table's rows are taken, and one background job writes what
 * all tables have taken as a joint save. No second job starts while one runs: its completion looks
 * for newer rows itself. Requests that wait for the disk are released once nothing is left to
 * write, and aborted when a write fails.
 */
#include "services/model/dataStorageOffline/offline_tables.h"

#include <algorithm>
#include <future>
#include <utility>
#include <vector>

#include "platform/system/jobs.h"
#include "services/model/logger/logger.h"
#include "utils/trigger/on_triggered.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::DataProxy;
using dataStorage::TableRecord;

constexpr double RETRY_MS = 5000;

}  // namespace

void OfflineTables::init() {
    // The last run may have died before it had moved all markers of a decided save.
    if (!readonly_) uncaught::guard([] { jointSave::placeMarkers(File::storage()); });
    for (DataProxy::Table& each : proxy_->tables()) {
        if (!each.CAN_STORE_TO(dataStorage::StoreType::OFFLINE)) continue;
        const auto logger = make<logger::SubLogger>(each.name, logger_);
        tables_[each.name] = make<OfflineTable>(each, logger, readonly_);
    }
    // Listening starts after the tables are made, so that rows which come from the files don't
    // count as changes.
    follow();
}

void OfflineTables::follow() {
    const auto change = [this](DataProxy::Table& table) {
        if (tables_.contains(table.name)) tables_[table.name]->change();
    };
    proxy_->rowInserted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowDeleted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowUpdated.add(
        this, [=](DataProxy::Table& table, TableRecord&, std::string_view) { change(table); });
    for (const auto& each : tables_) {
        each.second->due.add(this, [this, table = each.second.get()] {
            // A timer that fires during a transaction takes nothing. The table stays changed, and
            // the signal of `canWrite_` below saves it when the transaction closes.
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

void OfflineTables::save(IRequest& request) {
    // The request is suspended here already, before the wait for `canWrite_`. If nothing has
    // changed by then, `write` finds no table and releases it at once.
    onTriggered(this, canWrite_, [this, request = Ref(&request), hold = request.suspend(this)] {
        waiting_.push_back({request, hold});
        saveChanged();
    });
}

void OfflineTables::flush() {
    if (canWrite_->triggerValue()) saveChanged();
    for (const auto& each : tables_) each.second->flush();
}

bool OfflineTables::finish() {
    // `write` returns at once while a job runs, so that job has to end first. The separate `write`
    // below is for rows taken earlier whose write has failed: they are tried once more even if a
    // transaction is open.
    waitForFiles();
    if (canWrite_->triggerValue()) saveChanged();
    write();
    waitForFiles();
    return std::ranges::none_of(tables_, [](const auto& each) { return each.second->unwritten(); });
}

void OfflineTables::saveChanged() {
    // A row that can't hand over its values must not keep all others from being saved.
    uncaught::guard([this] { proxy_->flush(); });
    // All tables are taken before the first is written. Otherwise a transaction over two tables
    // could end up in two saves.
    for (const auto& each : tables_) each.second->take();
    write();
}

void OfflineTables::write() {
    // Nothing is lost by this: after a success the callback below calls `write` again, and after a
    // failure the retry timer does.
    if (writing_) return;
    std::vector<Ref<OfflineTable>> tables;
    std::vector<jointSave::Write> writes;
    for (const auto& each : tables_) {
        if (!each.second->unwritten()) continue;
        tables.push_back(each.second);
        writes.push_back(each.second->startWrite());
    }
    if (tables.empty()) {
        // The list is emptied before the loop, so a request that comes in during a release goes
        // into a new list and doesn't disturb this one.
        for (const Waiting& each : std::exchange(waiting_, {})) {
            uncaught::guard([&] { each.hold->release(); });
        }
        return;
    }
    if (retry_) retry_->release();
    writing_ = true;
    // A disk can take longer than a frame.
    Jobs::start(
        this,
        [storage = File::storage(), writes = std::move(writes)] {
            jointSave::write(storage, writes);
        },
        [this, tables](std::future<void> done) {
            writing_ = false;
            // A plain future gives its outcome once, but each table asks for it. `&=` also calls
            // `endWrite` for the tables after a failed one, which a `&&` would skip.
            const std::shared_future<void> outcome = done.share();
            bool written = true;
            for (const auto& each : tables) written &= each->endWrite([&] { outcome.get(); });
            if (written) {
                write();  // what was taken meanwhile
                return;
            }
            retry_ = Timers::once(this, RETRY_MS, [this] { write(); });
            for (const Waiting& each : std::exchange(waiting_, {})) {
                uncaught::guard([&] { each.request->abort(); });
            }
            writeFailed.dispatch();
        });
}

void OfflineTables::waitForFiles() const {
    // The callback that clears `writing_` may start the next write at once, so one round isn't
    // always enough.
    while (writing_) {
        Jobs::finish();
        Jobs::deliver();
    }
}

}  // namespace model::dataStorageOffline
