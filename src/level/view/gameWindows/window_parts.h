#pragma once

#include <functional>
#include <string>

#include "board/notify/game/game_signals.h"
#include "level/model/gameWindows/game_windows.h"
#include "platform/controls/layout_group.h"
#include "platform/core/injector.h"
#include "platform/display/clock.h"
#include "screens/model/displayAnimation/display_animation.h"

// What several windows of a level have in common.

namespace assets {
class ITextField;
}

namespace view::gameWindows {

using model::displayAnimation::IDisplayAnimation;
using model::gameLevels::ILevelId;
using model::gameLevels::ILevelsSequence;

/// Makes the one layout of a family that suits the level. All show the texts of `root`.
template <class Family, class Special, class Hard, class Normal>
Ref<Family> createInSkin(Injector& injector, const ILevelsSequence& sequence, const ILevelId& level,
                         const std::string& root) {
    using Create = std::function<Ref<Family>(Injector&, const std::string&)>;
    return model::gameWindows::bySkin<Create>(sequence, level, &Special::create, &Hard::create,
                                              &Normal::create)(injector, root);
}

/// The same for the level that is open.
template <class Family, class Special, class Hard, class Normal>
Ref<Family> createInSkin(Injector& injector, const std::string& root) {
    const auto open = injector.get<notify::IGameScreenRequest>();
    return createInSkin<Family, Special, Hard, Normal>(injector, *open->levelsSequence,
                                                       *open->levelID, root);
}

/// Lets a title say which level it is.
void showLevelNumber(assets::ITextField& title, int index);

/// Puts the pet into `place`, where it does the same over and over for as long as it is held.
Ref<IDisplayAnimation> showPet(Injector& injector, ILevelsSequence& sequence, Container& place,
                               const std::string& animation);

/// Sizes what stands in a row so that it fills the row's width, but no more than `largest` times.
void fillRow(LayoutGroup& row, double largest);

/// Stands between the player and giving a level up: what he would lose by it is shown once.
class LeaveWarning final : public virtual Object {
public:
    LeaveWarning(Inject in, Container* place);
    void init() override;

    /// Whether he may go. If not, he has been warned now, or hasn't had the time yet to see the
    /// warning or the window that it stands in.
    bool passes();

private:
    void giveTime();

    const Ref<ILevelsSequence> sequence_;
    const Ref<ILevelId> level_;
    const Ref<Clock> clock_;
    const Weak<Container> place_;
    bool shown_ = false;
    bool new_ = true;
};

}  // namespace view::gameWindows
