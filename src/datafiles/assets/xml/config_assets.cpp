/*
 * Gathers a record's `Config` children into lists of values by name. All reading happens in the
 * constructor, and no method changes the map later, so a reference from values holds as long as
 * the object does.
 */
#include "datafiles/assets/xml/config_assets.h"

#include "datafiles/assets/xml/asset_item.h"
#include "utils/text/format.h"

namespace assets {
namespace {

class ConfigItem final : public AssetItem {
public:
    ConfigItem(IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), value(getValue()) {}

    const std::string value;
};

}  // namespace

ConfigAssets::ConfigAssets(IAssetsContainer& container, XmlElement& element) {
    // The first item of a name creates its list, later ones append: a=1, b=2, a=3 gives a the list
    // 1, 3.
    createAssets(
        container, element, "Config", ClassFabric<ConfigItem>(),
        [&](const Ref<ConfigItem>& item) { values_[item->name()].push_back(item->value); });
}

int ConfigAssets::count(std::string_view name) const {
    const auto found = values_.find(name);
    return found == values_.end() ? 0 : static_cast<int>(found->second.size());
}

const std::vector<std::string>& ConfigAssets::values(std::string_view name) const {
    const auto found = values_.find(name);
    if (found == values_.end()) throw Error(format("Property %s not exists", name));
    // Never empty, as a list only comes into being with a value pushed into it; firs relies on
    // that.
    return found->second;
}

}  // namespace assets
