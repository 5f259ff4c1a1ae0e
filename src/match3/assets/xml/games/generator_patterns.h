#pragma once

#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "match3/generators/generator_pattern.h"

namespace match3 {

/// A `Generator` element: one way to draw new items.
class ProbabilitiesGeneratorAsset final : public assets::AssetItem {
public:
    ProbabilitiesGeneratorAsset(assets::IAssetsContainer& container, XmlElement& element);

    const GeneratorPatternAsset& pattern() const { return pattern_; }

private:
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
