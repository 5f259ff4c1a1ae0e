#pragma once

#include "platform/core/injector.h"
#include "platform/display/display.h"

/// Something of every kind that moves or can be touched, to try the runtime without a game.
Ref<Object> showGallery(Display& display);

/// Every way to draw: texts, slices, masks, shadows, depth, particles.
Ref<Object> showDrawing(Display& display);

/// Every control, made of a layout.
Ref<Object> showControls(Display& display);

/// A screen in the running game on which things come and go, fly and are dragged.
void showEffects(Injector& injector);
