#include "services/model/settings/typed_settings.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "utils/errors.h"

namespace model::settings {
namespace {

Ref<ISettingsIO> required(Ref<ISettingsIO> settings) {
    if (!settings) throw Error("Settings can't be null");
    return settings;
}

/// The record that lies under the key as JSON. Any other text counts as an empty record.
Ref<ValueRecord> recordAt(const ISettingsIO& settings, const std::string& key) {
    try {
        const Value value = parseJson(settings.readStringDef(key, "{}"));
        if (value.record()) return value.record();
    } catch (const DataError&) {
    }
    return make<ValueRecord>();
}

}  // namespace

SettingsWithPrefix::SettingsWithPrefix(Ref<ISettingsIO> settings, std::string prefix)
    : settings_(required(std::move(settings))), prefix_(std::move(prefix)) {}

SettingsFromSettingsKey::SettingsFromSettingsKey(Ref<ISettingsIO> settings, std::string key,
                                                 double delayMs)
    : SettingsFromObject(recordAt(*required(settings), key)),
      settings_(std::move(settings)),
      key_(std::move(key)),
      delayMs_(delayMs) {}

void SettingsFromSettingsKey::write(const std::string& key, const Value& value) {
    SettingsFromObject::write(key, value);
    if (delayMs_ == AT_ONCE) {
        writeBack();
    } else if (!pending_) {
        pending_ = Timers::once(this, delayMs_, [this] { writeBack(); });
    }
}

void SettingsFromSettingsKey::writeBack() {
    pending_ = nullptr;
    settings_->writeString(key_, toJson(data()));
}

void SettingsFromSettingsKey::onDestroy() {
    if (pending_) writeBack();
}

int SettingsList::getItemIndex(const Value& item) const {
    const std::vector<Value> items = toArray();
    const auto found =
        std::ranges::find_if(items, [&](const Value& each) { return each.looseEquals(item); });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

std::vector<Value> SettingsList::toArray() const {
    std::vector<Value> items;
    const int count = length();
    for (int i = 0; i < count; ++i) items.push_back(getItemAt(i));
    return items;
}

void SettingsList::put(int index, const Value& item) {
    settings_->write(std::to_string(index), item.isUndefined() ? Value(nullptr) : item);
}

// The count is always written before the items.

void SettingsList::addItemAt(const Value& item, int index) {
    if (index < 0) throw RangeError(std::to_string(index));
    const int last = std::max(length(), index);
    settings_->writeInt("length", last + 1);
    for (int i = last - 1; i >= index; --i) put(i + 1, getItemAt(i));
    put(index, item);
}

Value SettingsList::removeItemAt(int index) {
    const int count = length();
    if (index < 0 || index >= count) return {};
    const Value item = settings_->readString(std::to_string(index));
    settings_->writeInt("length", count - 1);
    for (int i = index; i < count - 1; ++i) put(i, getItemAt(i + 1));
    settings_->deleteKey(std::to_string(count - 1));
    return item;
}

void SettingsList::removeAll() {
    const int count = length();
    settings_->writeInt("length", 0);
    for (int i = 0; i < count; ++i) settings_->deleteKey(std::to_string(i));
}

Value NoSettingsIO::read(const std::string&) const {
    throw IllegalOperationError();
}
void NoSettingsIO::write(const std::string&, const Value&) {
    throw IllegalOperationError();
}

int IntValueFromIO::set(int value) {
    settings_->writeInt(key_, value);
    view_->setValue(get());
    return value;
}

void TriggerFromIO::setTriggerValue(bool value, std::function<void()> onDone) {
    if (value != value_) {
        settings_->write(key_, value == default_ ? Value() : Value(value));
        value_ = value;
    }
    if (onDone) onDone();
    signal_.dispatch(*this);
}

}  // namespace model::settings
