#include "level/model/gameLevels/levels_assets.h"

#include <strings.h>

#include <ranges>
#include <sstream>

namespace model::gameLevels {
namespace {

/// "set 1"
int readRankModifier(const std::string& text) {
    std::istringstream words(text);
    std::string verb;
    int rank = 0;
    if (!(words >> verb >> rank) || verb != "set") throw DataError("\"" + text + "\" sets no rank");
    return rank;
}

/// One option of a level for one class of players.
class OptionAsset final : public assets::AssetItem {
public:
    OptionAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), option(getAttrubute("option")), text(getValue()) {}

    int number() const { return Value(text).toInt(); }
    bool isTrue() const { return strcasecmp(text.c_str(), "true") == 0; }

    const std::string option;
    const std::string text;
};

}  // namespace

LevelInfoAsset::LevelInfoAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element), enabled_(getFirstBool("enabled", false)) {
    const auto all = [this](const std::string& tag) { return getAssetsList<OptionAsset>(tag); };
    for (const auto& each : all("displayHard")) options_[each->option].displayHard = each->isTrue();
    for (const auto& each : all("rankModf")) {
        options_[each->option].initialRank = readRankModifier(each->text);
    }
    for (const auto& each : all("powerupsModf")) {
        options_[each->option].powerupRankBonus = each->number();
    }
    for (const auto& each : all("maxRank")) options_[each->option].maxRank = each->number();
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

Ref<LevelInfoAsset> LevelsSequenceAsset::findLevel(int index) const {
    const std::string wanted = std::to_string(index);
    for (const Ref<LevelInfoAsset>& each : levels_ | std::views::reverse) {
        if (each->name() == wanted) return each;
    }
    return nullptr;
}

}  // namespace model::gameLevels
