#pragma once

#include "rewards/model/chest/chest.h"
#include "screens/model/windows/window_catcher.h"
#include "tutorial/model/tutorial/tutorial_conditions.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

namespace model::tutorial {

/// The player has put something of his home away for the first time.
class OnDropDecorIntoChest final : public TutorialCondition {
public:
    explicit OnDropDecorIntoChest(Inject in) : stored_(in) {}

    void register_() override {
        follow(stored_->add(this, [this] {
            done_ = true;
            raise();
        }));
    }
    bool check() override { return done_; }

private:
    const Ref<chest::NtfDecorPlacedIntoChestSuccessfully> stored_;
    bool done_ = false;
};

/// Shows him where it is now: on the last shelf of the store.
class StartDropDecor final : public Command {
public:
    explicit StartDropDecor(Inject in) : injector_(in.injector()), handle_(in), windows_(in) {}
    void execute() override;

private:
    void leadToStore();

    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const Ref<windows::IWindowCatcher> windows_;
};

}  // namespace model::tutorial
