#pragma once

#include <functional>
#include <utility>

#include "platform/core/time.h"
#include "services/model/dataStorage/table_record_handle.h"
#include "utils/workflow/finally.h"

namespace model::dataStorage {

/// The one row that a counter or a scale has for life. A merge with the server's copy may change,
/// replace or remove it while the game runs; its owner is never left writing to a row that is gone.
template <class Record>
class KeptRow final : public virtual Object {
public:
    struct Keeper {
        std::function<bool(const Record&)> owns;
        /// Takes over what somebody else has put into the row.
        std::function<void(const Record&)> read;
        /// Puts all that the owner knows into the row, its key too.
        std::function<void(Record&)> write;
    };

    KeptRow(DataProxy& proxy, Keeper owner) : proxy_(&proxy), owner_(std::move(owner)) {}
    /// The owner reads the row, or writes a new one.
    void init() override {
        handle_ = make<TableRecordHandle<Record>>(*proxy_, owner_.owns,
                                                  [this](Record* row) { follow(row); });
        if (!handle_->record()) save();
    }

    /// Writes the owner's values into the row now. Otherwise that happens only when the row's table
    /// is saved.
    void save() {
        saving_ = true;
        const Finally done([this] { saving_ = false; });
        if (Record* row = handle_->record()) return owner_.write(*row);
        const auto row = make<Record>();
        owner_.write(*row);
        proxy_->add(row);
    }

protected:
    void onDestroy() override {
        if (handle_) handle_->release();
    }

private:
    void follow(Record* row) {
        changed_.remove();
        flushed_.remove();
        if (!row) {
            // The merge may be about to put another row in the place of the one that it has
            // removed.
            ::Timers::once(this, 0, [this] {
                if (!handle_->record()) save();
            });
            return;
        }
        const auto read = [this, row] {
            if (!saving_) owner_.read(*row);
        };
        changed_ = row->propertyChangedSignal().add(this, read);
        flushed_ = row->onFlush.add(this, [this] { save(); });
        read();
    }

    const Ref<DataProxy> proxy_;
    const Keeper owner_;
    Ref<TableRecordHandle<Record>> handle_;
    Slot changed_;
    Slot flushed_;
    bool saving_ = false;
};

}  // namespace model::dataStorage
