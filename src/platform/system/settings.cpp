/*
 * Keeps named stores of bytes in memory and writes them to files as JSON with Base64 values.
 * `open()` hands out one shared store for each kind and name, loading it first unless it is a
 * session store. `write()` and `remove()` only mark the store and set a timer, whose `save()`
 * comes after the current turn; `saveAll()` doesn't wait for it. Secure stores are encrypted with
 * the device's key and the store's name, and both are used again to read them.
 */
#include "platform/system/settings.h"

#include "platform/core/encoding/base64.h"
#include "platform/core/encoding/json.h"
#include "platform/core/encoding/url.h"
#include "platform/system/cipher.h"
#include "platform/system/failure.h"

namespace {

std::map<std::pair<Settings::Kind, std::string>, Ref<Settings>>& openStores() {
    static auto* stores = new std::map<std::pair<Settings::Kind, std::string>, Ref<Settings>>;
    return *stores;
}

/// An empty key stands for settings in the clear.
std::map<std::string, Bytes> parse(Bytes content, const Bytes& key, const std::string& name) {
    if (!key.empty()) content = decrypt(content, key, name);
    const Value stored = parseJson(textOf(content));
    if (!stored.record()) throw DataError("Settings aren't a record");
    std::map<std::string, Bytes> values;
    for (const auto& [each, value] : stored.record()->fields()) {
        values[each] = decodeBase64(value.text());
    }
    return values;
}

}  // namespace

Ref<Settings> Settings::open(Kind kind, const std::string& name) {
    const auto found = openStores().find({kind, name});
    if (found != openStores().end()) return found->second;
    auto store = make<Settings>(kind, name);
    if (kind != Kind::Session) store->load();
    openStores().emplace(std::pair(kind, name), store);
    return store;
}

const Bytes* Settings::read(const std::string& key) const {
    // The pointer holds until the key is removed: a map doesn't move its entries, but a later
    // write changes the bytes behind it.
    const auto found = values_.find(key);
    return found == values_.end() ? nullptr : &found->second;
}

void Settings::write(const std::string& key, Bytes value) {
    values_[key] = std::move(value);
    change();
}

void Settings::remove(const std::string& key) {
    if (values_.erase(key) > 0) change();
}

void Settings::saveAll() {
    std::exception_ptr failed;
    for (const auto& [key, store] : openStores()) {
        try {
            // Session stores are marked as changed too, but are never written to a file.
            if (store->changed_ && key.first != Kind::Session) store->save();
        } catch (const Error&) {
            failed = std::current_exception();  // the others still get their turn
        }
    }
    if (failed) std::rethrow_exception(failed);
}

void Settings::closeAll() {
    // Stores that others still hold live on, but the next `open()` makes a new one.
    openStores().clear();
}

File Settings::file() const {
    return File::storage().at((kind_ == Kind::Secure ? "secure/" : "settings/") + encodeUrl(name_) +
                              ".data");
}

void Settings::load() {
    try {
        if (!file().exists()) return;
        // Without the key the file may be all right, and stays.
        const Bytes key = kind_ == Kind::Secure ? deviceKey() : Bytes();
        try {
            values_ = parse(file().read(), key, name_);
        } catch (const Error&) {
            // Otherwise the next `save()` would overwrite the damaged content.
            file().moveTo(File::storage().at("damaged/" + file().name()));
            throw;
        }
    } catch (const Error& damage) {
        // Not now: whoever shows the report may need the very service that is opening this store.
        const FileError error("Damaged settings " + name_ + ": " + damage.what(),
                              failure::inputOutput);
        Timers::once(this, 0, [error] { throw error; });
    }
}

void Settings::save() {
    const auto values = make<ValueRecord>();
    for (const auto& [name, value] : values_) values->set(name, encodeBase64(value));
    const std::string text = toJson(values);
    if (kind_ == Kind::Secure) {
        file().write(encrypt(bytesOf(text), deviceKey(), name_));
    } else {
        file().write(text);
    }
    // Reached only when the write went through; after an error the store stays marked, and
    // `saveAll()` tries again.
    changed_ = false;
}

void Settings::change() {
    changed_ = true;
    // A running timer covers later changes as well: three writes in one turn make one save.
    if (kind_ == Kind::Session || (pending_ && pending_->running())) return;
    pending_ = Timers::once(this, 0, [this] { save(); });
}
