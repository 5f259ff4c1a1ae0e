#pragma once

#include "services/model/dataStorageRemote/records_buffer.h"
#include "services/model/dataStorageRemote/remote_data_storage_connection.h"

namespace model::dataStorageRemote {

/// Posts a patch, four times at most, and tells how that ended.
class PushPatch final : public Command {
public:
    explicit PushPatch(Inject in) : request_(in), connection_(in), completed_(in), logger_(in) {}
    void execute() override;

private:
    void post();
    void takeReply(const Value& status, const Value& reply);
    void takeFault(const Value& status, const Value& reply);
    void end(const PatchResult& result);

    Ref<IPatchRequest> request_;
    Ref<IRemoteDataStorageConnection> connection_;
    Ref<NtfBufferPatchCompleted> completed_;
    Ref<ILogger> logger_;

    Ref<ISuspended> hold_;
    int faults_ = 0;
};

/// In a game that saves nothing, patches go into the log.
class FakePushPatch final : public Command {
public:
    explicit FakePushPatch(Inject in) : request_(in), logger_(in) {}
    void execute() override;

private:
    Ref<IPatchRequest> request_;
    Ref<ILogger> logger_;
};

}  // namespace model::dataStorageRemote
