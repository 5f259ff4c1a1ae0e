#include "platform/core/class_info.h"

#include <cxxabi.h>

#include <cstdlib>

#include "platform/core/names.h"

namespace {

/// Where the class's own name begins: after the last "::" outside of template arguments.
size_t ownNameStart(const std::string& name) {
    int depth = 0;
    for (size_t i = name.size(); i > 1; --i) {
        const char c = name[i - 1];
        if (c == '>') ++depth;
        if (c == '<') --depth;
        if (c == ':' && depth == 0) return i;
    }
    return 0;
}

}  // namespace

std::string readableName(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    std::free(text);
    return name;
}

std::string shortName(const std::type_info& type) {
    const std::string name = readableName(type);
    return name.substr(ownNameStart(name));
}

std::string ClassInfo::name() const {
    return shortName(*type_);
}

std::string ClassInfo::package() const {
    const std::string full = readableName(*type_);
    const size_t start = ownNameStart(full);
    if (start < 2) return {};
    std::string package;
    for (size_t i = 0; i < start - 2; ++i) {
        if (full[i] == ':') {
            package += '.';
            ++i;
        } else {
            package += full[i];
        }
    }
    return package;
}

std::string ClassInfo::qualifiedName() const {
    const std::string folder = package();
    return folder.empty() ? name() : folder + "::" + name();
}
