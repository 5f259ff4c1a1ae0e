#pragma once

#include <functional>
#include <optional>
#include <string>

/// Does `count` pieces of work, each in a process of its own and `jobs` of them at a time: the
/// game's objects live on one thread. `take` gets what each has answered, in their order and as
/// soon as it is there; nothing, when its process died.
void inProcesses(size_t count, int jobs, const std::function<std::string(size_t)>& work,
                 const std::function<void(size_t, const std::optional<std::string>&)>& take);
