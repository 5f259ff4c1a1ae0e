#include "utils/errors.h"

#include "platform/core/names.h"

namespace utils {
namespace {

std::string notImplemented(const Object* target, std::string_view member) {
    return "Method or propery is not implements\nClass: " +
           (target ? readableName(typeid(*target)) : "null") +
           "\nMethod: " + (member.empty() ? "null" : std::string(member)) + "\n";
}

}  // namespace

NotImplementsError::NotImplementsError(const Object* target, std::string_view member)
    : Error(notImplemented(target, member)) {}

NoMatchError::NoMatchError(const std::string& message)
    : Error(message.empty() ? "value does not match" : message) {}

}  // namespace utils
