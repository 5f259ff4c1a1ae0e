/*
 * Reads and writes the level straight in the row "level" of the table of scales, with no copy of
 * its own. Listeners on the store's insert and update signals pass a change of that row on as a
 * change of "value".
 */
#include "player/model/profile/level_property_scale.h"

#include "platform/core/properties.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/tables.h"

namespace model::profile {

using dataStorage::DataProxy;
using dataStorage::TableRecord;
using dataStorage::UserScaleRecord;

LevelPropertyScale::LevelPropertyScale(Inject in) : storage_(in) {}

void LevelPropertyScale::init() {
    const auto follow = [this](DataProxy::Table&, TableRecord& row, auto...) {
        // A record of another type casts to null and is skipped.
        const auto* scale = dynamic_cast<UserScaleRecord*>(&row);
        if (scale && scale->scale == "level") notify("value", value());
    };
    storage_->proxy().rowInserted.add(this, follow);
    storage_->proxy().rowUpdated.add(this, follow);
}

Ref<UserScaleRecord> LevelPropertyScale::findRecord() const {
    return storage_->proxy().selectFirst<UserScaleRecord>(
        [](const UserScaleRecord& each) { return each.scale == "level"; });
}

int LevelPropertyScale::value() const {
    const Ref<UserScaleRecord> record = findRecord();
    // Without a row the level is 1, and a stored number below 1 is read as 1: 0 gives 1, 7 stays
    // 7.
    return record ? std::max(record->value.value().toInt(), 1) : 1;
}

void LevelPropertyScale::setValue(int level) {
    if (const Ref<UserScaleRecord> record = findRecord()) {
        record->value = level;
    } else {
        storage_->proxy().insert<UserScaleRecord>("level", 0, level);
    }
}

const PropertyTable* LevelPropertyScale::properties() const {
    static const PropertyTable table = PropertyTable().add<&LevelPropertyScale::value>("value");
    return &table;
}

}  // namespace model::profile
