#pragma once

#include "platform/system/application.h"

/// Sent when the player wants to leave: he closes the window or presses the back key. Whoever has
/// something to lose sets `prevented`, and ends the program once that is settled.
LoopSignal<bool& /*prevented*/>& quitAsked();

/// Ends the program, unless somebody prevents it.
void askToQuit(Application& application);
