#include "level/view/games/stand_in_windows.h"

#include "board/notify/game/game_signals.h"
#include "level/model/gameWindows/game_windows.h"

namespace view::games {
namespace {

using namespace model::gameWindows;

class NoWindowHandle final : public IOfferHandle {
public:
    Ref<IAsyncResult> result() const override {
        const auto over = make<PromiseResult>();
        over->complete();
        return over;
    }
    void release() override {}
};

class StandInWindows final : public IRewardWindow,
                             public INoMoreStepsWindow,
                             public IGameEnterWindow {
public:
    explicit StandInWindows(Inject in) : injector_(in.injector()) {}

    Ref<IOfferHandle> display(int, int, int) override { return make<NoWindowHandle>(); }
    Ref<IAsyncResult> requestMoreSteps(match3::GameTasksList&, match3::GameStepsCounter&,
                                       match3::GamePowerupsManager&) override {
        return make<NoWindowHandle>()->result();
    }
    Ref<IOfferHandle> display(const Ref<model::gameLevels::ILevelsSequence>& sequence, bool,
                              bool) override {
        injector_.get<notify::NtfRequestGameScreen>()->callLevel(sequence,
                                                                 sequence->currentIndex().value());
        return make<NoWindowHandle>();
    }

private:
    Injector& injector_;
};

}  // namespace

void StandInWindowsConfig::configure() {
    map<IRewardWindow>().toType<StandInWindows>();
    map<INoMoreStepsWindow>().toType<StandInWindows>();
    map<IGameEnterWindow>().toType<StandInWindows>();
}

}  // namespace view::games
