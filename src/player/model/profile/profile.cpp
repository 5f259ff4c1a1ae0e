/*
 * Puts together what the player owns. On init it makes a counter for each currency with its start
 * amount and takes the flags and scales from their providers, which therefore have to be mapped
 * before a profile is created. Custom counters and custom numbers are made when first asked for
 * and kept by name, so those who use the same name share one object.
 */
#include "player/model/profile/profile.h"

#include "player/model/flags/flags_provider.h"
#include "player/model/profile/profile_assets.h"
#include "player/model/profile/property_scales.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/kept_row.h"

namespace model::profile {

using dataStorage::KeptRow;
namespace {

/// A whole number that lies in the table of scales.
class NumberValueFromUserScaleRecord final : public ObservableValue<int> {
public:
    NumberValueFromUserScaleRecord(Inject in, std::string name, int defaultValue)
        : ObservableValue(defaultValue), name_(std::move(name)), storage_(in) {}

    void init() override {
        using Record = dataStorage::UserScaleRecord;
        // Ties the value to the row whose scale is its name. Reading sets the value from the row,
        // and saving writes the name and the value back.
        auto* kept = hold(make<KeptRow<Record>>(
            storage_->proxy(),
            KeptRow<Record>::Keeper{
                .owns = [this](const Record& row) { return row.scale == name_; },
                .read = [this](const Record& row) { setValue(toInt32(row.value)); },
                .write =
                    [this](Record& row) {
                        row.scale = name_;
                        row.lastTimeout = 0;
                        row.value = value();
                    }}));
        // As the first listener: all others find the row written.
        connect(this, [kept] { kept->save(); });
    }

private:
    const std::string name_;
    Ref<dataStorage::IDataStorage> storage_;
};

}  // namespace

void Profile::init() {
    const Ref<ProfileAssetsList> file = injector_.get<ProfileAssetsList>();
    for (Currency* each : Currency::getList()) {
        // A currency without a start amount in the file gets a counter too, with 0. `coins` relies
        // on this, as `at` throws for a missing key.
        coins_[each] = injector_.create<Coins>(each, file->startAmount(each));
    }
    flags_ = injector_.get<flags::FlagsProvider>()->valueList();
    propertys_ = injector_.get<PropertysProvider>()->valueList();
}

Ref<ICustomCoins> Profile::customCoins(const std::string& name, int defaultValue) {
    // The reference points into the map, so the next line fills the new entry in place. A default
    // given in a later call for the same name has no effect.
    Ref<ICustomCoins>& counter = customCoins_[name];
    if (!counter) counter = injector_.create<CustomCoins>(name, defaultValue);
    return counter;
}

Ref<IProfilePropertyScale> Profile::findScale(const std::string& name) const {
    const auto found = std::ranges::find(propertys_, name, &IProfilePropertyScale::name);
    return found == propertys_.end() ? nullptr : *found;
}

Ref<IProfilePropertyScale> Profile::propertyByName(const std::string& name) const {
    const Ref<IProfilePropertyScale> scale = findScale(name);
    if (!scale) logger_->warn("property {0} not exists", {name});
    return scale;
}

Ref<ObservableValue<int>> Profile::getCustomProperty(const std::string& name, int defaultValue) {
    // Checked before the map is touched, so a refused name leaves no empty entry behind.
    if (findScale(name)) throw Error(name + " is default method name");
    Ref<ObservableValue<int>>& property = customPropertys_[name];
    if (!property) property = injector_.create<NumberValueFromUserScaleRecord>(name, defaultValue);
    return property;
}

void Profile::onDestroy() {
    for (const auto& [currency, counter] : coins_) {
        if (counter) counter->destroy();
    }
}

}  // namespace model::profile
