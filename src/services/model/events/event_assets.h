#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace model::events {

/// What an event tells besides its name, in a fixed order: which quest, which location.
using EventArguments = std::vector<Value>;

/// <arg><value>meadow</value><value>forest*</value></arg>: one of the values has to fit.
class EventArgAsset final : public assets::AssetItem {
public:
    EventArgAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// An argument that is missing fits "*" only.
    bool test(std::string_view argument) const;

private:
    const std::vector<std::function<bool(std::string_view)>> values_;
};

/// An event to which a record of a data file answers: <Event
/// name="DropViewed"><arg>…</arg></Event>.
class EventAsset final : public assets::AssetItem {
public:
    EventAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), arguments_(getAssetsList<EventArgAsset>("arg")) {}

    /// Whether each `arg` fits the argument in its place. Further arguments don't matter.
    bool test(const EventArguments& arguments) const;

private:
    const std::vector<Ref<EventArgAsset>> arguments_;
};

/// All events of a record.
class EventAssetsList final : public assets::AssetStorage<EventAsset> {
public:
    EventAssetsList(assets::IAssetsContainer& container, XmlElement& element,
                    std::string_view tag = "Event")
        : AssetStorage(container, element, tag) {}
};

}  // namespace model::events
