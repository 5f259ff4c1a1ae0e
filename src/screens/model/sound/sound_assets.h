#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "datafiles/model/rules/rule_assets.h"
#include "screens/model/sound/sound_group.h"
#include "utils/template/template_matcher.h"

namespace model::sound {

/// One sound and when it is heard: an effect at its trigger, music and ambience while their rules
/// hold.
class SoundAsset final : public assets::AssetItem {
public:
    SoundAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          group(SoundGroups::parse(getAttrubute("group"))),
          resource(getFirst("resource")),
          loop(getFirstBool("loop", false)),
          channelId(getFirstInt("channel", 0)),
          trigger(getFirst("trigger", "")),
          filter(templateMatcher(getFirst("filter", "*"))),
          rules(make<rules::RuleAssetsList>(*this, element)) {}

    /// The sounds of the board are loaded only by those who get there.
    bool belongsToBoard() const { return resource.starts_with("game_"); }

    SoundGroups* const group;
    /// The file in the group's folder, without its ending.
    const std::string resource;
    /// Whether it repeats for as long as what it goes with lasts.
    const bool loop;
    /// Effects of one channel share a limit of how often they are heard.
    const int channelId;
    const std::string trigger;
    /// Which paths of the trigger it answers.
    const std::function<bool(std::string_view)> filter;
    const Ref<rules::RuleAssetsList> rules;
};

class SoundAssetsList : public assets::AssetStorage<SoundAsset> {
public:
    SoundAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Sound") {}
};

/// The sounds of the pet. Their triggers are the names of its animations.
class SoundCharacterAssetsList final : public SoundAssetsList {
public:
    using SoundAssetsList::SoundAssetsList;
};

}  // namespace model::sound
