// A layout brings the classes of its controls with it.
#include "ui/level.h"
