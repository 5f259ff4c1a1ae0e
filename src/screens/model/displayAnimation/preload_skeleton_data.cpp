/*
 * Loads the atlas maps and a fixed set of skeletons at the start, and makes figures ahead of need.
 * `prepareGroup` asks for the maps and the `BOARD` skeletons, `complete` for those of `GAME`. For
 * each of them `cache` holds the start until the skeleton is ready, then passes the making of
 * figures to the one `HiddenWork`, which spreads the steps over time.
 */
#include "screens/model/displayAnimation/preload_skeleton_data.h"

#include "services/model/displayAnimation/assets/animation_atlas_map.h"
#include "utils/functional/next_frame.h"
#include "utils/trigger/on_triggered.h"

namespace model::displayAnimation {
namespace {

struct Preloaded {
    const char* name;
    int figures;
};

/// Their atlas is always the same, so they can load before the list of atlases is there.
constexpr Preloaded BOARD[] = {{"match3_blender", 10},
                               {"match3_bomb", 15},
                               {"match3_spider", 3},
                               {"match3_frog", 3},
                               {"match3_duck", 3}};

// Asked for in `complete`, as these aren't exempt from needing the list of atlases.
constexpr Preloaded GAME[] = {{"character_butterfly", 3},
                              {"character_lim_tiny_junior", 1},
                              {"character_lim_tiny_standart", 1},
                              {"character_lim_tiny_wing", 1},
                              {"character_nova_happy", 3},
                              {"effect_reward_nuts", 3},
                              {"ui_sun", 3}};

}  // namespace

bool HiddenWork::isHidden() const {
    // `run` relies on this as well: it touches `clouds_` itself only when the answer is false, and
    // so when they are mapped.
    if (!view_.mapped() || !clouds_.mapped()) return true;
    const view::IScreenView* screen = view_->activeScreen();
    return clouds_->closedStatus()->triggerValue() ||
           (screen && screen->screenName() == "staticPreloader");
}

void HiddenWork::run(std::function<void()> step) {
    if (!isHidden()) {
        onTriggered(this, clouds_->closedStatus(),
                    [this, step = std::move(step)] { callInNextFrame(this, step); });
        return;
    }
    ++steps_;
    // Odd counts run their step, even ones wait and call `run` again, which counts anew. If
    // nothing comes between, call 2 waits 0 and returns as count 3, which runs; call 10 waits 2000
    // and returns as 11.
    if (steps_ % 2 != 0) {
        step();
        return;
    }
    // Others get their turn, and now and then a longer rest.
    Timers::once(this, steps_ % 10 == 0 ? 2000 : 0, [this, step = std::move(step)] { run(step); });
}

PreloadSkeletonData::PreloadSkeletonData(Inject in)
    : LoadStaticDataAbstract(in), start_(in), cache_(in), mode_(in), work_(in) {}

void PreloadSkeletonData::prepareGroup(AssetsGroup&) {
    appendXMLStorage<CharacterAnimationAtlasMapAssetsList>({"asseets/character/atlasMap.xml"});
    appendXMLStorage<DecorAnimationAtlasMapAssetsList>({"asseets/decor/atlasMap.xml"});
    for (const auto& [name, figures] : BOARD) cache(name, figures);
}

void PreloadSkeletonData::complete(AssetsGroup&) {
    if (mode_ != config::ApplicationMode::NORMAL) return;
    for (const auto& [name, figures] : GAME) cache(name, figures);
}

void PreloadSkeletonData::cache(const std::string& name, int figures) {
    const Ref<CachedSkeleton> skeleton = cache_->cache(name);
    const Ref<ISuspended> waiting = start_->suspend(this);
    // Captures no `this` and has no owner, so it doesn't depend on this object still being there.
    onTriggered(nullptr, skeleton->ready(), [skeleton, figures, waiting, work = work_] {
        skeleton->saturateTo(figures,
                             [work](std::function<void()> step) { work->run(std::move(step)); });
        // Steps that `HiddenWork` has put off may still be to come; the start doesn't wait for
        // them.
        waiting->release();
    });
}

}  // namespace model::displayAnimation
