#pragma once

#include <functional>
#include <string>

#include "tutorial/model/tutorial/tutorial_handle.h"

namespace model::questTasksHelper {

/// For a step that points at something in the scene of a place: as soon as the scene can be seen,
/// it scrolls until the thing is in sight. Then `then` is called, unless the step is over.
void showInScene(Injector& injector, tutorial::ITutorialHandle& step, const std::string& thing,
                 std::function<void()> then = {});

}  // namespace model::questTasksHelper
