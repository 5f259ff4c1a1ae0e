#include "match3/assets/xml/games/generator_patterns.h"

namespace match3 {
namespace {

/// A `Probs` element.
class ProbabilitiesRecord final : public assets::AssetItem {
public:
    ProbabilitiesRecord(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element) {
        block.step = textToNumber(getAttrubute("step"));
        block.stepType = parse(getAttrubute("stepType", ""), GeneratorStepType::STEP);
        if (isTrue(getAttrubute("stepPercent", ""))) {
            block.stepType = GeneratorStepType::STEP_PERCENT;
        }
        for (const Ref<ItemProb>& each : getAssetsList<ItemProb>("ItemProb")) {
            block.itemProbabilities.push_back(each->value);
        }
        for (const Ref<CountProb>& each : getAssetsList<CountProb>("CountProb")) {
            block.countProbabilities.push_back(each->value);
        }
    }

    ProbabilitiesAsset block;

private:
    struct ItemProb final : AssetItem {
        ItemProb(assets::IAssetsContainer& container, XmlElement& element)
            : AssetItem(container, element),
              value{getAttrubute("item"), textToNumber(getAttrubute("prob"))} {}
        ItemProbabilityAsset value;
    };
    struct CountProb final : AssetItem {
        CountProb(assets::IAssetsContainer& container, XmlElement& element)
            : AssetItem(container, element),
              value{toInt32(textToNumber(getAttrubute("count"))),
                    textToNumber(getAttrubute("prob"))} {}
        CountProbabilityAsset value;
    };
};

}  // namespace

ProbabilitiesGeneratorAsset::ProbabilitiesGeneratorAsset(assets::IAssetsContainer& container,
                                                         XmlElement& element)
    : AssetItem(container, element), type_(getAttrubute("type", "probabilities")) {
    pattern_.id = toInt32(textToNumber(getAttrubute("id", "0")));
    for (const auto& each : getAssetsList<ProbabilitiesRecord>("Probs")) {
        pattern_.probabilities.push_back(each->block);
    }
}

const GeneratorPatternAsset& ProbabilitiesGeneratorAsset::pattern() const {
    parse<GameGeneratorType>(type_);
    return pattern_;
}

const GeneratorPatternAsset& GeneratorPatternAssetList::getPatternByID(int id) const {
    for (const Ref<ProbabilitiesGeneratorAsset>& each : list()) {
        if (each->id() == id) return each->pattern();
    }
    env().fail("Generator template id='{0}' not exists", {id});
}

}  // namespace match3
