#pragma once

#include "datafiles/model/text/text_library.h"
#include "services/model/assets/game_assets.h"

namespace model {

/// The data files as the texts see them: through the game's loader.
class DataFiles final : public text::IDataFiles {
public:
    explicit DataFiles(Inject in) : loader_(in) {}

    Ref<ISuspended> load(Object* owner, const std::string& path,
                         std::function<void(const std::string* content)> done) override;

private:
    Ref<IGameAssets> loader_;
};

}  // namespace model
