#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "datafiles/model/script/script_command.h"

namespace model::script {

/// Reads the named arguments of a command's call. Whatever is missing or wrong ends the command. A
/// command has one as a member:
///
///     explicit NormalDrop(Inject in) : args_(in), chances_(args_.floatList("chanse", 1)) {}
class CommandValidator {
public:
    explicit CommandValidator(const Inject& in) : call_(in), logger_(in) {}

    /// The one argument of that name. `convert` gets it, or null when there is none, and gives the
    /// value or nothing.
    template <class Convert>
    auto mapArg(std::string_view name, Convert&& convert) const;
    int intArg(std::string_view name, std::optional<int> byDefault = {}) const;
    double floatArg(std::string_view name, std::optional<double> byDefault = {}) const;
    std::string stringArg(std::string_view name, std::optional<std::string> byDefault = {}) const;
    template <class Kind>
    Kind* enumArg(std::string_view name, std::optional<Kind*> byDefault = {}) const;

    /// All arguments of that name. A minimum or maximum of 0 or less is none; `convert` gives
    /// nothing for a value that it can't take.
    template <class Convert>
    auto mapList(std::string_view name, int min, int max, Convert&& convert) const;
    std::vector<int> intList(std::string_view name, int min = 0, int max = 0) const;
    std::vector<double> floatList(std::string_view name, int min = 0, int max = 0) const;
    std::vector<std::string> stringList(std::string_view name, int min = 0, int max = 0) const;
    template <class Kind>
    std::vector<Kind*> enumList(std::string_view name, int min = 0, int max = 0) const {
        return mapList(name, min, max,
                       [](const std::string& text) { return std::optional(Kind::parse(text)); });
    }

private:
    /// The value of the one argument, or null.
    const std::string* single(std::string_view name) const;
    ScriptCommandAsset::Args several(std::string_view name, int min, int max) const;

    Ref<ICommandCall> call_;
    Ref<ILogger> logger_;
};
using ICommandValidator = CommandValidator;

template <class Convert>
auto CommandValidator::mapArg(std::string_view name, Convert&& convert) const {
    auto value = convert(single(name));
    if (!value) logger_->fail("Не найден аргумент {0}", {name});
    return *std::move(value);
}

template <class Kind>
Kind* CommandValidator::enumArg(std::string_view name, std::optional<Kind*> byDefault) const {
    return mapArg(name, [&](const std::string* text) {
        return text ? std::optional(Kind::parse(*text)) : byDefault;
    });
}

template <class Convert>
auto CommandValidator::mapList(std::string_view name, int min, int max, Convert&& convert) const {
    std::vector<typename decltype(convert(std::string()))::value_type> values;
    for (const Ref<ArgAsset>& arg : several(name, min, max)) {
        auto value = convert(arg->value());
        if (!value) {
            logger_->fail("Аргумент {0}={1} не удалось преобразовать к требуемому типу",
                          {name, arg->value()});
        }
        values.push_back(*std::move(value));
    }
    return values;
}

}  // namespace model::script
