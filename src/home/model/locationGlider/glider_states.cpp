/*
 * Decides what a butterfly does next: after a random start it alternates between wandering and
 * resting on a target. States replace each other through setState(), and the two lasting ones
 * count down in advanceTime(). A push or a lost target ends a rest or an approach in free flight,
 * which later leads to a new search.
 */
#include "home/model/locationGlider/glider_states.h"

#include "platform/core/random.h"

namespace model::locationGlider {
namespace {

using World = IGliderWorld;

}  // namespace

void InitialState::begin(Glider& glider) {
    // x spans two scene widths, from one width left of the scene to its right edge.
    glider.moveGliderTo({between(World::LEFT - World::WIDTH, World::LEFT + World::WIDTH),
                         between(World::TOP, World::TOP + World::HEIGHT),
                         between(0.5, 1) * World::FLOOR_HEIGHT});
    if (Random::shared().below(2)) {
        glider.setState(make<FreeFlight>());
    } else {
        glider.setState(make<NavigateToPlace>());
    }
}

void FreeFlight::begin(Glider& glider) {
    // Gives 2 to 5 legs. The wander() below is the first; one caused by a push uses up none.
    turns_ = 2 + Random::shared().below(4);
    wander(glider);
}

/// The next point lies mostly ahead, so that the way swings instead of jerking.
void FreeFlight::wander(Glider& glider) {
    constexpr double margin = 600;
    const double ahead = glider.place().x + between(-500, 900) * glider.facing();
    const double left = World::LEFT + margin, right = World::LEFT + World::WIDTH - margin;
    // A point too near or beyond a side edge is replaced by a random x inside the margins.
    glider.flyTo({ahead < left || ahead > right ? between(left, right) : ahead,
                  between(World::TOP, World::TOP + World::HEIGHT), between(120, 620)});
    untilTurn_ = between(1.2, 3);
}

void FreeFlight::advanceTime(Glider& glider, double seconds) {
    untilTurn_ -= seconds;
    if (untilTurn_ > 0) return;
    if (--turns_ > 0) return wander(glider);
    glider.setState(make<NavigateToPlace>());
}

void NavigateToPlace::begin(Glider& glider) {
    patience_ = 12;
    const auto target = glider.world().findTarget([](const IGliderTarget& each) {
        const double line = each.gliderTargetY();
        // Refuses points in front of the ground strip that would cover the pet. Height is
        // subtracted because y grows downwards.
        const bool beforePet = line > World::TOP + World::HEIGHT &&
                               World::isOnPet({each.gliderTargetX(), line - each.gliderTargetH()});
        return each.isGliderTargetPlaceble() && !beforePet;
    });
    if (!target) return glider.setState(make<FreeFlight>());
    glider.setGliderTarget(target);
}

void NavigateToPlace::advanceTime(Glider& glider, double seconds) {
    patience_ -= seconds;
    if (patience_ <= 0) glider.setState(make<FreeFlight>());
}

void NavigateToPlace::gliderPlacedToTarget(Glider&) {
    // Replaces what is left of the 12 seconds for the approach.
    patience_ = between(3, 10);
}

void NavigateToPlace::gliderLostTarget(Glider& glider) {
    glider.setState(make<FreeFlight>());
}

void NavigateToPlace::applyPush(Glider& glider) {
    glider.setState(make<FreeFlight>());
}

}  // namespace model::locationGlider
