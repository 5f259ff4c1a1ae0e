#pragma once

#include <string>
#include <vector>

#include "platform/core/logger.h"
#include "services/model/dataStorage/table_record.h"

namespace model::dataStorageRemote {

using Rows = std::vector<Ref<dataStorage::TableRecord>>;

/// What has happened to a table since the last patch. No row stands twice in a list, or in both.
struct TableChanges {
    std::string name;
    /// Inserted or updated: which of them it is for the server depends on whether it has an id.
    Rows written;
    Rows removed;
};

/// The part of a patch for one table. It holds the values as they were when it was made, so that a
/// patch which is posted again carries no part of a later transaction.
class TablePatch {
public:
    explicit TablePatch(const TableChanges& changes);

    const std::string& tableName() const { return name_; }
    const Value& patch() const { return patch_; }
    /// Tells the rows under which ids the server has them now.
    void apply(ILogger& logger, const ValueRecord& answer) const;

private:
    std::string name_;
    Value patch_;
    Rows inserted_;
    Rows removed_;
};

/// Changes of several tables, which the server takes in one step.
class BufferPatch {
public:
    explicit BufferPatch(const std::vector<TableChanges>& changes)
        : tables_(changes.begin(), changes.end()) {}

    /// The body of the request.
    Value patch() const;
    /// False, and nothing changes, when the result isn't an answer to this patch.
    bool apply(ILogger& logger, const ValueRecord& result) const;

private:
    std::vector<TablePatch> tables_;
};

}  // namespace model::dataStorageRemote
