// The rules may know the core of the runtime, but nothing that draws.
#include "platform/core/object.h"
#include "platform/display/stage.h"
