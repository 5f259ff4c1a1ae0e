#pragma once

#include <string>
#include <vector>

#include "platform/core/signal.h"

/// A piece of the phone's own code that a build brings along. Its functions are known by name.
class NativeExtension : public virtual Object {
public:
    virtual void call(const std::string& function, const std::vector<std::string>& arguments) = 0;
    /// The extension reports something: a code, and a text that belongs to it.
    Signal<const std::string&, const std::string&> status;
};
