#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "datafiles/assets/xml/items_fabric.h"
#include "platform/core/names.h"

namespace assets {

/// The records of a data file, or of one element inside it, in document order.
///
///     class LocationAssetsList final : public AssetStorage<LocationAsset> {
///     public:
///         LocationAssetsList(IAssetsContainer& container, XmlElement& document)
///             : AssetStorage(container, document, "Location") {}
template <class Record>
class AssetStorage : public IAssetsContainer {
public:
    using Asset = Record;

    AssetEnvironment& env() const final { return env_; }

    bool empty() const { return list_.empty(); }
    int size() const { return static_cast<int>(list_.size()); }
    const std::vector<Ref<Record>>& list() const { return list_; }

    /// Whether a record has that name, also when names may repeat.
    bool hasAsset(std::string_view name) const { return find(name) != nullptr; }
    /// Whether the name stands for one record.
    bool exists(std::string_view name) const { return byName_.contains(name); }
    /// The (first) record of that name. A missing one is an error.
    const Ref<Record>& getAsset(std::string_view name) const;
    /// The record of that name, as one of the classes that the list mixes.
    template <class Made>
    Ref<Made> getAssetAs(std::string_view name) const;

    /// -1 for a record that isn't here.
    int getAssetIndex(const Record* record) const;
    /// Sorts records as the file orders them.
    int compareByOrder(const Record* a, const Record* b) const {
        return getAssetIndex(a) - getAssetIndex(b);
    }

    std::string toString() const override {
        return "[storage " + readableName(typeid(*this)) + "]";
    }

protected:
    /// Whether two records may have the same name.
    enum class Names { Unique, MayRepeat };

    AssetStorage(IAssetsContainer& container, XmlElement& element, std::string_view tag,
                 const IItemsFabric<Record>& fabric = ClassFabric<Record>(),
                 Names names = Names::Unique);

private:
    const Ref<Record>* find(std::string_view name) const;
    void append(Ref<Record> record, Names names);

    AssetEnvironment& env_;
    std::vector<Ref<Record>> list_;
    std::unordered_map<std::string_view, size_t> byName_;  // the names belong to the records
};

template <class Record>
AssetStorage<Record>::AssetStorage(IAssetsContainer& container, XmlElement& element,
                                   std::string_view tag, const IItemsFabric<Record>& fabric,
                                   Names names)
    : IAssetsContainer(&container), env_(container.env()) {
    createAssets(*this, element, tag, fabric,
                 [&](Ref<Record> record) { append(std::move(record), names); });
}

template <class Record>
void AssetStorage<Record>::append(Ref<Record> record, Names names) {
    if (!record) {
        env_.warn("Empty value");
        return;
    }
    if (names == Names::Unique && record->hasName() &&
        !byName_.emplace(record->name(), list_.size()).second) {
        env_.fail("Entity {0} already in {1}", {record->name(), toString()});
    }
    list_.push_back(std::move(record));
}

template <class Record>
const Ref<Record>* AssetStorage<Record>::find(std::string_view name) const {
    const auto indexed = byName_.find(name);
    if (indexed != byName_.end()) return &list_[indexed->second];
    if (!byName_.empty()) return nullptr;
    const auto found = std::ranges::find_if(list_, [&](const Ref<Record>& record) {
        return record->hasName() && record->name() == name;
    });
    return found == list_.end() ? nullptr : &*found;
}

template <class Record>
const Ref<Record>& AssetStorage<Record>::getAsset(std::string_view name) const {
    const Ref<Record>* found = find(name);
    if (!found) env_.fail("Значение {0} не найдено в хранилище {1}", {name, toString()});
    return *found;
}

template <class Record>
template <class Made>
Ref<Made> AssetStorage<Record>::getAssetAs(std::string_view name) const {
    const Ref<Record>& found = getAsset(name);
    if constexpr (std::is_same_v<Made, Record>) {
        return found;
    } else {
        const Ref<Made> made = cast<Made>(found);
        if (!made) {
            env_.fail("Значение {0}:{1} не может быть приведено к классу {2}",
                      {name, found->toString(), readableName(typeid(Made))});
        }
        return made;
    }
}

template <class Record>
int AssetStorage<Record>::getAssetIndex(const Record* record) const {
    const auto found = std::ranges::find(list_, record, &Ref<Record>::get);
    return found == list_.end() ? -1 : static_cast<int>(found - list_.begin());
}

}  // namespace assets
