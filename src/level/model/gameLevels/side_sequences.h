#pragma once

#include <vector>

#include "level/model/gameLevels/game_levels.h"

namespace model::gameLevels {

/// The screen from which a side sequence is played. Its event has one.
class IGameLevelsScreen : public virtual Object {
public:
    /// Whether the event is over. Then there is only the way home.
    virtual Ref<ITrigger> over() const = 0;
    virtual void display(const Ref<ILevelsSequence>& sequence,
                         const Ref<LevelsSequenceAsset>& asset,
                         const Ref<settings::ISettingsIO>& settings) = 0;
};

/// The few levels of an event, for a try each. Who has used up all tries begins at the first again.
class LevelsSequence final : public LevelsSequenceFromAsset {
public:
    /// The index and the settings are the event's, which keeps them.
    LevelsSequence(Inject in, Ref<ObservableValue<int>> index, Ref<LevelsSequenceAsset> asset,
                   Ref<IGameLevelsScreen> screen, Ref<settings::ISettingsIO> settings);
    void init() override { beginAgainWithoutTries(); }

    std::string id() const override;
    int maxLevelIndex() const override;

    ObservableValue<int>& currentIndex() override { return *index_; }
    Ref<ITrigger> over() const override { return screen_->over(); }
    bool updateIndex(int index) override;

    bool canSpendResource(const ILevelId&) const override { return tries() > 0; }
    Ref<profile::ICredit> takeResourceCredit() override;

    void navigateToRootScreen() override;
    bool displayAsSpecial() const override { return true; }
    Ref<displayImage::IImage> gameEnterWindowBanner() override;
    Ref<displayImage::IImage> getLeaveLevelPopupAlert(const ILevelId&) override;

private:
    int tries() const { return resource()->amount().value(); }
    void beginAgainWithoutTries();

    const Ref<ObservableValue<int>> index_;
    const Ref<IGameLevelsScreen> screen_;
    const Ref<settings::ISettingsIO> settings_;
    /// Whether the level that is played costs a try unless it is won.
    bool tryAtStake_ = false;
};

/// Any levels, for whoever tries them out. They cost nothing, and nobody gets on in them.
class LevelsSequenceFromLevelsList final : public ILevelsSequence {
public:
    LevelsSequenceFromLevelsList(std::string name, std::vector<Ref<ILevelId>> levels);
    static Ref<ILevelsSequence> fromSingleLevel(std::string name, const Ref<ILevelId>& level) {
        return make<LevelsSequenceFromLevelsList>(std::move(name), std::vector{level});
    }

    std::string id() const override { return name_; }
    bool avaliable() const override { return !levels_.empty(); }
    int maxLevelIndex() const override { return static_cast<int>(levels_.size()) + 1; }
    Ref<ILevelId> levelFromIndex(int index) override;

    ObservableValue<int>& currentIndex() override { return *index_; }
    bool updateIndex(int) override { return false; }

    Ref<ILevelEnterResource> resource() const override { return resource_; }
    bool canSpendResource(const ILevelId&) const override { return true; }
    Ref<profile::ICredit> takeResourceCredit() override;

    void navigateToRootScreen() override { throw NotImplementsError(); }

private:
    const std::string name_;
    const std::vector<Ref<ILevelId>> levels_;
    const Ref<ILevelEnterResource> resource_;
    const Ref<ObservableValue<int>> index_ = make<ObservableValue<int>>(1);
};

}  // namespace model::gameLevels
