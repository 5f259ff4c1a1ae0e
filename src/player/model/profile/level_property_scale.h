#pragma once

#include "platform/core/injector.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace model::dataStorage {
class DataStorage;
struct UserScaleRecord;
}  // namespace model::dataStorage

namespace model::profile {

/// The level of the main sequence that the player is on, as it lies in the table of scales. Tells
/// of "value", also when another device has played on.
class LevelPropertyScale final : public ObservableObject {
public:
    explicit LevelPropertyScale(Inject in);
    void init() override;

    /// From 1.
    int value() const;
    void setValue(int level);

    const PropertyTable* properties() const override;

private:
    Ref<dataStorage::UserScaleRecord> findRecord() const;

    Ref<dataStorage::DataStorage> storage_;
};

}  // namespace model::profile
