#pragma once

#include <map>
#include <span>
#include <string>
#include <vector>

#include "platform/core/object.h"
#include "utils/package.h"

namespace config {

/// Resources that are compiled into the program: they are there before any file is.
class IEmbededStorage : public virtual Object {
public:
    /// The paths of all resources. "_" is none.
    virtual std::vector<std::string> getNames() const = 0;
    virtual bool hasAsset(const std::string& path) const = 0;
    /// The content of the file. One that isn't here is an error.
    virtual std::span<const uint8_t> getAsset(const std::string& path) const = 0;
};

/// A table of such files.
class EmbededStorage final : public IEmbededStorage {
public:
    using Files = std::map<std::string, std::span<const uint8_t>>;

    explicit EmbededStorage(Files files) : files_(std::move(files)) {}

    std::vector<std::string> getNames() const override;
    bool hasAsset(const std::string& path) const override { return files_.contains(path); }
    std::span<const uint8_t> getAsset(const std::string& path) const override;

private:
    const Files files_;
};

/// Looks into several storages, one after another.
class EmbededStorageList final : public IEmbededStorage {
public:
    explicit EmbededStorageList(std::vector<Ref<IEmbededStorage>> storages)
        : storages_(std::move(storages)) {}

    std::vector<std::string> getNames() const override;
    bool hasAsset(const std::string& path) const override { return find(path) != nullptr; }
    std::span<const uint8_t> getAsset(const std::string& path) const override;

private:
    Ref<IEmbededStorage> find(const std::string& path) const;

    const std::vector<Ref<IEmbededStorage>> storages_;
};

}  // namespace config
