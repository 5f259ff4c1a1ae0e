#pragma once

#include "screens/assets/ui/binding_buttons.h"

namespace view::bush {

/// The bush in a scene. What it does is up to the bushes' own module.
class BushView final : public assets::BindingContainerButton {};

}  // namespace view::bush
