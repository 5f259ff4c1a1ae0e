#pragma once

#include <map>
#include <string>

#include "platform/core/encoding/bytes.h"
#include "platform/core/time.h"
#include "platform/system/file.h"

/// Small values that stay on this device: bytes under keys. Changes reach the disk after the
/// current turn.
class Settings final : public virtual Object {
public:
    enum class Kind {
        Plain,
        /// Encrypted with a key of this device. A secret is never written in any other way: what
        /// can't be encrypted is an error.
        Secure,
        /// Forgotten with the end of the program.
        Session,
    };

    /// Stores of one kind and name are the same store. A damaged one starts empty: its file
    /// moves to the folder "damaged", and the error is reported.
    static Ref<Settings> open(Kind kind, const std::string& name);

    /// Null when there is no such key.
    const Bytes* read(const std::string& key) const;
    void write(const std::string& key, Bytes value);
    void remove(const std::string& key);

    /// Writes all changes now, for the end of the program.
    static void saveAll();
    /// Forgets all open stores, between two tests.
    static void closeAll();

private:
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    Settings(Kind kind, const std::string& name) : kind_(kind), name_(name) {}

    File file() const;
    void load();
    void save();
    void change();

    const Kind kind_;
    const std::string name_;
    std::map<std::string, Bytes> values_;
    bool changed_ = false;
    Ref<Timer> pending_;
};
