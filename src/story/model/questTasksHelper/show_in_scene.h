#pragma once

#include <functional>
#include <string>

#include "platform/core/injector.h"

namespace model::questTasksHelper {

/// As soon as the scene of the place can be seen, it scrolls until a thing in it is in sight. Then
/// `then` is called, unless `owner` has ended: the step that points at it.
void showInScene(Injector& injector, Object& owner, const std::string& thing,
                 std::function<void()> then = {});

}  // namespace model::questTasksHelper
