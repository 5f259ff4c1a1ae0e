#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/observable.h"
#include "platform/core/time.h"
#include "services/model/settings/settings_io.h"
#include "utils/trigger/trigger.h"

namespace model::settings {

// What modules build over any store of settings.

/// A part of a larger store: its keys begin with a prefix, "offers.".
class SettingsWithPrefix final : public ISettingsIO {
public:
    SettingsWithPrefix(Ref<ISettingsIO> settings, std::string prefix);

    int readInt(const std::string& key) const override { return settings_->readInt(prefix_ + key); }
    double readFloat(const std::string& key) const override {
        return settings_->readFloat(prefix_ + key);
    }
    bool readBool(const std::string& key) const override {
        return settings_->readBool(prefix_ + key);
    }
    Value read(const std::string& key) const override { return settings_->read(prefix_ + key); }
    void write(const std::string& key, const Value& value) override {
        settings_->write(prefix_ + key, value);
    }
    std::string toString() const override {
        return "SettingsWithPrefix(" + prefix_ + " " + settings_->toString() + ")";
    }

private:
    const Ref<ISettingsIO> settings_;
    const std::string prefix_;
};

/// A whole store that lies under one key of another one, as JSON.
class SettingsFromSettingsKey final : public SettingsFromObject {
public:
    static constexpr double AT_ONCE = -1;

    /// The other store hears of a burst of changes once, `delayMs` after the first: by default
    /// right after the current turn.
    SettingsFromSettingsKey(Ref<ISettingsIO> settings, std::string key, double delayMs = 0);

    void write(const std::string& key, const Value& value) override;

protected:
    /// Writes changes that still wait.
    void onDestroy() override;

private:
    void writeBack();

    const Ref<ISettingsIO> settings_;
    const std::string key_;
    const double delayMs_;
    Ref<Timer> pending_;
};

/// A list of texts: their count under "length", each text under its index.
class SettingsList final : public virtual Object {
public:
    explicit SettingsList(Ref<ISettingsIO> settings) : settings_(std::move(settings)) {}

    int length() const { return settings_->readIntDef("length", 0); }
    /// Undefined where nothing is.
    Value getItemAt(int index) const { return settings_->read(std::to_string(index)); }
    /// -1 when no item equals it.
    int getItemIndex(const Value& item) const;
    std::vector<Value> toArray() const;

    void addItem(const Value& item) { addItemAt(item, length()); }
    /// Beyond the end it leaves a gap.
    void addItemAt(const Value& item, int index);
    Value removeItemAt(int index);
    void removeAll();

private:
    void put(int index, const Value& item);

    const Ref<ISettingsIO> settings_;
};

/// Stands where settings are required that nobody may touch.
class NoSettingsIO final : public ISettingsIO {
public:
    Value read(const std::string& key) const override;
    void write(const std::string& key, const Value& value) override;
};

/// A counter under one key.
class IntValueFromIO final : public virtual Object {
public:
    IntValueFromIO(Ref<ISettingsIO> settings, std::string key, int byDefault)
        : settings_(std::move(settings)),
          key_(std::move(key)),
          default_(byDefault),
          view_(make<ObservableValue<int>>(get())) {}

    int get() const { return settings_->readIntDef(key_, default_); }
    int set(int value);
    int inc(int delta) { return set(toInt32(double(get()) + delta)); }
    int dec(int delta) { return set(toInt32(double(get()) - delta)); }
    /// For whoever wants to hear of each change made here.
    const Ref<ObservableValue<int>>& toView() const { return view_; }

private:
    const Ref<ISettingsIO> settings_;
    const std::string key_;
    const int default_;
    const Ref<ObservableValue<int>> view_;
};

/// One value under one key, as a property "value". The store holds it only while it isn't the
/// default.
template <class T>
class ValueFromIO final : public ObservableObject {
public:
    ValueFromIO(Ref<ISettingsIO> settings, std::string key, T byDefault)
        : settings_(std::move(settings)), key_(std::move(key)), default_(std::move(byDefault)) {}

    T value() const {
        if constexpr (std::is_same_v<T, bool>) {
            return settings_->readBoolDef(key_, default_);
        } else if constexpr (std::is_same_v<T, double>) {
            return settings_->readFloatDef(key_, default_);
        } else {
            return settings_->readStringDef(key_, default_);
        }
    }
    void setValue(const T& value) {
        settings_->write(key_, value == default_ ? Value() : Value(value));
        notify("value", value);
    }

    const PropertyTable* properties() const override {
        static const PropertyTable table =
            PropertyTable().add<&ValueFromIO::value, &ValueFromIO::setValue>("value");
        return &table;
    }

private:
    const Ref<ISettingsIO> settings_;
    const std::string key_;
    const T default_;
};
using NumberIO = ValueFromIO<double>;
using StringIO = ValueFromIO<std::string>;
using BooleanIO = ValueFromIO<bool>;

/// A trigger that remembers its value.
class TriggerFromIO final : public IManagedTrigger {
public:
    TriggerFromIO(Ref<ISettingsIO> settings, std::string key, bool byDefault)
        : settings_(std::move(settings)),
          key_(std::move(key)),
          default_(byDefault),
          value_(settings_->readBoolDef(key_, default_)) {}

    bool triggerValue() const override { return value_; }
    void setTriggerValue(bool value) { setTriggerValue(value, {}); }
    /// The value is stored first, then comes `onDone`, then everybody hears of it; the last two
    /// also when nothing has changed.
    void setTriggerValue(bool value, std::function<void()> onDone) override;
    TriggerSignal& triggerSignal() override { return signal_; }
    std::string toString() const override {
        return "TriggerFromIO(" + settings_->toString() + " key=" + key_ + ")";
    }

private:
    const Ref<ISettingsIO> settings_;
    const std::string key_;
    const bool default_;
    bool value_;
    TriggerSignal signal_;
};

}  // namespace model::settings
