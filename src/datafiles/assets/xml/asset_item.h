#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "datafiles/assets/xml/items_fabric.h"

namespace assets {

/// One element of a data file as a record. It reads all that it needs while it is constructed;
/// after that the document is let go.
///
///     class BushDrop final : public AssetItem {
///     public:
///         BushDrop(IAssetsContainer& container, XmlElement& element)
///             : AssetItem(container, element),
///               chance_(getFirstNumber("chance")),
///               amount_(getFirstInt("amount", 1)) {}
///
/// A value is the text of a child element, a list is that child repeated. A missing value is an
/// error unless the reader gets a default; an empty one is there, and reads as empty text, 0 or
/// false. Where missing and empty mean different things, the `find…` readers tell them apart.
class AssetItem : public IAssetsContainer {
public:
    AssetItem(IAssetsContainer& container, XmlElement& element);
    /// From here on there is no element to read.
    void init() override { element_ = nullptr; }

    AssetEnvironment& env() const final { return env_; }
    /// The attribute `name`; empty when there is none.
    const std::string& name() const { return name_; }
    bool hasName() const { return hasName_; }
    std::string toString() const override;

protected:
    template <class T>
    using Default = std::optional<std::type_identity_t<T>>;

    /// The element itself, for lists over it and for records that keep it.
    XmlElement& element() const { return *element_; }
    const std::string& getValue() const { return element_->text; }

    std::string getAttrubute(std::string_view attribute, Default<std::string_view> = {}) const;
    std::optional<std::string> findAttrubute(std::string_view attribute) const;
    /// The attribute of the children of that tag, joined when several have it.
    std::string getAttrubuteFrom(std::string_view tag, std::string_view attribute,
                                 Default<std::string_view> = {}) const;
    /// The attribute of the first child of that tag.
    std::string getFirstAssetItemAttr(std::string_view tag, std::string_view attribute,
                                      Default<std::string_view> = {}) const;

    std::string getFirst(std::string_view tag, Default<std::string_view> = {}) const;
    std::optional<std::string> findFirst(std::string_view tag) const;
    double getFirstNumber(std::string_view tag, Default<double> = {}) const;
    int getFirstInt(std::string_view tag, Default<int> = {}) const;
    /// Only "true" is true, in any letter case.
    bool getFirstBool(std::string_view tag, Default<bool> = {}) const;
    template <class Kind>
    Kind* getFirstEnum(std::string_view tag) const {
        return Kind::parse(required(tag).text);
    }
    /// An empty child gives the default too; an unknown name is an error all the same.
    template <class Kind>
    Kind* getFirstEnum(std::string_view tag, Kind* byDefault) const {
        const XmlElement* child = element_->first(tag);
        return child ? Kind::parse(child->text, byDefault) : byDefault;
    }

    std::vector<std::string> getPropertyList(std::string_view tag) const;
    /// The texts of all children of that tag, each turned into something else.
    template <class Convert>
    auto getPropertyList(std::string_view tag, Convert&& convert) const;
    template <class Kind>
    std::vector<Kind*> getEnumList(std::string_view tag) const {
        return getPropertyList(tag, [](const std::string& text) { return Kind::parse(text); });
    }
    /// The texts of all children of that tag by the value of an attribute.
    std::map<std::string, std::string> getDictionary(std::string_view tag,
                                                     std::string_view keyAttribute) const;

    /// Records inside this one, without those of other platforms.
    template <class Record>
    std::vector<Ref<Record>> getAssetsList(
        std::string_view tag, const IItemsFabric<Record>& fabric = ClassFabric<Record>());
    template <class Record>
    Ref<Record> getFirstAssetItem(std::string_view tag, Default<Ref<Record>> byDefault = {},
                                  const IItemsFabric<Record>& fabric = ClassFabric<Record>());

    /// The record that a child names, from another file.
    template <class Storage, class Record = typename Storage::Asset>
    Ref<Record> assetFromStorage(std::string_view tag, Default<Ref<Record>> byDefault = {}) const;
    template <class Storage, class Record = typename Storage::Asset>
    std::vector<Ref<Record>> assetsFromStorage(std::string_view tag) const;

private:
    const XmlElement& required(std::string_view tag) const;
    [[noreturn]] void missing(std::string_view tag) const;

    AssetEnvironment& env_;
    XmlElement* element_;
    std::string name_;
    bool hasName_;
    const int number_;
};

template <class Convert>
auto AssetItem::getPropertyList(std::string_view tag, Convert&& convert) const {
    std::vector<decltype(convert(element_->text))> values;
    for (const Ref<XmlElement>& child : element_->children) {
        if (child->name == tag) values.push_back(convert(child->text));
    }
    return values;
}

template <class Record>
std::vector<Ref<Record>> AssetItem::getAssetsList(std::string_view tag,
                                                  const IItemsFabric<Record>& fabric) {
    std::vector<Ref<Record>> records;
    createAssets(*this, *element_, tag, fabric,
                 [&](Ref<Record> record) { records.push_back(std::move(record)); });
    return records;
}

template <class Record>
Ref<Record> AssetItem::getFirstAssetItem(std::string_view tag, Default<Ref<Record>> byDefault,
                                         const IItemsFabric<Record>& fabric) {
    const std::vector<Ref<Record>> records = getAssetsList(tag, fabric);
    if (records.empty() && !byDefault) missing(tag);
    return records.empty() ? *byDefault : records.front();
}

template <class Storage, class Record>
Ref<Record> AssetItem::assetFromStorage(std::string_view tag,
                                        Default<Ref<Record>> byDefault) const {
    if (byDefault && !element_->first(tag)) return *byDefault;
    const std::string& asset = required(tag).text;
    return env_.injector().get<Storage>()->template getAssetAs<Record>(asset);
}

template <class Storage, class Record>
std::vector<Ref<Record>> AssetItem::assetsFromStorage(std::string_view tag) const {
    const Ref<Storage> storage = env_.injector().get<Storage>();
    return getPropertyList(
        tag, [&](const std::string& asset) { return storage->template getAssetAs<Record>(asset); });
}

}  // namespace assets
