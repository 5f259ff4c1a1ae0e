#include "services/model/dataStorageOffline/offline_data_controller.h"

#include <algorithm>
#include <utility>

#include "platform/system/application.h"

namespace model::dataStorageOffline {

OfflineDataController::OfflineDataController(Inject in)
    : proxy_(in),
      canWrite_(in),
      logger_(in),
      env_(in),
      deactivate_(in),
      savingFailed_(in),
      saveDamaged_(in),
      requestSave_(in),
      application_(in) {}

void OfflineDataController::init() {
    try {
        tables_ = make<OfflineTables>(proxy_, canWrite_, logger_, env_->readonly());
    } catch (const FileError& error) {
        // With its id it would be passed over, like a picture that is missing. But there is no game
        // without the player's progress, and a new one would take its place.
        throw FileError(error.message());
    }
    tables_->writeFailed.add(this, [this] {
        if (!application_->ended() && !std::exchange(toldOfFailure_, true)) savingFailed_->call();
    });
    requestSave_->add(this, [this](IRequest& request) {
        toldOfFailure_ = false;
        tables_->save(request);
    });
    deactivate_->add(this, [this] { tables_->flush(); });
    application_->ending.add(this, [this] { finish(); });

    if (std::ranges::any_of(proxy_->tables(), &dataStorage::DataProxy::Table::broken)) {
        saveDamaged_->call();
    }
    logger_->info("Success");
    ready_->setTriggerValue(true);
}

void OfflineDataController::finish() {
    if (tables_->finish()) return;
    logger_->warn("The player's progress could not be saved");
    application_->fail(1);
}

}  // namespace model::dataStorageOffline
