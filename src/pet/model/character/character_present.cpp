#include "pet/model/character/character_present.h"

#include "utils/errors.h"

namespace model::character {

Ref<ISuspended> CharacterPresent::setCharacter(const Ref<view::pomki::IPomkiView>& view) {
    if (view_) throw IllegalOperationError("already exists");
    view_ = view;
    status_->setTriggerValue(true);
    return make<SuspendedWithCallback>([self = Ref(this)] {
        // Listeners who hear that the pet goes still find its view.
        self->status_->setTriggerValue(false);
        self->view_ = nullptr;
    });
}

}  // namespace model::character
