/*
 * Renders a text from its value, which is parsed as a template when first shown and again after a
 * change.
 */
#include "datafiles/model/text/text_item.h"

#include "datafiles/model/text/text_storage_env.h"

namespace model::text {

TextItem::TextItem(Ref<TextStorageEnv> operators, std::string key, std::string value)
    : operators_(std::move(operators)), key_(std::move(key)), value_(std::move(value)) {}

std::string TextItem::renderIn(const Object* env, std::optional<std::string_view> byDefault) const {
    // A default that is given counts even when it is empty; only without one does the key show.
    if (value_.empty()) return byDefault ? std::string(*byDefault) : key_;
    if (!template_) template_.emplace(value_);
    return template_->render(TextItemDictionary(operators_.get(), env));
}

void TextItem::setValue(std::string_view value) {
    if (value == value_) return;
    value_ = value;
    template_.reset();
    notifyAll();
}

}  // namespace model::text
