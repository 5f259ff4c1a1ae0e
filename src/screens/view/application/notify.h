#pragma once

#include "screens/view/screen/screen_view.h"
#include "screens/view/windows/window.h"

namespace view {

/// The application view is on the stage, and the container gives it and its clocks.
class NtfApplicationViewReady final : public Notice<> {};

/// A screen is shown and has its mediators; a screen is about to go.
class NtfActiveScreenAdded final : public Notice<IScreenView&> {};
class NtfActiveScreenRemoved final : public Notice<IScreenView&> {};

/// A window is on the stage; a window has left it and is about to end.
class NtfWindowAdded final : public Notice<IWindow&> {};
class NtfWindowRemoved final : public Notice<IWindow&> {};

/// Somebody wants the player to be at home: with the first screen, or when a level is over. What is
/// home depends on what the program runs as.
class NtfRequestHomeScreen final : public Notice<> {};

}  // namespace view
