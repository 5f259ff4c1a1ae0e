#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "platform/core/context.h"

namespace model::gameStatistic {
class PlayerClass;
}
namespace model::profile {
class IProfilePropertyScale;
}
namespace view {
class NtfRequestHomeScreen;
}

namespace model::gameLevels {

class LevelsSequenceAsset;

/// The levels that the play button walks through. They end before the first one that isn't enabled;
/// developers play on.
class MainLevelsSequence final : public ILevelsSequence {
public:
    MainLevelsSequence(Inject in, Ref<LevelsSequenceAsset> asset, bool developerMode);
    void init() override;

    std::string id() const override { return "main"; }
    int maxLevelIndex() const override { return maxLevelIndex_; }
    Ref<ILevelId> levelFromIndex(int index) override;

    ObservableValue<int>& currentIndex() override { return *currentIndex_; }
    bool updateIndex(int index) override;

    Ref<ILevelEnterResource> resource() const override { return nullptr; }
    bool canSpendResource(const ILevelId&) const override { return true; }
    Ref<profile::ICredit> takeResourceCredit() override { return {}; }

    void navigateToRootScreen() override;

private:
    Ref<LevelsSequenceAsset> asset_;
    int maxLevelIndex_;
    Ref<profile::IProfilePropertyScale> scale_;
    Ref<gameStatistic::PlayerClass> playerClass_;
    Ref<view::NtfRequestHomeScreen> requestHome_;
    Ref<ObservableValue<int>> currentIndex_ = make<ObservableValue<int>>();
};

class GameLevels final : public virtual Object {
public:
    explicit GameLevels(Inject in);

    const Ref<ILevelsSequence>& mainSequence() const { return main_; }

private:
    Ref<ILevelsSequence> main_;
};
using IGameLevels = GameLevels;

class GameLevelsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameLevels
