#pragma once

#include <map>
#include <string>
#include <utility>

#include "rewards/model/drop/drop.h"

namespace model::drop {

/// A roll. Each source is tested against its chance. Those without a group drop when they pass; of
/// a group only the rarest that passed drops, or all that are forced.
class DropResult final : public IDropResult {
public:
    /// `variables` has the state of each named source as JSON.
    DropResult(Ref<IDropRequestGroup> group, DropSources sources,
               Ref<settings::ISettingsIO> variables)
        : IDropResult(std::move(group)),
          sources_(std::move(sources)),
          variables_(std::move(variables)) {}
    void init() override;

private:
    struct Candidate {
        Ref<IDropSource> source;
        Ref<settings::ISettingsIO> state;
        double chance = 0;
    };

    void rollGroup(DropSources sources);
    Candidate candidateOf(const Ref<IDropSource>& source);
    void settle(const Candidate& candidate, bool drops);

    DropSources sources_;
    const Ref<settings::ISettingsIO> variables_;
    /// Open during the roll, so that each is read once and written once.
    std::map<std::string, Ref<settings::ISettingsIO>> states_;
};

/// Everything drops.
class FixedDropResult final : public IDropResult {
public:
    FixedDropResult(Ref<IDropRequestGroup> group, const DropInfos& infos)
        : IDropResult(std::move(group)) {
        append(infos);
    }
};

}  // namespace model::drop
