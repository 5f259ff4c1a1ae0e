/*
 * Builds the text of a log message in one pass from left to right, and lets an operation end with
 * an error that carries this text. What an argument fills in is not scanned again, so braces
 * inside it stay.
 */
#include "platform/core/logger.h"

#include <cctype>

namespace {

std::string joined(const std::vector<Value>& parts) {
    std::string text;
    for (const Value& part : parts) {
        if (&part != &parts.front()) text += ' ';
        if (!part.isNone()) text += part.toText();
    }
    return text;
}

std::string argument(const ILogger::Args& args, const std::string& digits) {
    // Longer numbers name no argument, and would not fit into an index.
    const size_t index = digits.size() < 9 ? std::stoul(digits) : args.size();
    return index < args.size() && !args[index].isNone() ? args[index].toText() : "null";
}

}  // namespace

void ILogger::fail(const Value& message, const Args& args) {
    // A log that takes errors may throw here already; the throw below serves the case that this
    // call returns.
    error(message, args);
    throw Error(logText(message, args));
}

std::string logText(const Value& message, const ILogger::Args& args) {
    const std::string text = message.list() ? joined(message.list()->items) : message.toText();
    if (args.empty()) return text;

    std::string filled;
    for (size_t i = 0; i < text.size();) {
        size_t end = i + 1;
        if (text[i] == '{') {
            while (end < text.size() && std::isdigit(static_cast<unsigned char>(text[end]))) ++end;
        }
        // In "{12}" at 0, `end` stops at 3, the digits are "12" and reading goes on at 4; "{}" and
        // "{x}" are copied.
        if (text[i] == '{' && end > i + 1 && end < text.size() && text[end] == '}') {
            filled += argument(args, text.substr(i + 1, end - i - 1));
            i = end + 1;
        } else {
            filled += text[i++];
        }
    }
    return filled;
}
