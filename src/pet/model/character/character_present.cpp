#include "pet/model/character/character_present.h"

#include "utils/errors.h"

namespace model::character {

Ref<ISuspended> CharacterPresent::setCharacter(const Ref<view::pomki::IPomkiView>& view) {
    if (view_) throw IllegalOperationError("already exists");
    view_ = view;
    status_->setTriggerValue(true);
    return make<SuspendedWithCallback>([self = Ref(this)] {
        // Who hears that it goes still finds it.
        self->status_->setTriggerValue(false);
        self->view_ = nullptr;
    });
}

}  // namespace model::character
