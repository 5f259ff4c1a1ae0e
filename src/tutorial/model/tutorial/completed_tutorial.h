#pragma once

#include <string>
#include <vector>

#include "screens/model/tutorial/tutorial.h"
#include "services/model/variables/variables.h"
#include "utils/trigger/triggers_provider.h"

namespace model::tutorial {

/// The player knows this now; carries the name of the step.
class NtfTutorialCompleted final : public Notice<const std::string&> {};

/// Remembers which steps the player is past, among his variables: each with the moment of its end.
/// Don't ask before the tables are loaded.
class CompletedTutorial final : public virtual Object {
public:
    explicit CompletedTutorial(Inject in) : storage_(in), variables_(in.named("tutorial")) {}
    void init() override;

    /// The first time counts.
    void complete(const std::string& name);
    /// True while he is past all of these, wherever that was. It is followed for as long as
    /// somebody holds it.
    Ref<ITrigger> getTrigger(const std::vector<std::string>& names) {
        return triggers_->getTrigger(names);
    }

private:
    using Triggers = TriggersProvider<std::vector<std::string>>;

    const Ref<dataStorage::IDataStorage> storage_;
    const Ref<variables::IVariables> variables_;
    Ref<Triggers> triggers_;
};
using ICompletedTutorial = CompletedTutorial;

/// Tells of any view whether the running step points at it or leaves it free.
class TutorialTriggers final : public virtual Object {
public:
    explicit TutorialTriggers(Inject in) : tutorial_(in) {}
    void init() override;

    /// False while no step has a lock. It is followed for as long as somebody holds it.
    Ref<ITrigger> active(const Ref<Object>& view) { return triggers_->getTrigger(view); }

private:
    const Ref<ITutorial> tutorial_;
    Ref<TriggersProvider<Ref<Object>>> triggers_;
};
using ITutorialTriggers = TutorialTriggers;

}  // namespace model::tutorial
