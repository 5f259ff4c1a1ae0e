#pragma once

#include <vector>

#include "utils/package.h"
#include "utils/trigger/trigger_listener.h"

namespace view {

/// Somebody for whom the back key could be meant: a window, a panel.
class IBackButtonReciever : public virtual Object {
public:
    virtual Ref<ITrigger> backButtonEnabled() const = 0;
    /// Whether the screen shows its own back button meanwhile.
    virtual Ref<ITrigger> backButtonVisible() const = 0;
    virtual void backButtonClicked() = 0;
};

/// Gives the back key, and the back button of the screen, to the newest receiver that is enabled.
class BackButtonService final : public virtual Object {
public:
    /// Whether the screen shall show its back button.
    Ref<ITrigger> visible() const { return visible_; }
    /// False when it was meant for nobody.
    bool backButtonClicked();

    void registerReciever(const Ref<IBackButtonReciever>& receiver);
    /// This one only gets what nobody else wants.
    void registerLast(const Ref<IBackButtonReciever>& receiver);
    void removeReciever(const IBackButtonReciever* receiver);

private:
    struct Registration {
        Ref<IBackButtonReciever> receiver;
        Slot slot;
    };

    Registration registrationOf(const Ref<IBackButtonReciever>& receiver);
    void update();

    /// The newest first.
    std::vector<Registration> receivers_;
    Ref<IBackButtonReciever> top_;
    const Ref<AndTrigger> visible_ = make<AndTrigger>();
};
using IBackButtonService = BackButtonService;

}  // namespace view
