#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "platform/core/context.h"
#include "utils/trigger/trigger.h"

namespace model::gameStatistic {
class PlayerClassFromBilling;
}
namespace model::profile {
class IProfilePropertyScale;
class StatGameEnterPrice;
}  // namespace model::profile
namespace model::settings {
class ISettingsIO;
}
namespace view {
class NtfRequestHomeScreen;
}

namespace model::gameLevels {

class LevelsSequenceAsset;

/// What the sequences of levels.xml have in common.
class LevelsSequenceFromAsset : public ILevelsSequence {
public:
    Ref<ILevelId> levelFromIndex(int index) final;
    Ref<ILevelEnterResource> resource() const final { return resource_; }

protected:
    /// The resource keeps its state in `settings`.
    LevelsSequenceFromAsset(Inject in, Ref<LevelsSequenceAsset> asset,
                            const Ref<settings::ISettingsIO>& settings);

    Ref<profile::ICredit> reserve(int amount);

    Injector& injector_;
    const Ref<LevelsSequenceAsset> asset_;

private:
    Ref<gameStatistic::PlayerClassFromBilling> playerClass_;
    Ref<ILevelEnterResource> resource_;
};

/// While the container gives one, it warns the player who is about to give up a main level.
class IAlertImageProducer : public virtual Object {
public:
    virtual Ref<displayImage::IImage> produce(ILevelsSequence& sequence) = 0;
};

/// The levels that the play button walks through, for a life each. They end before the first one
/// that isn't enabled; developers play on.
class MainLevelsSequence final : public LevelsSequenceFromAsset {
public:
    MainLevelsSequence(Inject in, Ref<LevelsSequenceAsset> asset, bool developerMode);
    void init() override;

    std::string id() const override { return "main"; }
    int maxLevelIndex() const override { return maxLevelIndex_; }

    ObservableValue<int>& currentIndex() override { return *currentIndex_; }
    bool updateIndex(int index) override;

    bool canSpendResource(const ILevelId&) const override;
    Ref<profile::ICredit> takeResourceCredit() override { return reserve(price()); }

    void navigateToRootScreen() override;
    Ref<displayImage::IImage> getLeaveLevelPopupAlert(const ILevelId&) override;

private:
    int price() const;

    int maxLevelIndex_;
    Ref<profile::IProfilePropertyScale> scale_;
    Ref<profile::StatGameEnterPrice> price_;
    Ref<view::NtfRequestHomeScreen> requestHome_;
    Ref<ObservableValue<int>> currentIndex_ = make<ObservableValue<int>>();
};

class GameLevels final : public virtual Object {
public:
    explicit GameLevels(Inject in);
    void init() override;

    const Ref<ILevelsSequence>& mainSequence() const { return main_; }
    /// True while the player hasn't won all of its levels.
    Ref<ITrigger> mainGoesOn() const { return mainGoesOn_; }

private:
    Ref<ILevelsSequence> main_;
    const Ref<Trigger> mainGoesOn_ = make<Trigger>();
};
using IGameLevels = GameLevels;

class GameLevelsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameLevels
