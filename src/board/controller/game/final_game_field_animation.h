#pragma once

#include <vector>

#include "board/field/game_field_mediator.h"
#include "board/notify/game/game_signals.h"
#include "match3/level/level_scope.h"

namespace controller {

/// Spends the moves that are left in a won level. One after another they fly from their counter and
/// turn items into powerups; then everything goes off. Where there are more moves than items, that
/// happens again on the refilled board.
class FinalGameFieldAnimation final : public Command, public IAsyncQueueTask {
public:
    explicit FinalGameFieldAnimation(Inject in)
        : injector_(in.injector()), request_(in), level_(in), board_(in) {}
    void execute() override;

    int priority() const override { return 1; }
    void start(const Ref<ISuspended>& done) override;

private:
    void playPortion();
    bool queuePortion();
    Ref<ICommand> turnIntoPowerup(match3::GameCell& cell);
    std::string nextPowerup(match3::GameItemType item);
    void blast();

    Injector& injector_;
    Ref<notify::IGameCompleteAnimationsRequest> request_;
    Ref<match3::LevelScope> level_;
    Ref<view::games::GameFieldMediator> board_;
    Ref<ISuspended> done_;

    /// The moves that are still to be spent. The level's own counter keeps its number, as the
    /// reward is worked out from it.
    int movesLeft_ = 0;
    int spent_ = 0;
    std::vector<Ref<match3::GameComponent>> portion_;
};

}  // namespace controller
