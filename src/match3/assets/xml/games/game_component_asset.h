#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "match3/components/game_component_params.h"

namespace match3 {

/// A `GameComponent` element: one object of a cell. Its `name` says the kind, and the kind which
/// children it has.
class GameComponentAsset final : public assets::AssetItem {
public:
    GameComponentAsset(assets::IAssetsContainer& container, XmlElement& element);

    const GameComponentParams& params() const { return params_; }

private:
    void readStages();
    void readKind();
    void readHiddenObject();
    void readCreatingComponent();
    void readCells();

    template <class E>
    E first(std::string_view tag) const {
        return parse<E>(getFirst(tag));
    }

    GameComponentParams params_;
};

}  // namespace match3
