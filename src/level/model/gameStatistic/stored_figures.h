#pragma once

#include <string>

#include "platform/core/encoding/json.h"
#include "platform/core/error.h"

namespace model::gameStatistic {

/// Figures that are kept as a JSON object. Any other text is as good as none.
inline Ref<ValueRecord> readFigures(const std::string& text) {
    try {
        const Value parsed = parseJson(text);
        if (ValueRecord* figures = parsed.object<ValueRecord>()) return figures;
    } catch (const Error&) {
    }
    return make<ValueRecord>();
}

}  // namespace model::gameStatistic
