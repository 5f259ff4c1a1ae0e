#pragma once

#include "services/config/config_environment.h"
#include "services/config/notify.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/save_request.h"
#include "services/model/dataStorageOffline/offline_tables.h"

namespace model::dataStorageOffline {

/// The player's progress can't be written, as on a full disk. Sent once in a run, and again when
/// something that he wants has to wait for the disk.
class NtfSavingFailed final : public Notice<> {};
/// A part of the player's progress was damaged on the disk. He goes on with an older copy of it, or
/// without it.
class NtfSaveDamaged final : public Notice<> {};

/// Keeps the player's tables in files of this device, so that the game needs no server.
class OfflineDataController final : public dataStorage::IDataProxyController {
public:
    explicit OfflineDataController(Inject in);
    void init() override;

    Ref<ITrigger> readyStatus() const override { return ready_; }

private:
    void finish();

    Ref<dataStorage::DataProxy> proxy_;
    Ref<ITrigger> canWrite_;
    Ref<ILogger> logger_;
    Ref<config::ConfigEnvironment> env_;
    Ref<config::NtfDeactivate> deactivate_;
    Ref<NtfSavingFailed> savingFailed_;
    Ref<NtfSaveDamaged> saveDamaged_;
    Ref<dataStorage::NtfRequestSave> requestSave_;
    Ref<Application> application_;

    Ref<OfflineTables> tables_;
    bool toldOfFailure_ = false;
    const Ref<Trigger> ready_ = make<Trigger>();
};

class RegisterOfflieDataController final : public Command {
public:
    explicit RegisterOfflieDataController(Inject in) : controllers_(in) {}
    void execute() override { controllers_->add<OfflineDataController>(); }

private:
    Ref<dataStorage::DataProxyControllers> controllers_;
};

class OfflineDataStorageConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        injector().ensure<NtfSavingFailed>();
        injector().ensure<NtfSaveDamaged>();
        injector().ensure<dataStorage::NtfRequestSave>();
        command<dataStorage::NtfRequestDataProxyControllers, RegisterOfflieDataController>();
    }
};

}  // namespace model::dataStorageOffline
