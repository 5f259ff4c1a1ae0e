#include "services/model/dataStorageOffline/offline_data_controller.h"

#include "platform/system/jobs.h"
#include "services/model/logger/logger.h"

namespace model::dataStorageOffline {

using dataStorage::DataProxy;
using dataStorage::TableRecord;

OfflineDataController::OfflineDataController(Inject in)
    : proxy_(in), canWrite_(in), logger_(in), env_(in), deactivate_(in), application_(in) {}

void OfflineDataController::init() {
    for (DataProxy::Table& each : proxy_->tables()) {
        const auto logger = make<logger::SubLogger>(each.name, logger_);
        tables_[&each] = make<OfflineTable>(each, canWrite_, logger, env_->readonly());
    }
    const auto change = [this](DataProxy::Table& table) { tables_[&table]->change(); };
    proxy_->rowInserted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowDeleted.add(this, [=](DataProxy::Table& table, TableRecord&) { change(table); });
    proxy_->rowUpdated.add(
        this, [=](DataProxy::Table& table, TableRecord&, std::string_view) { change(table); });
    deactivate_->add(this, [this] {
        for (const auto& [table, file] : tables_) file->flush();
    });
    application_->ending.add(this, [this] { finish(); });

    logger_->info("Success");
    ready_->setTriggerValue(true);
}

void OfflineDataController::finish() {
    const auto waitForFiles = [] {
        Jobs::finish();
        Jobs::deliver();
    };
    waitForFiles();
    proxy_->flush();
    for (const auto& [table, file] : tables_) file->finish();
    waitForFiles();
}

}  // namespace model::dataStorageOffline
