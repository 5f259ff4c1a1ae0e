#pragma once

#include "platform/core/observable.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/package.h"

class Button;
class Container;
namespace assets {
class LocalizableTextField;
}
namespace model::journal {
class IEventContext;
}
namespace model::localNotify {
class ILocalNotifyRequest;
}
namespace model::profile {
class ICredit;
}
namespace model::time {
class ITime;
}

namespace model::gameLevels {

/// What entering a level costs: lives, or the tries of an event.
class ILevelEnterResource : public virtual Object {
public:
    virtual ObservableValue<int>& amount() = 0;
    virtual Ref<profile::ICredit> takeCredit(int amount,
                                             const Ref<journal::IEventContext>& context) = 0;

    /// Shows in the top panel of a screen until the handle is released; the button offers more.
    virtual Ref<ISuspended> displayToPanel(Button& button, Container& container,
                                           assets::LocalizableTextField& textField) = 0;

    // Offers to get some back, or all. Their results come when the offer is over, taken or not.
    // `fromGameScreen` says that the player was about to play.

    virtual bool canRestore(int /*amount*/, bool /*fromGameScreen*/) const { return false; }
    virtual Ref<IAsyncResult> restore(int /*amount*/, bool /*fromGameScreen*/) { return refusal(); }
    virtual bool canRestoreAll(bool /*fromGameScreen*/) const { return false; }
    virtual Ref<IAsyncResult> restoreAll(bool /*fromGameScreen*/) { return refusal(); }

    /// Asks for the reminders that it needs while the game is closed.
    virtual void registerNotify(time::ITime&, localNotify::ILocalNotifyRequest&) {}

private:
    static Ref<IAsyncResult> refusal() {
        const auto result = make<PromiseResult>();
        result->error(errorValue(IllegalOperationError("It can't be restored")));
        return result;
    }
};

}  // namespace model::gameLevels
