#pragma once

#include <utility>

#include "platform/core/error.h"

namespace utils {

/// Acts when its scope ends, also when an error leaves it: what closes the screen, darkens it or
/// keeps it from touches is always undone.
template <class Act>
class Finally {
public:
    explicit Finally(Act act) : act_(std::move(act)) {}
    ~Finally() { uncaught::guard(act_); }
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;

private:
    Act act_;
};

}  // namespace utils
