#pragma once

#include "board/notify/game/game_signals.h"
#include "screens/controller/show_screen_base.h"

namespace controller {

/// Unpacks the board's atlases in the background once the first screen is to be seen, and keeps them:
/// that costs several times as much as all the rest of opening a level.
class KeepBoardAtlases final : public Command {
public:
    explicit KeepBoardAtlases(Inject in) : injector_(in.injector()), screen_(in) {}
    void execute() override;

private:
    Injector& injector_;
    Ref<view::IScreenView> screen_;
};

/// Opens a level: reads its file behind the clouds and builds the game screen.
///
/// Until that screen has gone, the container gives what lives for the level: the request and its
/// `ILevelId`, the `LevelScope` with its `LevelAsset` and its main parts, the board's pictures, the
/// animation queue and the animation factory.
class OpenGame final : public ShowScreenBase {
public:
    explicit OpenGame(Inject in);

protected:
    void prepareScreenGroup(ScreenResources& resources) override;
    Ref<view::IScreenView> createScreen(ScreenResources& resources) override;
    void onScreenResult() override;

private:
    Ref<match3::LevelAsset> readLevel(ScreenResources& resources) const;
    void chooseGenerator(match3::LevelAsset& level) const;
    void mapLevel(const Ref<match3::LevelAsset>& asset);

    template <class... Parts>
    void mapParts();
    template <class T>
    Injector::Mapping<T> mapForLevel() {
        mapped_.push_back(classOf<T>());
        return injector().map<T>();
    }

    Ref<notify::IGameScreenRequest> request_;
    std::vector<Class> mapped_;
    bool started_ = false;
};

}  // namespace controller
