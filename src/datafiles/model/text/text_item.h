#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"
#include "utils/template/template.h"

namespace model::text {

class TextStorageEnv;

/// What a text field shows. It is rendered anew whenever it tells of a change: the language is
/// another one, a number in it has moved.
class ITextItem : public virtual INotifyPropertyChanged {
public:
    /// The text, with the values that it may name. `byDefault` stands in for a text that is
    /// missing; without it the player sees the key.
    std::string render(const Object* env = nullptr,
                       std::optional<std::string_view> byDefault = {}) const {
        return renderIn(env, byDefault);
    }

    std::string toString() const override { return render(); }

protected:
    virtual std::string renderIn(const Object* env,
                                 std::optional<std::string_view> byDefault) const = 0;
};

/// A text of the game's text files, or a text with values in braces from a data file.
class TextItem final : public ITextItem, public ObservableObject {
public:
    TextItem(Ref<TextStorageEnv> operators, std::string key, std::string value);

protected:
    std::string renderIn(const Object* env,
                         std::optional<std::string_view> byDefault) const override;

private:
    friend class TextStorage;

    const std::string& key() const { return key_; }
    /// An empty text is a missing one.
    void setValue(std::string_view value);

    Ref<TextStorageEnv> operators_;
    std::string key_;
    std::string value_;
    mutable std::optional<Template> template_;  // parsed when it is first shown
};

}  // namespace model::text
