/*
 * Finds embedded files by their path, in one table or in a list of storages. The list hands a
 * request to the first storage that has the path, so the order decides between duplicates. In
 * both, a path that nobody has ends in a `NoMatchError`.
 */
#include "services/config/embeded_storage.h"

#include <algorithm>
#include <ranges>

#include "utils/errors.h"
#include "utils/text/format.h"

namespace config {
namespace {

[[noreturn]] void missing(const std::string& path) {
    throw NoMatchError(format("Embeded item %s is not exists", path));
}

}  // namespace

std::vector<std::string> EmbededStorage::getNames() const {
    const auto names = std::views::keys(files_);
    return {names.begin(), names.end()};
}

std::span<const uint8_t> EmbededStorage::getAsset(const std::string& path) const {
    const auto found = files_.find(path);
    if (found == files_.end()) missing(path);
    return found->second;
}

std::vector<std::string> EmbededStorageList::getNames() const {
    // A list can't name its content, so it can't be given to `registerEmbeded()`, which asks for
    // all names.
    throw NotImplementsError(this, "getNames");
}

std::span<const uint8_t> EmbededStorageList::getAsset(const std::string& path) const {
    const Ref<IEmbededStorage> storage = find(path);
    if (!storage) missing(path);
    return storage->getAsset(path);
}

Ref<IEmbededStorage> EmbededStorageList::find(const std::string& path) const {
    const auto found = std::ranges::find_if(
        storages_, [&](const Ref<IEmbededStorage>& each) { return each->hasAsset(path); });
    return found == storages_.end() ? nullptr : *found;
}

}  // namespace config
