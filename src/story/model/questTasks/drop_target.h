#pragma once

#include <string>

#include "platform/core/injector.h"
#include "rewards/model/drop/drop_source.h"
#include "social/model/social/owner.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "utils/enum.h"
#include "utils/workflow/suspended.h"

namespace model::displayImage {
class IImage;
}

namespace model::questTasks {

/// Where a thing drops from.
class Target final : public Enum<Target> {
public:
    static Constant ANY, BUSH, BUSH_FRIEND, BUSH_OWN, GOLDEN_CHEST, TIMED_CHEST, CHEST;
    using Enum::Enum;

    /// Whether something that drops on this occasion comes from here.
    bool test(const drop::IDropRequestGroup* group) const;
    /// Lets the player have bushes, and friends to visit, if things drop there, until the handle is
    /// released.
    Ref<ISuspended> requestFeatures(Object* owner, Injector& injector) const;
    /// In whose home it is.
    social::Owner* owner() const;
    /// Leads to it. `picture` is what the player wants of it; an empty name is any.
    Ref<questTasksHelper::IQuestTaskHelper> createHelper(const Ref<displayImage::IImage>& picture,
                                                         const std::string& targetName,
                                                         Injector& injector) const;

private:
    bool isBush() const { return this == BUSH || this == BUSH_FRIEND || this == BUSH_OWN; }
};
inline Target::Constant Target::ANY = define("any");
inline Target::Constant Target::BUSH = define("bush");
inline Target::Constant Target::BUSH_FRIEND = define("bush_friend");
inline Target::Constant Target::BUSH_OWN = define("bush_own");
inline Target::Constant Target::GOLDEN_CHEST = define("golden_chest");
inline Target::Constant Target::TIMED_CHEST = define("timed_chest");
inline Target::Constant Target::CHEST = define("chest");

}  // namespace model::questTasks
