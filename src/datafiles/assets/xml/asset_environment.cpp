/*
 * Serves parsed records with a log, a description of where reading failed, and a check of the
 * platform. Elements are noted one by one while an error passes them, and the notes are emptied
 * when its message is put together.
 */
#include "datafiles/assets/xml/asset_environment.h"

#include "datafiles/assets/xml/platform_connection_type.h"
#include "utils/template/template_matcher.h"

namespace assets {
namespace {

/// The child by which any element names its platforms. The namespace keeps it apart from what
/// records read.
constexpr std::string_view platformChild = "{urn:pomki:data}platform";

}  // namespace

void AssetEnvironmentRoot::log(LogLevel level, const Value& message, const Args& args) {
    if (injector_.has<ILogger>()) injector_.get<ILogger>()->log(level, message, args);
}

void AssetEnvironmentRoot::failedIn(const XmlElement& parent, const XmlElement& child) {
    if (const std::string* name = child.attribute("name")) {
        failedIn_.push_back(child.name + " \"" + *name + '"');
        return;
    }
    // Without a name the element is told by its place among siblings of the same tag, from 1. In
    // Bush, Drop, Drop the last one becomes "Drop 2".
    int number = 1;
    for (const Ref<XmlElement>& each : parent.children) {
        if (each == &child) break;
        if (each->name == child.name) ++number;
    }
    failedIn_.push_back(child.name + " " + std::to_string(number));
}

std::string AssetEnvironmentRoot::placeOfFailure(const std::string& file) {
    std::string text = file;
    // The innermost element was noted first, so taking from the back gives the path from the
    // outside in: "Drop 2", "Bush 1" reads "file, Bush 1, Drop 2: ".
    while (!failedIn_.empty()) {
        text += ", " + failedIn_.back();
        failedIn_.pop_back();
    }
    return text + ": ";
}

bool filterAsset(const XmlElement& element, AssetEnvironment& env) {
    const XmlElement* platform = element.first(platformChild);
    // No child, or an empty one, means every platform. The connection type is then not asked for.
    if (!platform || platform->text.empty()) return true;
    return templateMatcher(platform->text)(env.injector().get<PlatformConnectionType>()->name());
}

}  // namespace assets
