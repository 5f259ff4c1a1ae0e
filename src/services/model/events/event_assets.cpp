/*
 * Decides whether the arguments of an event fit what a data file asks for. The values inside one
 * `arg` are alternatives, while the `arg`s of an event must all fit, each by its position.
 */
#include "services/model/events/event_assets.h"

#include <algorithm>

#include "utils/template/template_matcher.h"

namespace model::events {

EventArgAsset::EventArgAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element), values_(getPropertyList("value", &templateMatcher)) {}

bool EventArgAsset::test(std::string_view argument) const {
    return std::ranges::any_of(values_, [&](const auto& fits) { return fits(argument); });
}

bool EventAsset::test(const EventArguments& arguments) const {
    for (size_t i = 0; i < arguments_.size(); ++i) {
        // A none value in the middle is treated like an argument past the end: both are tested as
        // empty text.
        const bool given = i < arguments.size() && !arguments[i].isNone();
        if (!arguments_[i]->test(given ? arguments[i].toText() : "")) return false;
    }
    return true;
}

}  // namespace model::events
