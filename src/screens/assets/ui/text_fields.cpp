/*
 * Shows either plain text or a localizable one rendered with an environment, and lets a group of
 * fields be used like one field. The localizable text wins while it is set; changes of it or of an
 * observable environment lead to `update`, which renders anew. Groups write to all the fields
 * directly inside and read from the first.
 */
#include "screens/assets/ui/text_fields.h"

namespace assets {

void LocalizableTextField::setText(const std::string& text) {
    // Kept even while a localizable text hides it. After "5", a localizable text and then "6",
    // taking the localizable one away shows "6".
    plainText_ = text;
    if (!localizableText_) TextField::setText(text);
}

void LocalizableTextField::setLocalizableText(const Ref<ITextItem>& text) {
    // Without this the former text would go on causing updates. Null is allowed and brings the
    // plain text back.
    textChanges_.remove();
    localizableText_ = text;
    if (text) textChanges_ = text->propertyChangedSignal().add(this, [this] { update(); });
    update();
}

void LocalizableTextField::setTextEnv(const Ref<Object>& env) {
    envChanges_.remove();
    textEnv_ = env;
    // An environment that can't tell of changes, or null, is accepted too; it is then read only
    // when something else causes an update.
    if (auto* observable = dynamic_cast<INotifyPropertyChanged*>(env.get())) {
        envChanges_ = observable->propertyChangedSignal().add(this, [this] { update(); });
    }
    update();
}

void LocalizableTextField::setLocalizable(const std::string& key, const Ref<ITextItem>& item) {
    // "text" is the only key; any other throws before the field changes.
    if (key != "text") throw Error("Unknown key " + key);
    setLocalizableText(item);
}

void LocalizableTextField::update() {
    TextField::setText(localizableText_ ? localizableText_->render(textEnv_.get()) : plainText_);
}

void LocalizableTextField::dispose() {
    // The listeners go first, so that no late change renders into a disposed field. The members
    // are emptied directly, because their setters would call `update`.
    textChanges_.remove();
    envChanges_.remove();
    localizableText_ = nullptr;
    textEnv_ = nullptr;
    TextField::dispose();
}

const PropertyTable* LocalizableTextField::properties() const {
    using T = LocalizableTextField;
    // Setting "text" by name runs the setter of this class, so that the plain text is remembered
    // there too.
    static const PropertyTable table =
        PropertyTable(TextField::properties()).add<&T::text, &T::setText>("text");
    return &table;
}

// ---- Groups.

namespace {

// Looks at direct children only, and passes over those that aren't text fields.
template <class Act>
void forEachField(const LayoutGroup& group, Act act) {
    for (const Ref<DisplayObject>& each : group.children()) {
        if (auto* field = dynamic_cast<ITextField*>(each.get())) act(*field);
    }
}

const ITextField* firstField(const LayoutGroup& group) {
    for (const Ref<DisplayObject>& each : group.children()) {
        if (const auto* field = dynamic_cast<const ITextField*>(each.get())) return field;
    }
    return nullptr;
}

}  // namespace

const std::string& TextFieldGroup::text() const {
    // The method returns a reference, so the empty answer needs a string that outlives the call.
    static const std::string none;
    const ITextField* field = firstField(*this);
    return field ? field->text() : none;
}

Ref<ITextItem> TextFieldGroup::localizableText() const {
    const ITextField* field = firstField(*this);
    // Null can mean a group without fields as well as a first field without a localizable text.
    return field ? field->localizableText() : nullptr;
}

Ref<Object> TextFieldGroup::textEnv() const {
    const ITextField* field = firstField(*this);
    return field ? field->textEnv() : nullptr;
}

void TextFieldGroup::setText(const std::string& text) {
    // Reaches the fields that are inside at this moment; the call itself keeps nothing for later
    // ones.
    forEachField(*this, [&](ITextField& field) { field.setText(text); });
}

void TextFieldGroup::setLocalizableText(const Ref<ITextItem>& text) {
    forEachField(*this, [&](ITextField& field) { field.setLocalizableText(text); });
}

void TextFieldGroup::setTextEnv(const Ref<Object>& env) {
    // All fields share the one environment object, and each listens to it by itself.
    forEachField(*this, [&](ITextField& field) { field.setTextEnv(env); });
}

}  // namespace assets
