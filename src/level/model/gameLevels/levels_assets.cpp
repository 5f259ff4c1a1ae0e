/*
 * Reads levels.xml into objects that stay as they were read. A level gathers its options from
 * several kinds of child elements into one map, keyed by class of players, and a sequence holds
 * its levels together with the factory for what they cost. Levels are found by name rather than by
 * position, and the resource itself is made only on request, from the part that the factory read
 * earlier.
 */
#include "level/model/gameLevels/levels_assets.h"

#include <strings.h>

#include <ranges>
#include <sstream>

#include "board/model/gameLevels/level_enter_resource.h"
#include "datafiles/model/text/text_storage_env.h"
#include "utils/template/template.h"
#include "utils/text/format.h"

namespace model::gameLevels {
namespace {

/// "set 1"
int readRankModifier(const std::string& text) {
    std::istringstream words(text);
    std::string verb;
    int rank = 0;
    // "set 1" gives 1, while "add 1" or a bare "set" is an error in the data. Words after the
    // number are ignored.
    if (!(words >> verb >> rank) || verb != "set") throw DataError("\"" + text + "\" sets no rank");
    return rank;
}

/// One option of a level for one class of players.
class OptionAsset final : public assets::AssetItem {
public:
    OptionAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), option(getAttrubute("option")), text(getValue()) {}

    int number() const { return Value(text).toInt(); }
    // Case doesn't matter, but only the word counts: "TRUE" is true and "1" is false.
    bool isTrue() const { return strcasecmp(text.c_str(), "true") == 0; }

    const std::string option;
    const std::string text;
};

}  // namespace

LevelInfoAsset::LevelInfoAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      enabled_(getFirstBool("enabled", false)),
      amplitudeSendEvent_(getFirstBool("amplitudeSendEvent", false)),
      enterAnimation_(getFirst("levelEnterAnimation", "")),
      idleAnimation_(getFirst("levelIdleAnimation", "")) {
    // The reader is asked for only when there is something to read, so a level without rewards
    // doesn't need it mapped and keeps a null rewards_.
    if (element.first("Reward")) {
        rewards_ = env().injector().get<ILevelRewardsReader>()->read(*this, element);
    }
    // The first mention of a class creates its entry with the defaults, and later tags change
    // single fields. A class for which only maxRank is given thus keeps a powerupRankBonus of 3.
    const auto all = [this](const std::string& tag) { return getAssetsList<OptionAsset>(tag); };
    for (const auto& each : all("displayHard")) options_[each->option].displayHard = each->isTrue();
    for (const auto& each : all("rankModf")) {
        options_[each->option].initialRank = readRankModifier(each->text);
    }
    for (const auto& each : all("powerupsModf")) {
        options_[each->option].powerupRankBonus = each->number();
    }
    for (const auto& each : all("maxRank")) options_[each->option].maxRank = each->number();
    // Tags run from attempts_mult_rank_0 to attempts_mult_rank_3, as the array has four places. A
    // rank without a tag keeps 1.
    for (size_t rank = 0; rank < Options().attemptsMult.size(); ++rank) {
        for (const auto& each : all("attempts_mult_rank_" + std::to_string(rank))) {
            options_[each->option].attemptsMult[rank] = each->number();
        }
    }
}

LevelInfoAsset::Options LevelInfoAsset::options(const std::string& playerClass) const {
    const auto found = options_.find(playerClass);
    return found == options_.end() ? Options() : found->second;
}

LevelsSequenceAsset::LevelsSequenceAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      levelsRoot_(getFirst("levelsRoot")),
      resources_(env().injector().get<ILevelEnterResourceFactory>(getFirst("enterResource"))),
      resourceAsset_(resources_->produceAsset(*this, element)),
      screenResource_(getFirst("screenResource", "screenResource")),
      levels_(getAssetsList<LevelInfoAsset>("Level")) {}

// Names are compared as text, so a level named "07" isn't found for 7. The search runs from the
// back: of two levels with the same name, the later one wins.
Ref<LevelInfoAsset> LevelsSequenceAsset::findLevel(int index) const {
    const std::string wanted = std::to_string(index);
    for (const Ref<LevelInfoAsset>& each : levels_ | std::views::reverse) {
        if (each->name() == wanted) return each;
    }
    return nullptr;
}

const LevelInfoAsset& LevelsSequenceAsset::getLevel(int index) const {
    if (const Ref<LevelInfoAsset> level = findLevel(index)) return *level;
    throw NoMatchError(format("key %s not found in %s", index, toString()));
}

Ref<ILevelEnterResource> LevelsSequenceAsset::createEnterResource(
    const Ref<settings::ISettingsIO>& settings) const {
    return resources_->produceResource(resourceAsset_, settings);
}

std::string LevelsSequenceAsset::screenResource(const std::string& form,
                                                const std::string& color) const {
    const std::vector<ValueRecord::Field> pet = {{"form", form}, {"color", color}};
    // Both objects stay in local variables because the dictionary is handed bare pointers to them,
    // and they must live until render has finished.
    const Ref<ValueRecord> names = make<ValueRecord>(pet);
    const Ref<Object> operators = env().injector().get<text::TextStorageEnv>();
    return Template(screenResource_)
        .render(*make<text::TextItemDictionary>(names.get(), operators.get()));
}

}  // namespace model::gameLevels
