#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "datafiles/assets/xml/asset_environment.h"

namespace assets {

/// The free settings of a record: its children `Config`, each with a name. A name that repeats has
/// a list of values.
class ConfigAssets {
public:
    /// `element` is that of the record itself.
    ConfigAssets(IAssetsContainer& container, XmlElement& element);

    bool has(std::string_view name) const { return count(name) > 0; }
    int count(std::string_view name) const;
    /// In document order. A name without a value is an error.
    const std::vector<std::string>& values(std::string_view name) const;
    const std::string& firs(std::string_view name) const { return values(name).front(); }

private:
    std::map<std::string, std::vector<std::string>, std::less<>> values_;
};

}  // namespace assets
