#pragma once

#include "screens/model/display/clounds.h"
#include "screens/model/displayAnimation/characters_cache.h"
#include "screens/view/application/application_view.h"
#include "services/config/application_mode.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model::displayAnimation {

/// Runs work that costs frames while the player sees no screen of the game: behind the clouds, or
/// before the first screen.
class HiddenWork final : public virtual Object {
public:
    explicit HiddenWork(Inject in) : clouds_(in), view_(in) {}

    void run(std::function<void()> step);

private:
    bool isHidden() const;

    const Later<display::IClounds> clouds_;
    const Later<view::IApplicationView> view_;
    int steps_ = 0;
};

/// Loads the figures that must be there at once, and which atlas each skeleton has. The start waits
/// for their files, but not for figures that are made ahead of need.
class PreloadSkeletonData final : public LoadStaticDataAbstract {
public:
    explicit PreloadSkeletonData(Inject in);

protected:
    void prepareGroup(AssetsGroup& group) override;
    void complete(AssetsGroup& group) override;

private:
    void cache(const std::string& name, int figures);

    const Ref<IStaticDataRequest> start_;
    const Ref<CharactersCache> cache_;
    const Ref<config::ApplicationMode> mode_;
    const Ref<HiddenWork> work_;
};

}  // namespace model::displayAnimation
