#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "match3/tasks/game_task_asset.h"

namespace match3 {

/// A `Task` element of a level's file: one goal.
class GameTaskFile final : public assets::AssetItem {
public:
    GameTaskFile(assets::IAssetsContainer& container, XmlElement& element);

    const GameTaskAsset& task() const { return task_; }

private:
    GameTaskAsset task_;
};

}  // namespace match3
