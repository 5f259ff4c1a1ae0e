/*
 * Gives two costs of entering a level behind one interface. HealthResource takes credits from the
 * player's "health" scale and mirrors that scale as a whole number, while EndlessResource hands
 * out empty credits and shows nothing. The factory makes the first kind through the injector.
 */
#pragma once

#include "board/model/gameLevels/level_enter_resource.h"
#include "level/model/gameLevels/levels_assets.h"
#include "player/model/profile/property_scale.h"
#include "services/model/journal/event_context.h"

namespace model::gameLevels {

/// Why lives or tries are reserved: the player has entered a level.
class LevelEnteredContext final : public journal::IEventContext {
public:
    LevelEnteredContext(const std::string& sequence, int level)
        : IEventContext("level_entered", {{"seq", sequence}, {"level", level}}) {}
};

/// The player's whole lives.
class HealthResource final : public ILevelEnterResource {
public:
    explicit HealthResource(Inject in) : injector_(in.injector()), scale_(in.named("health")) {}
    void init() override;

    // This is a copy that init keeps in step with the scale; setting it doesn't give or take
    // lives.
    ObservableValue<int>& amount() override { return *amount_; }
    // The credit is taken from the scale, and amount_ follows through the binding. The context
    // isn't used.
    Ref<profile::ICredit> takeCredit(int amount, const Ref<journal::IEventContext>&) override {
        return scale_->takeCredit(amount);
    }
    Ref<ISuspended> displayToPanel(Button& button, Container& container,
                                   assets::LocalizableTextField& textField) override;

    bool canRestoreAll(bool) const override { return true; }
    Ref<IAsyncResult> restoreAll(bool fromGameScreen) override;

private:
    Injector& injector_;
    Ref<profile::IProfilePropertyScale> scale_;
    const Ref<ObservableValue<int>> amount_ = make<ObservableValue<int>>();
};

class HealthResourceFactory final : public ILevelEnterResourceFactory {
public:
    explicit HealthResourceFactory(Inject in) : injector_(in.injector()) {}

    // Neither argument matters here, since the lives come from the injector and not from the
    // settings of a sequence.
    Ref<ILevelEnterResource> produceResource(const Ref<Object>&,
                                             const Ref<settings::ISettingsIO>&) override {
        return injector_.create<HealthResource>();
    }

private:
    Injector& injector_;
};

/// For levels that cost nothing.
class EndlessResource final : public ILevelEnterResource {
public:
    ObservableValue<int>& amount() override { return *amount_; }
    Ref<profile::ICredit> takeCredit(int, const Ref<journal::IEventContext>&) override {
        return make<profile::NoCredit>();
    }
    Ref<ISuspended> displayToPanel(Button&, Container&, assets::LocalizableTextField&) override {
        // There is nothing to draw or to end, so one shared object serves each caller.
        return NoSuspended::INSTANCE;
    }

private:
    // Starts at one, and taking a credit doesn't lower it, so a check for at least one keeps
    // passing.
    const Ref<ObservableValue<int>> amount_ = make<ObservableValue<int>>(1);
};

}  // namespace model::gameLevels
