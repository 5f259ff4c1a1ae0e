/*
 * Throws the error for a value that isn't an object of the wanted type, naming both.
 */
#include "utils/binding/value_function.h"

#include "platform/core/error.h"

namespace utils {

void throwNotA(Class type, const Value& value) {
    throw Error(value.toText() + " is not a " + type->name());
}

}  // namespace utils
