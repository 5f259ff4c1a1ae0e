#include "services/model/dataStorageRemote/records_buffer.h"

#include <algorithm>

namespace model::dataStorageRemote {

void RecordsBuffer::init() {
    quiet_ = hold(make<BufferedTimeout>(1000, 3000, this));
    canWrite_->triggerSignal().add(this, [this](ITrigger& canWrite) {
        // A failure here isn't that of whoever opens or closes the transaction.
        uncaught::guard([&] {
            if (canWrite.triggerValue()) return cutIfDue();
            // What was finished before the transaction needn't wait for it.
            if (!underWay_) cut();
        });
    });
}

void RecordsBuffer::move(const Row& row, Rows TableChanges::*from, Rows TableChanges::*to) {
    const std::string name = row->tableName();
    auto table = std::ranges::find(changes_, name, &TableChanges::name);
    if (table == changes_.end()) table = changes_.insert(table, {name, {}, {}});
    Rows& list = (*table).*to;
    if (std::find(list.begin(), list.end(), row) != list.end()) return;
    std::erase((*table).*from, row);
    list.push_back(row);
    quiet_->start();
}

void RecordsBuffer::invoke(const Value&, const std::vector<Value>&) {
    due_ = true;
    cutIfDue();
}

void RecordsBuffer::cutIfDue() {
    if (due_ && !underWay_ && canWrite_->triggerValue()) cut();
}

void RecordsBuffer::cut() {
    logger_->debug("Path created");
    due_ = false;
    quiet_->cancel();
    const auto request = make<PatchRequest>(BufferPatch(std::exchange(changes_, {})));
    created_->call(*request);
    underWay_ = true;
    request->addCompleteHandler(this, [this] {
        logger_->debug("Path sended");
        underWay_ = false;
        cutIfDue();
    });
}

}  // namespace model::dataStorageRemote
