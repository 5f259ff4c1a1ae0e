#include "story/model/questTasks/drop_target.h"

#include "rewards/model/chests/chests.h"
#include "rewards/model/dropBush/bush.h"
#include "story/model/questTasksHelper/drop_helpers.h"
#include "story/model/questTasksHelper/inventory_helpers.h"

namespace model::questTasks {

using dropBush::BushDropRequestGroup;

bool Target::test(const drop::IDropRequestGroup* group) const {
    const auto* bush = dynamic_cast<const BushDropRequestGroup*>(group);
    const bool golden = dynamic_cast<const chests::GoldenChestDropRequestGroup*>(group);
    const bool timed = dynamic_cast<const chests::TimedChestDropRequestGroup*>(group);
    if (this == BUSH) return bush;
    if (this == BUSH_FRIEND) return bush && bush->owner() == social::Owner::FRIEND;
    if (this == BUSH_OWN) return bush && bush->owner() == social::Owner::MY;
    if (this == GOLDEN_CHEST) return golden;
    if (this == TIMED_CHEST) return timed;
    return this == ANY || golden || timed;
}

Ref<ISuspended> Target::requestFeatures(Object* owner, Injector& injector) const {
    if (!isBush()) return NoSuspended::INSTANCE;
    return injector.get<dropBush::IBushesFeature>()->request(owner);
}

Ref<questTasksHelper::IQuestTaskHelper> Target::createHelper(
    const Ref<displayImage::IImage>& picture, const std::string& targetName,
    Injector& injector) const {
    using namespace questTasksHelper;
    if (this == ANY) return injector.create<AnyDropHelper>();
    // Nobody has friends yet whose bushes he could shake.
    if (this == BUSH_FRIEND) return NoQuestTaskHelper::INSTANCE;
    if (isBush()) return injector.create<BushHelper>(targetName);
    return injector.create<ChestHelper>(this == GOLDEN_CHEST, picture);
}

}  // namespace model::questTasks
