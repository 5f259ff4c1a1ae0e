#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "datafiles/assets/xml/asset_environment.h"
#include "platform/core/error.h"
#include "utils/enum.h"

namespace assets {

/// Decides which record is made of an element.
template <class Record>
class IItemsFabric {
public:
    /// Null when the element is no record.
    virtual Ref<Record> createAssetItem(IAssetsContainer& container, XmlElement& element) const = 0;

protected:
    ~IItemsFabric() = default;
};

/// Makes a record of the same class of each element.
template <class Record, class Made = Record>
class ClassFabric final : public IItemsFabric<Record> {
public:
    Ref<Record> createAssetItem(IAssetsContainer& container, XmlElement& element) const override {
        return make<Made>(container, element);
    }
};

/// Reports a record that can't be made, and leaves it out. For lists in which each stands for
/// itself.
template <class Record>
class GoodItemsFabric final : public IItemsFabric<Record> {
public:
    explicit GoodItemsFabric(const IItemsFabric<Record>& fabric) : fabric_(fabric) {}

    Ref<Record> createAssetItem(IAssetsContainer& container, XmlElement& element) const override {
        Ref<Record> made;
        uncaught::guard([&] { made = fabric_.createAssetItem(container, element); });
        return made;
    }

private:
    const IItemsFabric<Record>& fabric_;
};

/// Mixes kinds of records in one list: an attribute of each element names its kind.
template <class Record, class Kind>
class EnumItemFabric : public IItemsFabric<Record> {
public:
    /// The default serves elements without the attribute. An unknown name is always an error.
    explicit EnumItemFabric(std::string attribute, Kind* byDefault = nullptr)
        : attribute_(std::move(attribute)), byDefault_(byDefault) {}

    Ref<Record> createAssetItem(IAssetsContainer& container, XmlElement& element) const final {
        const std::string* kind = element.attribute(attribute_);
        return createAssetFromEnum(*Kind::parse(kind ? *kind : "", byDefault_), container, element);
    }

protected:
    ~EnumItemFabric() = default;
    virtual Ref<Record> createAssetFromEnum(const Kind& kind, IAssetsContainer& container,
                                            XmlElement& element) const = 0;

private:
    const std::string attribute_;
    Kind* const byDefault_;
};

/// Makes a record of each child of that tag which is meant for the running platform, and hands them
/// out in document order.
template <class Record, class Take>
void createAssets(IAssetsContainer& container, XmlElement& element, std::string_view tag,
                  const IItemsFabric<Record>& fabric, Take&& take) {
    for (const Ref<XmlElement>& child : element.children) {
        if (child->name != tag) continue;
        try {
            if (filterAsset(*child, container.env()))
                take(fabric.createAssetItem(container, *child));
        } catch (...) {
            container.env().failedIn(element, *child);
            throw;
        }
    }
}

}  // namespace assets
