#pragma once

#include <string>

#include "platform/core/signal.h"

// What the pet's view tells of.

namespace model::character {

/// It was tapped on its "center", "earRight", "earLeft" or "head".
class NtfCharacterClicked final : public Notice<const std::string&> {};
/// A finger has stroked it for a good while.
class NtfStrokedPhase final : public Notice<> {};
class NtfCharacterStrokeEnded final : public Notice<> {};
/// It has come onto the stage.
class NtfCharacterCreated final : public Notice<> {};
/// Something is dragged over it.
class NtfCharacterDropEnter final : public Notice<const Ref<Object>&> {};

}  // namespace model::character
