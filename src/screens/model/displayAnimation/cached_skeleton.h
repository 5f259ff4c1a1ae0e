#pragma once

#include <string>

#include "platform/display/skeleton.h"
#include "services/model/assets/assets_group.h"
#include "utils/collections/pool.h"

namespace model::displayAnimation {

/// What all figures of one kind share: their files, and the figures that nobody shows at the
/// moment. It loads in the background and stays loaded while somebody has it.
class CachedSkeleton final : public AssetsGroup {
public:
    enum class Kind : uint8_t { Character, Decor };

    CachedSkeleton(Ref<IGameAssets> loader, Ref<ILogger> logger, std::string name,
                   Kind kind = Kind::Character);
    void init() override;

    const std::string& characterName() const { return name_; }
    /// True once figures can be made. A file that is missing or wrong keeps nobody waiting: a
    /// warning tells of it, and the figures are stand-ins.
    Ref<ITrigger> ready() const { return ready_; }

    /// The names by which the game knows the animations: all in lower case.
    const std::vector<std::string>& animations() const { return animations_; }
    /// The same animation as its artist wrote it.
    const std::string& nameOfArtist(const std::string& animation) const;

    /// A figure as new. It comes back when it is disposed of.
    Ref<Skeleton> create();
    /// Makes figures ahead of need, a step each.
    void saturateTo(int size, Pool<Skeleton>::Scheduler scheduler);

protected:
    void beforeComplete() override;

private:
    class Figure;

    /// How many figures wait at most.
    static constexpr int LIMIT = 128;

    void read();

    const Ref<ILogger> logger_;
    const std::string name_;
    const Kind kind_;
    Ref<SkeletonData> data_;
    std::vector<std::string> animations_;  // in the order of the data
    Ref<Pool<Skeleton>> figures_;
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
};

}  // namespace model::displayAnimation
