#include "services/model/dataStorageRemote/remote_data_controller.h"

#include "platform/core/encoding/json.h"
#include "services/model/logger/logger.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace model::dataStorageRemote {
namespace {

using dataStorage::DataProxy;
using dataStorage::StoreType;
using dataStorage::TableRecord;

/// So long after a merge its rows are surely in the device's files.
constexpr double MERGE_SAVED_MS = 5000;
/// Set from a run that has lost the server until the next merge.
constexpr const char* PLAYED_ALONE_KEY = "playedAlone";

std::string brokenKey(const DataProxy::Table& table) {
    return "broken:" + table.name;
}

}  // namespace

RemoteDataController::RemoteDataController(Inject in)
    : proxy_(in),
      canWrite_(in),
      connection_(in),
      files_(in.optional()),
      window_(in),
      patchCreated_(in),
      settings_(in),
      logger_(in),
      env_(in),
      deactivate_(in) {}

void RemoteDataController::init() {
    const Ref<ITrigger> loaded =
        files_ ? files_->readyStatus() : Ref<ITrigger>(StaticTrigger::TRUE);
    const auto answered = make<OrTrigger>(connection_->readyStatus(), connection_->errorStatus());
    onTriggered(this, loaded, [this] { rememberBrokenTables(); });
    onTriggered(
        this, make<AndTrigger>(loaded, answered), [this] { pull(); }, true);
}

/// Notes in the settings which tables were damaged: the next save hides it, and the server may be
/// out of reach until much later.
void RemoteDataController::rememberBrokenTables() {
    for (DataProxy::Table& each : proxy_->tables()) {
        if (each.broken && !env_->readonly()) settings_->writeBool(brokenKey(each), true);
        each.broken |= settings_->hasKey(brokenKey(each));
    }
}

void RemoteDataController::forgetWhatWasMerged() {
    if (env_->readonly()) return;
    if (connection_->ready()->triggerValue() && settings_->hasKey(PLAYED_ALONE_KEY)) {
        settings_->deleteKey(PLAYED_ALONE_KEY);
    }
    for (const DataProxy::Table& each : proxy_->tables()) {
        if (settings_->hasKey(brokenKey(each))) settings_->deleteKey(brokenKey(each));
    }
}

void RemoteDataController::pull() {
    if (connection_->errorStatus()->triggerValue()) {
        logger_->warn("Remote server has return responce");
        return disconnect();
    }
    std::string names;
    for (const DataProxy::Table& each : proxy_->tables()) {
        if (each.CAN_STORE_TO(StoreType::REMOTE)) names += (names.empty() ? "" : ",") + each.name;
    }
    make<service::ServiceAsyncResult>(connection_->tableResource()->get()->param("tables", names))
        ->handle(this, [this](const Value& error, const Value& reply) {
            const ValueRecord* result = service::resultOf(reply);
            if (!result) return giveUp(error, reply);
            logger_->debug("Получен ответ от сервера");
            Ref<Disputes> disputes;
            try {
                disputes = make<Disputes>(proxy_, *result, connection_->lastUpdate(),
                                          settings_->hasKey(PLAYED_ALONE_KEY));
            } catch (const DataError& malformed) {
                return giveUp(malformed.message(), nullptr);
            }
            resolve(disputes);
        });
}

void RemoteDataController::giveUp(const Value& error, const Value& reply) {
    logger_->warn("Error recieve table :{0} {1}", {toJson(error), toJson(reply)});
    disconnect();
}

void RemoteDataController::resolve(const Ref<Disputes>& disputes) {
    if (!files_) return connect(*disputes, MergeResult::REMOTE);
    if (!disputes->needPlayer()) return connect(*disputes, MergeResult::LOCAL);
    window_->display(proxy_, disputes->serverCopy())
        ->handle(this, [this, disputes](const Value& error, const Value& choice) {
            if (!choice.object<MergeResult>()) return giveUp(error, choice);
            connect(*disputes, choice.object<MergeResult>());
        });
}

void RemoteDataController::connect(Disputes& disputes, const MergeResult* result) {
    buffer_ = make<RecordsBuffer>(canWrite_, patchCreated_,
                                  make<logger::SubLogger>("RecordsBuffer", logger_));
    disputes.apply(result, *buffer_);
    observe();
    Timers::once(this, MERGE_SAVED_MS, [this] { forgetWhatWasMerged(); });
    deactivate_->addOnce(this, [this] { forgetWhatWasMerged(); });
    onTriggered(this, connection_->errorStatus(), [this] { disconnect(); });
    logger_->info("Loaded");
    ready_->setTriggerValue(true);
}

void RemoteDataController::observe() {
    RecordsBuffer* buffer = buffer_.get();
    const auto write = [buffer](DataProxy::Table& table, TableRecord& row) {
        if (table.CAN_STORE_TO(StoreType::REMOTE)) buffer->write(&row);
    };
    proxy_->rowInserted.add(buffer, write);
    proxy_->rowUpdated.add(
        buffer, [write](DataProxy::Table& table, TableRecord& row, std::string_view column) {
            if (column != TableRecord::METADATA) write(table, row);
        });
    proxy_->rowDeleted.add(buffer, [buffer](DataProxy::Table& table, TableRecord& row) {
        if (table.CAN_STORE_TO(StoreType::REMOTE)) buffer->remove(&row);
    });
}

void RemoteDataController::disconnect() {
    if (!env_->readonly()) settings_->writeBool(PLAYED_ALONE_KEY, true);
    if (buffer_) buffer_->destroy();
    logger_->debug("Удаленный провайдер отключен");
    ready_->setTriggerValue(true);
}

void RemoteDataController::onDestroy() {
    if (buffer_) buffer_->destroy();
}

}  // namespace model::dataStorageRemote
