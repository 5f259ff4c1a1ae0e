#pragma once

#include <functional>
#include <utility>

#include "services/model/dataStorage/data_proxy.h"
#include "utils/trigger/trigger.h"

namespace model::dataStorage {

/// Follows the one row of a table that passes a filter: the row of a timer, of a location. True
/// while there is one. Should there be several, the first counts.
///
/// Rows are looked at when they come; a row that changes so that it passes isn't noticed.
template <class Record>
class TableRecordHandle final : public ITrigger, public ISuspended {
public:
    using Filter = std::function<bool(const Record&)>;
    /// Hears of the row, or null, at once and whenever it is another one.
    using Handler = std::function<void(Record*)>;

    TableRecordHandle(DataProxy& proxy, Filter filter, Handler handler)
        : rows_(proxy.list<Record>()), filter_(std::move(filter)), handler_(std::move(handler)) {}

    void init() override {
        added_ = rows_->itemAdded().add(this, [this](IListView&, const Value& row, int) {
            if (!record_ && filter_(*row.object<Record>())) take(row.object<Record>());
        });
        removed_ = rows_->itemRemoved().add(this, [this](IListView&, const Value& row, int) {
            if (record_ == row.object<Record>()) take(find());
        });
        take(find());
    }

    Record* record() const { return record_.get(); }
    bool triggerValue() const override { return record_ != nullptr; }
    TriggerSignal& triggerSignal() override { return signal_; }

    void release() override {
        added_.remove();
        removed_.remove();
        record_ = nullptr;
    }

protected:
    void onDestroy() override { release(); }

private:
    Ref<Record> find() const {
        for (const Ref<Record>& each : rows_.items()) {
            if (filter_(*each)) return each;
        }
        return nullptr;
    }
    void take(Ref<Record> record) {
        record_ = std::move(record);
        handler_(record_.get());
        signal_.dispatch(*this);
    }

    ListOf<Record> rows_;
    Filter filter_;
    Handler handler_;
    Ref<Record> record_;
    Slot added_;
    Slot removed_;
    TriggerSignal signal_;
};

}  // namespace model::dataStorage
