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
    /// A plain text that nobody translates: a number, a name. It shows only without a live text.
    virtual const std::string& text() const = 0;
    virtual void setText(const std::string& text) = 0;
    /// A live text: it is shown anew whenever it changes, with the player's language for instance.
    /// Null is none.
    virtual Ref<ITextItem> localizableText() const = 0;
    virtual void setLocalizableText(const Ref<ITextItem>& text) = 0;
    /// The object whose properties the live text can name. One that tells of its changes is
    /// followed.
    virtual Ref<Object> textEnv() const = 0;
    virtual void setTextEnv(const Ref<Object>& env) = 0;

    virtual bool visible() const = 0;
    virtual void setVisible(bool visible) = 0;
};

/// Every text of a layout.
class LocalizableTextField final : public TextField,
                                   public ITextField,
                                   public model::text::ILocalizable {
public:
    using TextField::TextField;

    /// What the player reads, plain or live. It is all that a mere `TextField` knows as its text.
    const std::string& shownText() const { return TextField::text(); }

    const std::string& text() const override { return plainText_; }
    void setText(const std::string& text) override;
    Ref<ITextItem> localizableText() const override { return localizableText_; }
    void setLocalizableText(const Ref<ITextItem>& text) override;
    Ref<Object> textEnv() const override { return textEnv_; }
    void setTextEnv(const Ref<Object>& env) override;
    bool visible() const override { return TextField::visible(); }
    void setVisible(bool visible) override { TextField::setVisible(visible); }

    std::vector<std::string> localizableKeys() const override { return {"text"}; }
    void setLocalizable(const std::string& key, const Ref<ITextItem>& item) override;

    void dispose() override;
    const PropertyTable* properties() const override;

private:
    void update();

    /// Waits while a live text is shown.
    std::string plainText_ = shownText();
    Ref<ITextItem> localizableText_;
    Slot textChanges_;
    Ref<Object> textEnv_;
    Slot envChanges_;
};

/// Gives its text to all fields directly inside, and reads it from the first.
class TextFieldGroup final : public LayoutGroup, public ITextField {
public:
    const std::string& text() const override;
    void setText(const std::string& text) override;
    Ref<ITextItem> localizableText() const override;
    void setLocalizableText(const Ref<ITextItem>& text) override;
    Ref<Object> textEnv() const override;
    void setTextEnv(const Ref<Object>& env) override;
    bool visible() const override { return LayoutGroup::visible(); }
    void setVisible(bool visible) override { LayoutGroup::setVisible(visible); }
};

}  // namespace assets
