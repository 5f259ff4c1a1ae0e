#pragma once

#include "datafiles/model/text/text_item.h"

namespace model {

/// A failure that the player is told about, as the error of a result. It reads as its text.
class DisplayError final : public text::ITextItem, public ObservableObject {
public:
    explicit DisplayError(Ref<text::ITextItem> text) : text_(std::move(text)) {}

protected:
    std::string renderIn(const Object* env,
                         std::optional<std::string_view> byDefault) const override {
        return text_->render(env, byDefault);
    }

private:
    Ref<text::ITextItem> text_;
};

}  // namespace model
