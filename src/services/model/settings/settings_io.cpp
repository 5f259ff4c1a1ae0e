#include "services/model/settings/settings_io.h"

#include "platform/core/encoding/json.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model::settings {

std::string ISettingsO::readString(const std::string& key) const {
    const Value value = read(key);
    if (value.isUndefined()) fail(key);
    return value.isNull() ? std::string() : value.toText();
}

int ISettingsO::readInt(const std::string& key) const {
    return toInt32(textToNumber(readString(key)));
}

double ISettingsO::readFloat(const std::string& key) const {
    return textToNumber(readString(key));
}

bool ISettingsO::readBool(const std::string& key) const {
    return isTrue(readString(key));
}

void ISettingsO::fail(const std::string& key) const {
    throw Error(format("Ключ %s не найден в хранилище %s", key, toString()));
}

SettingsFromObject::SettingsFromObject(Ref<ValueRecord> data) : data_(std::move(data)) {
    if (!data_) throw Error("data can't be null");
}

void SettingsFromObject::write(const std::string& key, const Value& value) {
    if (value.isUndefined()) {
        data_->remove(key);
    } else {
        data_->set(key, value);
    }
}

void SettingsFromObject::fail(const std::string& key) const {
    throw NoMatchError(key);
}

std::string SettingsFromObject::toString() const {
    return "SettingsFromObject(" + toJson(data_) + ")";
}

}  // namespace model::settings
