#pragma once

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"

namespace match3 {

class LevelScope;

/// The rule of the game: three or more equal items in a line, with one line that crosses it, are a
/// match. The match finder turns matches into a plan that spreads from their centre, hits what lies
/// beside them and leaves a thunderbolt for four cells and a bomb for more.
class Fitter final : public IDestroyer {
public:
    explicit Fitter(LevelScope& scope) : scope_(scope) {}

    /// Looks for the totems of a new board; they leave when nothing covers them any more.
    void initiate();

    /// The matches through any of the cells, and nothing else.
    std::vector<FitCells> getFitCellsFor(std::span<GameCell* const> cells) const;
    /// Announces the plan for all matches of the board, or that there is none.
    void checkFitCells();
    /// The same for the two cells that the player has swapped.
    void checkFitCellsFor(GameCell& first, GameCell& second);

    DestroyerType destroyerType() const override { return DestroyerType::FITTER; }
    Ref<DestroyPlan> getDestroyPlanOnSwap(GameCell& first, GameCell& second,
                                          bool progressive = true) override;
    std::optional<DestroyerType> getDestroyerTypeOnSwap(GameCell&, GameCell&) override {
        return DestroyerType::FITTER;
    }

private:
    /// The player moved a piece from the first cell into the second.
    struct Swap {
        GameCell* first;
        GameCell* second;
    };
    void announce(std::vector<FitCells> groups, const Swap* swap);
    Ref<DestroyPlan> createDestroyPlan(std::vector<FitCells> groups,
                                       std::vector<Ref<DestroyPlan>> plans, const Swap* swap,
                                       bool progressive) const;

    LevelScope& scope_;
    /// Objects that leave by themselves, each once.
    std::vector<Ref<GameComponent>> cleanUpComponents_;
};

using IFitter = Fitter;

}  // namespace match3
