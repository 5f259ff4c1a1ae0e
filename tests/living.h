#pragma once

#include <malloc.h>

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "platform/core/object.h"

/// By class, how many objects more, or fewer, live than `before`; empty when nothing was left
/// behind. Classes whose names end with one of `others` may come and go, and so may events on their
/// way to the journal's file: a thread with a clock of its own writes them.
inline std::string livingSince(std::map<std::string, int> before,
                               std::vector<std::string> others = {}) {
    others.insert(others.end(), {"JournalItem", "ValueRecord"});
    for (const auto& [name, count] : Object::living()) before[name] -= count;
    std::string changed;
    for (const auto& [name, gone] : before) {
        const auto isOther = [&](const std::string& end) { return name.ends_with(end); };
        if (gone == 0 || std::ranges::any_of(others, isOther)) continue;
        changed += name + ": " + std::to_string(-gone) + "\n";
    }
    return changed;
}

/// The memory that the program holds. Only with `Silence` it is the same each time: the mixer lets
/// go of music by a clock of its own.
inline double bytesInUse() {
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd);
}
