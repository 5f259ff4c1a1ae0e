/*
 * Reads the pet's states from XML and checks the links between them. Each element becomes a
 * StateAsset, with defaults for most of what it leaves out, and the list then looks up each name
 * that a state gives in its jump or from list.
 */
#include "pet/model/characterState/state_assets.h"

#include <algorithm>

#include "utils/text/format.h"

namespace model::characterState {

StateAsset::StateAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      animation(getFirst("animation")),
      dispath(getFirst("dispath", "")),
      loop(getFirstBool("loop", false)),
      offsetY(getFirstNumber("offsetY", DEFAULT_OFFSET_Y)),
      unbreakable(getFirstBool("unbreakable", false)),
      bubbleAllowed(getFirstBool("bubbleAllowed", true)),
      priority(getFirstNumber("priority", 10)),
      jump(getPropertyList("jump")),
      rules(make<rules::RuleAssetsList>(*this, element)),
      events(make<events::EventAssetsList>(*this, element)),
      from(getPropertyList("from")) {}

bool StateAsset::canJumpFrom(const std::string& state) const {
    return from.empty() || std::ranges::find(from, state) != from.end();
}

StateAssetsList::StateAssetsList(assets::IAssetsContainer& container, XmlElement& document)
    : AssetStorage(container, document, "State") {
    // This waits until the base has read the elements, since a state may name one that stands
    // further down in the document.
    for (const Ref<StateAsset>& state : list()) {
        for (const auto* names : {&state->jump, &state->from}) {
            for (const std::string& each : *names) {
                if (!exists(each)) {
                    throw DataError(
                        format("State \"%s\" names \"%s\", which is none", state->name(), each));
                }
            }
        }
    }
}

}  // namespace model::characterState
