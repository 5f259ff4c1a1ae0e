#pragma once

#include <functional>
#include <string>

#include "match3/powerups/bonus_type.h"
#include "utils/binding/notify_property_changed.h"

namespace view::games {

/// The boosters of one kind that the player has, as the bar beside the board sees them. The
/// inventory keeps them. Tells of "amount" and "locked".
class IBoosterItem : public virtual match3::IGameBonus,
                     public virtual utils::INotifyPropertyChanged {
public:
    /// "powerup_hammer"
    virtual const std::string& name() const = 0;
    virtual int amount() const = 0;

    /// The player hasn't reached its level yet.
    virtual bool locked() const = 0;
    virtual match3::PowerupCategory powerupCategory() const = 0;

    /// Asks the player whether he wants to buy one. Calls back if he does, unless `owner` has
    /// ended.
    virtual void offer(Object* owner, std::function<void()> onBought) = 0;
};

}  // namespace view::games
