#include "board/screen/steps_count_view.h"
