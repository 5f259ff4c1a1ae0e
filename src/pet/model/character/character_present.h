#pragma once

#include "pet/view/pomki/pomki_place.h"
#include "utils/workflow/suspended.h"

namespace model::character {

/// Tells whether the pet is on the stage, and where.
class CharacterPresent final : public virtual Object {
public:
    Ref<ITrigger> status() const { return status_; }
    /// Null while it isn't there.
    view::pomki::IPomkiView* view() const { return view_.get(); }

    /// It is there until the handle is released. A second one is an error.
    Ref<ISuspended> setCharacter(const Ref<view::pomki::IPomkiView>& view);

private:
    const Ref<Trigger> status_ = make<Trigger>();
    Ref<view::pomki::IPomkiView> view_;
};
using ICharacterPresent = CharacterPresent;

}  // namespace model::character
