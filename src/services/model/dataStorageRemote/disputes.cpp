#include "services/model/dataStorageRemote/disputes.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace model::dataStorageRemote {
namespace {

using dataStorage::DataProxy;
using dataStorage::MetaField;
using dataStorage::TableRecord;

/// The columns of a pull that are notes about a row, not its values.
constexpr std::pair<const char*, const char*> META_COLUMNS[] = {
    {"meta_id", MetaField::ID},
    {"meta_created", MetaField::CREATED},
    {"meta_updated", MetaField::UPDATED},
};
/// A change so soon after this device's last patch counts as its own.
constexpr double OWN_CHANGE_MS = 1000;

void readPulledTable(DataProxy::Table& table, const ValueRecord* pulled) {
    const DataError malformed("The server's copy of " + table.name + " isn't whole");
    const ValueList* columns = pulled ? pulled->get("columns").list() : nullptr;
    const ValueList* rows = pulled ? pulled->get("rows").list() : nullptr;
    if (!columns || !rows) throw malformed;
    for (const Value& each : rows->items) {
        if (!each.list() || each.list()->items.size() != columns->items.size()) throw malformed;
        const auto values = make<ValueRecord>();
        for (size_t i = 0; i < columns->items.size(); ++i) {
            values->set(columns->items[i].toText(), each.list()->items[i]);
        }
        const Ref<TableRecord> row = table.create();
        row->fill(*values);
        for (const auto& [column, note] : META_COLUMNS) row->setMetadata(note, values->get(column));
        if (row->getMetadata(MetaField::ID).isNone()) throw DataError("Record not stored");
        table.rows->addItem(row);
    }
}

Ref<DataProxy> readPulledTables(const ValueRecord& pulled) {
    const auto copy = make<DataProxy>();
    for (DataProxy::Table& each : copy->tables()) {
        if (!each.CAN_STORE_TO(dataStorage::StoreType::REMOTE)) continue;
        readPulledTable(each, pulled.get(each.name).record());
    }
    return copy;
}

bool isStored(const TableRecord& row) {
    return !row.getMetadata(MetaField::ID).isNone();
}

bool haveSameId(const TableRecord& row, const TableRecord& stored) {
    return isStored(row) &&
           row.getMetadata(MetaField::ID).toText() == stored.getMetadata(MetaField::ID).toText();
}

/// Gives the row the server's notes about `stored`. Without that the row counts as one that the
/// server has never seen.
void storeAs(TableRecord& row, const TableRecord* stored) {
    for (const auto& [column, note] : META_COLUMNS) {
        row.setMetadata(note, stored ? stored->getMetadata(note) : Value());
    }
}

}  // namespace

Disputes::Disputes(Ref<DataProxy> device, const ValueRecord& pulled, double lastUpdate,
                   bool playedAlone)
    : device_(std::move(device)),
      server_(readPulledTables(pulled)),
      lastUpdate_(lastUpdate),
      playedAlone_(playedAlone) {}

void Disputes::init() {
    for (DataProxy::Table& each : device_->tables()) {
        if (each.CAN_STORE_TO(dataStorage::StoreType::REMOTE)) detect(each);
    }
}

void Disputes::detect(DataProxy::Table& table) {
    // Of several rows with one key the last counts.
    std::map<std::string, Dispute> byKey;
    std::vector<Dispute*> pairs;
    const auto pairUp = [&](const DataProxy::Table& copy, Row Dispute::*side) {
        for (const Row& row : ListOf<TableRecord>(copy.rows).items()) {
            const auto [found, isNew] = byKey.try_emplace(row->key());
            found->second.*side = row;
            if (isNew) pairs.push_back(&found->second);
        }
    };
    pairUp(table, &Dispute::device);
    if (!pairs.empty()) deviceIsEmpty_ = false;
    pairUp(server_->table(table.record), &Dispute::server);

    for (const Dispute* each : pairs) {
        const auto& [device, server] = *each;
        if (device && server && device->equals(*server)) {
            // The same row, whose id may never have reached the device.
            if (!haveSameId(*device, *server) && !serverHas(*device))
                storeAs(*device, server.get());
            if (haveSameId(*device, *server)) continue;
        }
        if (table.broken && server) {
            if (!device || !playedAlone_ || device->equals(*server)) {
                takeServer(*each);
                continue;
            }
            // The device's row may be progress, or a default that stands in for what was lost: it
            // doesn't tell.
            deviceIsDoubtful_ = true;
        }
        disputes_.push_back(*each);
    }
    table.broken = false;
}

bool Disputes::needPlayer() const {
    if (deviceIsDoubtful_) return true;
    return std::ranges::any_of(
        disputes_, [this](const Dispute& each) { return deviceIsEmpty_ || !autoMerge(each); });
}

bool Disputes::autoMerge(const Dispute& dispute) const {
    const auto& [device, server] = dispute;
    if (!server) return true;
    const double created = std::fmax(0, server->getMetadata(MetaField::CREATED).toNumber());
    const double changed = std::fmax(created, server->getMetadata(MetaField::UPDATED).toNumber());
    if (!device) return created <= lastUpdate_;
    return changed - lastUpdate_ <= OWN_CHANGE_MS || device->equals(*server);
}

void Disputes::apply(const MergeResult* result, RecordsBuffer& toServer) {
    for (const Dispute& each : std::exchange(disputes_, {})) {
        if (result == MergeResult::LOCAL) {
            keepDevice(each, toServer);
        } else {
            takeServer(each);
        }
    }
}

void Disputes::keepDevice(const Dispute& dispute, RecordsBuffer& toServer) const {
    const auto& [device, server] = dispute;
    const bool sameRow = device && server && haveSameId(*device, *server);
    if (server && !sameRow) toServer.remove(server);
    if (!device) return;
    // A row with an id that the server doesn't know would be sent as an update, and change nothing.
    if (!sameRow && !(server && serverHas(*device))) storeAs(*device, nullptr);
    toServer.write(device);
}

void Disputes::takeServer(const Dispute& dispute) const {
    const auto& [device, server] = dispute;
    if (!server) return device_->remove(device);
    const Row row = device ? device : device_->table(server->classInfo()).create();
    row->fill(*server->toObject());
    storeAs(*row, server.get());
    if (!device) device_->add(row);
}

/// Whether the server has a row of this id and key. It may have others of the same key, too.
bool Disputes::serverHas(const TableRecord& row) const {
    if (!isStored(row)) return false;
    return std::ranges::any_of(
        ListOf<TableRecord>(server_->table(row.classInfo()).rows).items(),
        [&](const Row& each) { return haveSameId(row, *each) && each->key() == row.key(); });
}

}  // namespace model::dataStorageRemote
