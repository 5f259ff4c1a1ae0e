#pragma once

#include "board/model/gameLevels/level_enter_resource.h"
#include "board/model/gameLevels/level_id.h"
#include "screens/model/displayImage/no_image.h"

namespace model::gameLevels {

/// Levels that are played one after another, and how far the player is.
class ILevelsSequence : public virtual Object {
public:
    /// What is known of its levels is filed under this name.
    virtual std::string id() const = 0;
    /// Whether it has any level.
    virtual bool avaliable() const { return true; }
    /// The last level that can be played.
    virtual int maxLevelIndex() const = 0;
    /// Null below 1. Beyond the last one, levels aren't enabled.
    virtual Ref<ILevelId> levelFromIndex(int index) = 0;

    /// The level that the player is on; one past the last when all are won.
    virtual ObservableValue<int>& currentIndex() = 0;
    Ref<ILevelId> currentLevel() { return levelFromIndex(currentIndex().value()); }
    /// Whether its time is up: then nothing more is offered for the level that is still played.
    virtual Ref<ITrigger> over() const { return StaticTrigger::FALSE; }
    /// Moves the player to a level. Tells whether he is there now.
    virtual bool updateIndex(int index) = 0;

    // ---- What a level costs.

    virtual Ref<ILevelEnterResource> resource() const = 0;
    virtual bool canSpendResource(const ILevelId& level) const = 0;
    /// Reserves the cost of one level.
    virtual Ref<profile::ICredit> takeResourceCredit() = 0;
    void registerNotify(time::ITime& time, localNotify::ILocalNotifyRequest& request) {
        resource()->registerNotify(time, request);
    }

    // ---- How it shows.

    /// Leaves to the screen from which it is played.
    virtual void navigateToRootScreen() = 0;
    /// Whether the windows of its levels have a look of their own.
    virtual bool displayAsSpecial() const { return false; }
    virtual Ref<displayImage::IImage> gameEnterWindowBanner() {
        return displayImage::NoImage::INSTANCE;
    }
    /// What the player is warned of, once, before he gives a level up. Null for nothing.
    virtual Ref<displayImage::IImage> getLeaveLevelPopupAlert(const ILevelId&) { return nullptr; }
};

}  // namespace model::gameLevels
