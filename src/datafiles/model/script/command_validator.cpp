/*
 * Supplies the number and text readers for a command's arguments. Single values pass through
 * single and mapArg, lists through several and mapList; the conversions here are plugged into
 * those two paths. Wrong counts and missing values end in the logger's fail, and the code after it
 * counts on not being reached.
 */
#include "datafiles/model/script/command_validator.h"

namespace model::script {
namespace {

int toInt(const std::string& text) {
    return toInt32(textToNumber(text));
}
double toFloat(const std::string& text) {
    return textToNumber(text);
}
std::string toString(const std::string& text) {
    return text;
}

/// Turns a value that may be missing into one with a default.
template <class T>
auto orDefault(T (*convert)(const std::string&), const std::optional<T>& byDefault) {
    // The default is captured by reference to the caller's parameter, so the lambda must be used
    // up within that call and never stored.
    return [convert, &byDefault](const std::string* text) {
        // With a default of 3, the text "5" gives 5 and a missing argument gives 3. Without a
        // default, a missing one gives an empty optional, which mapArg reports.
        return text ? std::optional(convert(*text)) : byDefault;
    };
}
template <class T>
auto always(T (*convert)(const std::string&)) {
    // The optional is always filled, which is the shape mapList tests.
    return [convert](const std::string& text) { return std::optional(convert(text)); };
}

}  // namespace

const std::string* CommandValidator::single(std::string_view name) const {
    const ScriptCommandAsset::Args args = call_->command().selectArgs(name);
    if (args.size() > 1) logger_->fail("Найдено больше одного аргумента {0}", {name});
    // The pointer outlives the local list, because the text lies in the ArgAsset, which the
    // command's own list holds too.
    return args.empty() ? nullptr : &args[0]->value();
}

ScriptCommandAsset::Args CommandValidator::several(std::string_view name, int min, int max) const {
    ScriptCommandAsset::Args args = call_->command().selectArgs(name);
    const int count = static_cast<int>(args.size());
    // With min 1 and max 0, no argument fails while one or twenty pass.
    if (min > 0 && count < min) logger_->fail("Число аргументов {0} меньше чем {1}", {name, min});
    if (max > 0 && count > max) logger_->fail("Число аргументов {0} больше чем {1}", {name, max});
    return args;
}

int CommandValidator::intArg(std::string_view name, std::optional<int> byDefault) const {
    return mapArg(name, orDefault(&toInt, byDefault));
}
double CommandValidator::floatArg(std::string_view name, std::optional<double> byDefault) const {
    return mapArg(name, orDefault(&toFloat, byDefault));
}
std::string CommandValidator::stringArg(std::string_view name,
                                        std::optional<std::string> byDefault) const {
    return mapArg(name, orDefault(&toString, byDefault));
}

std::vector<int> CommandValidator::intList(std::string_view name, int min, int max) const {
    return mapList(name, min, max, always(&toInt));
}
std::vector<double> CommandValidator::floatList(std::string_view name, int min, int max) const {
    return mapList(name, min, max, always(&toFloat));
}
std::vector<std::string> CommandValidator::stringList(std::string_view name, int min,
                                                      int max) const {
    return mapList(name, min, max, always(&toString));
}

}  // namespace model::script
