#pragma once

#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"
#include "services/model/dataStorageRemote/disputes.h"
#include "services/model/dataStorageRemote/remote_data_storage_connection.h"

namespace model::dataStorageRemote {

/// Keeps the player's tables in step with the game server's copy: at the start it pulls that and
/// merges the two, afterwards it sends what changes. When anything fails, the game goes on with the
/// device's copy, and the merge of the next start catches up.
class RemoteDataController final : public dataStorage::IDataProxyController {
public:
    explicit RemoteDataController(Inject in);
    void init() override;

    Ref<ITrigger> readyStatus() const override { return ready_; }

protected:
    void onDestroy() override;

private:
    void rememberBrokenTables();
    void forgetWhatWasMerged();
    void pull();
    void giveUp(const Value& error, const Value& reply);
    void resolve(const Ref<Disputes>& disputes);
    void connect(Disputes& disputes, const MergeResult* result);
    void observe();
    void disconnect();

    Ref<dataStorage::DataProxy> proxy_;
    Ref<ITrigger> canWrite_;
    Ref<IRemoteDataStorageConnection> connection_;
    Ref<dataStorageOffline::OfflineDataController> files_;  // a build may have none
    Later<IDataMergeWindow> window_;
    Ref<NtfBufferPatchCreated> patchCreated_;
    Ref<settings::ILocalSettings> settings_;
    Ref<ILogger> logger_;
    Ref<config::ConfigEnvironment> env_;
    Ref<config::NtfDeactivate> deactivate_;

    /// Null before the merge: an earlier patch would move `lastUpdate` past changes of the server
    /// that this device hasn't seen.
    Ref<RecordsBuffer> buffer_;
    const Ref<Trigger> ready_ = make<Trigger>();
};

class RegisterRemoteDataController final : public Command {
public:
    explicit RegisterRemoteDataController(Inject in) : controllers_(in) {}
    void execute() override { controllers_->add<RemoteDataController>(); }

private:
    Ref<dataStorage::DataProxyControllers> controllers_;
};

}  // namespace model::dataStorageRemote
