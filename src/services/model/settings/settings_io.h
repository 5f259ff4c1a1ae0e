#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "platform/core/value.h"
#include "utils/package.h"

namespace model::settings {

/// Reads small values by their keys. Without a default a missing key is an error.
class ISettingsO : public virtual Object {
public:
    bool hasKey(const std::string& key) const { return !read(key).isUndefined(); }

    std::string readString(const std::string& key) const;
    virtual int readInt(const std::string& key) const;
    virtual double readFloat(const std::string& key) const;
    /// Only "true" is true, in any letter case.
    virtual bool readBool(const std::string& key) const;

    std::string readStringDef(const std::string& key, std::string byDefault) const {
        return hasKey(key) ? readString(key) : std::move(byDefault);
    }
    int readIntDef(const std::string& key, int byDefault) const {
        return hasKey(key) ? readInt(key) : byDefault;
    }
    double readFloatDef(const std::string& key, double byDefault) const {
        return hasKey(key) ? readFloat(key) : byDefault;
    }
    bool readBoolDef(const std::string& key, bool byDefault) const {
        return hasKey(key) ? readBool(key) : byDefault;
    }

    /// The value as it is kept, which for most stores is a text. Undefined for a missing key; null
    /// for one that is there without a value.
    virtual Value read(const std::string& key) const = 0;

protected:
    /// The error of a missing key.
    [[noreturn]] virtual void fail(const std::string& key) const;
};

/// Reads and writes small values: a language, a counter, the state of an offer. Where they are kept
/// is up to the store: on this device, for this run, or with the player's data.
class ISettingsIO : public virtual ISettingsO {
public:
    void writeString(const std::string& key, std::string_view text) { write(key, text); }
    void writeInt(const std::string& key, int value) { write(key, value); }
    void writeFloat(const std::string& key, double value) { write(key, value); }
    void writeBool(const std::string& key, bool value) { write(key, value); }
    void deleteKey(const std::string& key) { write(key, {}); }

    /// Undefined removes the key.
    virtual void write(const std::string& key, const Value& value) = 0;
};

/// Keeps values as they are, in a record: for this run, or as a part of something larger.
class SettingsFromObject : public virtual ISettingsIO {
public:
    explicit SettingsFromObject(Ref<ValueRecord> data = make<ValueRecord>());

    Value read(const std::string& key) const override { return data_->get(key); }
    void write(const std::string& key, const Value& value) override;
    std::string toString() const override;

protected:
    [[noreturn]] void fail(const std::string& key) const override;
    const Ref<ValueRecord>& data() const { return data_; }

private:
    const Ref<ValueRecord> data_;
};

}  // namespace model::settings
