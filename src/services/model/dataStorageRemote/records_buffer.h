#pragma once

#include <vector>

#include "services/model/dataStorageRemote/buffer_patch.h"
#include "utils/request/request.h"
#include "utils/workflow/invokable.h"

namespace model::dataStorageRemote {

/// A patch that is due. Whoever sends it suspends the request until that has ended, well or not.
class PatchRequest final : public Request {
public:
    explicit PatchRequest(BufferPatch content) : patch(std::move(content)) {}
    const BufferPatch patch;
};
using IPatchRequest = PatchRequest;
class NtfBufferPatchCreated final : public Notice<IPatchRequest&> {};

/// Gathers changed rows and cuts them into patches: a second after the last new row, three seconds
/// after the first at the latest, and when a transaction opens. One patch is under way at a time,
/// and none holds a part of a transaction. What is gathered when the buffer ends is dropped.
class RecordsBuffer final : public IInvokable {
public:
    using Row = Ref<dataStorage::TableRecord>;

    RecordsBuffer(Ref<ITrigger> canWrite, Ref<NtfBufferPatchCreated> created, Ref<ILogger> logger)
        : canWrite_(std::move(canWrite)),
          created_(std::move(created)),
          logger_(std::move(logger)) {}
    void init() override;

    /// The row is new, or has new values.
    void write(const Row& row) { move(row, &TableChanges::removed, &TableChanges::written); }
    void remove(const Row& row) { move(row, &TableChanges::written, &TableChanges::removed); }

private:
    void move(const Row& row, Rows TableChanges::*from, Rows TableChanges::*to);
    /// The quiet time is over.
    void invoke(const Value&, const std::vector<Value>&) override;
    void cutIfDue();
    void cut();

    const Ref<ITrigger> canWrite_;
    const Ref<NtfBufferPatchCreated> created_;
    const Ref<ILogger> logger_;

    std::vector<TableChanges> changes_;
    BufferedTimeout* quiet_ = nullptr;
    bool due_ = false;
    bool underWay_ = false;
};

}  // namespace model::dataStorageRemote
