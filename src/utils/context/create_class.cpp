/*
 * Makes an object from a constructor entry and a list of values, refusing more than eleven before
 * anything is made.
 */
#include "utils/context/create_class.h"

#include "platform/core/error.h"
#include "utils/text/format.h"

namespace utils {

Ref<Object> createClass(const Constructor& type, const std::vector<Value>& arguments) {
    if (arguments.size() > 11) {
        throw Error(format("Constructor with %d args not supported", arguments.size()));
    }
    return type.make(arguments);
}

}  // namespace utils
