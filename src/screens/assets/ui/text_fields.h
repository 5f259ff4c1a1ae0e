#pragma once

#include <string>

#include "datafiles/model/text/live_texts.h"
#include "platform/controls/layout_group.h"
#include "platform/display/text_field.h"

namespace assets {

using model::text::ITextItem;

/// Shows a text, in one field or in several that lie on each other.
class ITextField : public virtual Object {
public:
    /// A text that nobody translates: a number, a name. It shows only without a live one.
    virtual void setText(const std::string& text) = 0;
    /// A text that is shown anew whenever it changes, with the player's language for instance. Null
    /// is none.
    virtual void setLocalizableText(const Ref<ITextItem>& text) = 0;
    /// The object whose properties the live text can name. One that tells of its changes is
    /// followed.
    virtual void setTextEnv(const Ref<Object>& env) = 0;
};

/// Every text of a layout.
class LocalizableTextField final : public TextField,
                                   public ITextField,
                                   public model::text::ILocalizable {
public:
    using TextField::TextField;

    void setText(const std::string& text) override;
    const Ref<ITextItem>& localizableText() const { return localizableText_; }
    void setLocalizableText(const Ref<ITextItem>& text) override;
    const Ref<Object>& textEnv() const { return textEnv_; }
    void setTextEnv(const Ref<Object>& env) override;

    std::vector<std::string> localizableKeys() const override { return {"text"}; }
    void setLocalizable(const std::string& key, const Ref<ITextItem>& item) override;

    void dispose() override;

private:
    void update();

    /// Waits while a live text is shown.
    std::string plainText_;
    Ref<ITextItem> localizableText_;
    Slot textChanges_;
    Ref<Object> textEnv_;
    Slot envChanges_;
};

/// Gives its text to all fields directly inside.
class TextFieldGroup final : public LayoutGroup, public ITextField {
public:
    void setText(const std::string& text) override;
    void setLocalizableText(const Ref<ITextItem>& text) override;
    void setTextEnv(const Ref<Object>& env) override;
};

}  // namespace assets
