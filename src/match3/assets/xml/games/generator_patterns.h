#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "match3/generators/generator_pattern.h"

namespace match3 {

/// The kinds of generators.
enum class GameGeneratorType : uint8_t { PROBABILITIES };

template <>
struct Names<GameGeneratorType> {
    static constexpr std::string_view title = "GameGeneratorType";
    static constexpr Named<GameGeneratorType> all[] = {
        {GameGeneratorType::PROBABILITIES, "probabilities"}};
};

/// A `Generator` element: one way to draw new items.
class ProbabilitiesGeneratorAsset final : public assets::AssetItem {
public:
    ProbabilitiesGeneratorAsset(assets::IAssetsContainer& container, XmlElement& element);

    int id() const { return pattern_.id; }
    /// A `type` that names no kind of generator is an error here, so only for those who play it.
    const GeneratorPatternAsset& pattern() const;

private:
    std::string type_;
    GeneratorPatternAsset pattern_;
};

/// generator_patterns.xml. Levels name its patterns by their ids.
class GeneratorPatternAssetList final : public assets::AssetStorage<ProbabilitiesGeneratorAsset> {
public:
    GeneratorPatternAssetList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Generator") {}

    /// The first of that id. A missing one is an error.
    const GeneratorPatternAsset& getPatternByID(int id) const;
};

}  // namespace match3
