#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "datafiles/model/text/locale.h"
#include "utils/template/template.h"

namespace model::text {

class TextStorage;

/// Looks a name up in one object, then in another. Either may be missing.
class TextItemDictionary final : public virtual Object {
public:
    TextItemDictionary(const Object* first, const Object* second)
        : first_(first), second_(second) {}

    bool hasProperty(std::string_view name) const override;
    /// A value that is there but undefined reads as null: the text shows nothing for it.
    Value getProperty(std::string_view name) const override;

private:
    const Object* first_;
    const Object* second_;
};

/// The operators of texts: "{plural n '%d coin' '%d coins'}", "{? hungry 'Feed me!' 'Thanks!'}",
/// "{.fInterval 90 min}". A text may use them with the values that it is shown with.
class TextStorageEnv final : public virtual Object {
public:
    explicit TextStorageEnv(Inject in);

    bool hasProperty(std::string_view name) const override { return operators_.contains(name); }
    Value getProperty(std::string_view name) const override;

protected:
    /// Breaks a circle: the text of days in `compact_` holds this object in turn.
    void onDestroy() override { compact_ = nullptr; }

private:
    Value plural(const Object& env, const ListOfTokens& operands) const;
    Value interval(const Object& env, const ListOfTokens& operands);

    Ref<ILocale> locale_;
    Later<TextStorage> texts_;  // which has this table in turn
    std::function<std::string(double)> compact_;
    std::map<std::string, Value, std::less<>> operators_;
};

/// Writes a duration in milliseconds as briefly as possible: "3 days", "1:30" (hours), "0:59".
std::function<std::string(double ms)> ToCompact(TextStorage& texts);

}  // namespace model::text
