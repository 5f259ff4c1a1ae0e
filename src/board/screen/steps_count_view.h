#pragma once

#include "screens/assets/ui/binding_buttons.h"

namespace view::games {

/// The moves on the game screen, as tutorials point at them.
class StepsCountView final : public assets::TutorialView<LayoutGroup> {};

}  // namespace view::games
