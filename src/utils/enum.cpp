#include "utils/enum.h"

#include "platform/core/error.h"
#include "platform/core/value.h"

namespace utils {

void throwNoSuchConstant(std::string_view name, Class enumeration) {
    throw Error("Value '" + (name.data() ? std::string(name) : "null") + "' not exists in " +
                Value(enumeration).toText());
}

}  // namespace utils
