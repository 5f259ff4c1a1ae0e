/*
 * Gives each place that things drop from its test for drop requests, the features it needs, its
 * owner and the helper that leads there. The four methods branch on which constant they are called
 * on, so a new constant has to find its place in each of them.
 */
#include "story/model/questTasks/drop_target.h"

#include "rewards/model/chests/chests.h"
#include "rewards/model/dropBush/bush.h"
#include "social/model/friends/friends_feature.h"
#include "social/model/socialOffline/offline_friends.h"
#include "story/model/questTasksHelper/drop_helpers.h"
#include "story/model/questTasksHelper/helper_sequence.h"
#include "story/model/questTasksHelper/inventory_helpers.h"
#include "story/model/questTasksHelper/show_friends.h"

namespace model::questTasks {

using dropBush::BushDropRequestGroup;

bool Target::test(const drop::IDropRequestGroup* group) const {
    // A null group leaves all three casts empty, so only ANY accepts it.
    const auto* bush = dynamic_cast<const BushDropRequestGroup*>(group);
    const bool golden = dynamic_cast<const chests::GoldenChestDropRequestGroup*>(group);
    const bool timed = dynamic_cast<const chests::TimedChestDropRequestGroup*>(group);
    if (this == BUSH) return bush;
    if (this == BUSH_FRIEND) return bush && bush->owner() == social::Owner::FRIEND;
    if (this == BUSH_OWN) return bush && bush->owner() == social::Owner::MY;
    if (this == GOLDEN_CHEST) return golden;
    if (this == TIMED_CHEST) return timed;
    // What is left is ANY, which takes everything, and CHEST, which takes both kinds of chest.
    return this == ANY || golden || timed;
}

Ref<ISuspended> Target::requestFeatures(Object* owner, Injector& injector) const {
    // Places other than bushes need nothing, but the caller still gets a handle to release.
    if (!isBush()) return NoSuspended::INSTANCE;
    const Ref<ISuspended> bushes = injector.get<dropBush::IBushesFeature>()->request(owner);
    if (this != BUSH_FRIEND) return bushes;
    return make<SuspendedCollection>(
        bushes, injector.get<friends::IFriendsFeature>()->request(owner),
        injector.get<socialOffline::IOfflineFriendsFeature>()->request(owner));
}

social::Owner* Target::owner() const {
    if (this == ANY) return social::Owner::ANY;
    // BUSH counts as the player's own here, though test() takes a friend's bush for it too.
    return this == BUSH_FRIEND ? social::Owner::FRIEND : social::Owner::MY;
}

Ref<questTasksHelper::IQuestTaskHelper> Target::createHelper(
    const Ref<displayImage::IImage>& picture, const std::string& targetName,
    Injector& injector) const {
    using namespace questTasksHelper;
    if (this == ANY) return injector.create<AnyDropHelper>();
    // Has to come before isBush(), which is true for a friend's bush as well.
    if (this == BUSH_FRIEND) {
        return make<HelperSequence>(injector.create<FriendBushHelper>(targetName),
                                    injector.create<ShowFriends>());
    }
    if (isBush()) return injector.create<BushHelper>(targetName);
    return injector.create<ChestHelper>(this == GOLDEN_CHEST, picture);
}

}  // namespace model::questTasks
