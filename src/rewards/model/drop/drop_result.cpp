/*
 * Rolls the sources of a drop against their chances and tells each one whether it won. `init` does
 * the whole roll: sources without a group are settled one by one, the others are gathered by group
 * and settled together. Every source passes through `candidateOf`, which opens its saved state,
 * and ends in `settle`, which changes that state.
 */
#include "rewards/model/drop/drop_result.h"

#include <algorithm>
#include <cmath>

#include "platform/core/random.h"
#include "services/model/settings/typed_settings.h"

namespace model::drop {
namespace {

bool passesDropTest(double chance) {
    return Random::shared().next() < chance;
}

}  // namespace

void DropResult::init() {
    std::map<std::string, DropSources> groups;
    for (const Ref<IDropSource>& each : std::exchange(sources_, {})) {
        const std::string group = each->group();
        // The text "null" counts as having no group, just like an empty one.
        if (group.empty() || group == "null") {
            const Candidate candidate = candidateOf(each);
            settle(candidate, passesDropTest(candidate.chance));
        } else {
            groups[group].push_back(each);
        }
    }
    for (auto& [name, sources] : groups) rollGroup(std::move(sources));
    // Written now rather than in the next turn: they are saved together with what was won.
    for (const auto& [name, state] : std::exchange(states_, {})) state->destroy();
}

void DropResult::rollGroup(DropSources sources) {
    // Shuffled first so that, after the stable sort below, chance decides between sources that are
    // equally rare.
    Random::shared().shuffle(sources);
    std::vector<Candidate> passed;
    for (const Ref<IDropSource>& each : sources) {
        const Candidate candidate = candidateOf(each);
        if (passesDropTest(candidate.chance)) {
            passed.push_back(candidate);
        } else {
            settle(candidate, false);
        }
    }
    // Forced sources come first, then the lowest chance. If 0.5 and 0.1 both pass, 0.1 drops and
    // 0.5 is settled as a fault.
    std::ranges::stable_sort(passed, {}, [](const Candidate& each) {
        return std::pair(!each.source->forced(), each.chance);
    });
    for (const Candidate& each : passed) {
        settle(each, &each == &passed.front() || each.source->forced());
    }
}

DropResult::Candidate DropResult::candidateOf(const Ref<IDropSource>& source) {
    const std::string name = source->name();
    // Sources of the same name share one state, so a later one sees what an earlier one changed.
    if (!name.empty() && !states_.contains(name)) {
        states_[name] = make<settings::SettingsFromSettingsKey>(variables_, name);
    }
    // A source without a name gets a blank state that is never saved.
    Ref<settings::ISettingsIO> state = make<settings::SettingsFromObject>();
    if (!name.empty()) state = states_[name];
    // An infinite chance passes any test, and a forced source isn't asked for its own.
    return {source, state, source->forced() ? INFINITY : source->calcChance(*state)};
}

void DropResult::settle(const Candidate& candidate, bool drops) {
    if (drops) {
        append(candidate.source->info());
        candidate.source->onSuccess(*candidate.state);
    } else {
        candidate.source->onFault(*candidate.state);
    }
}

}  // namespace model::drop
