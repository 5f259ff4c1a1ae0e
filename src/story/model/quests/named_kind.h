#pragma once

#include <string>

#include "datafiles/assets/xml/asset_environment.h"
#include "utils/enum.h"

namespace model::quests {

/// Modules bring their kinds of bunches and tasks by mapping them under the names that the quest
/// file uses. Any other name is refused like that of an enumeration.
template <class Kind>
Ref<Kind> kindNamed(const assets::IAssetsContainer& container, const std::string& name) {
    Injector& injector = container.env().injector();
    if (!injector.has<Kind>(name)) throwNoSuchConstant(name, classOf<Kind>());
    return injector.get<Kind>(name);
}

}  // namespace model::quests
