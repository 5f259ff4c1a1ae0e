/*
 * Keeps the pet's name, colour and body, and reports each change to those bound to it. The name
 * lives only in memory, the colour is backed by stored variables, and the body follows a quest
 * variable. init() must run before either icon is asked for, since both are looked up through the
 * form that it sets.
 */
#include "pet/model/character/character_info.h"

#include "story/model/questsGoals/quest_variable.h"

namespace model::character {

CharacterInfo::CharacterInfo(Inject in)
    : skins_(in), forms_(in), stored_(in.named("characterInfo")), formName_(in.named("lumForm")) {}

void CharacterInfo::init() {
    formName_->propertyChangedSignal().add(this, [this] { followForm(); });
    followForm();
}

void CharacterInfo::setName(const std::string& name) {
    name_ = name;
    notify("name", name_);
}

Ref<ISkin> CharacterInfo::skin() const {
    // Looked up once and then kept. A default that stood in for a locked colour therefore stays
    // until setSkin(), even if the locked one is unlocked meanwhile.
    if (!skin_) skin_ = skins_->getSkinSafe(stored_->readStringDef("skin", ""));
    return skin_;
}

void CharacterInfo::setSkin(const Ref<ISkin>& skin) {
    skin_ = skins_->getSkinSafe(skin->name());
    // Writes the colour really given, not the one asked for, so a locked one is never stored.
    stored_->writeString("skin", skin_->name());
    notify("skin", skin_);
    notifyIcons();
}

void CharacterInfo::followForm() {
    form_ = forms_->getAsset(formName_->value());
    notify("form", form_);
    notifyIcons();
}

void CharacterInfo::notifyIcons() {
    notify("evenWindowIcon", evenWindowIcon());
    notify("eventNotifyIcon", eventNotifyIcon());
}

const PropertyTable* CharacterInfo::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&CharacterInfo::name, &CharacterInfo::setName>("name")
            .add<&CharacterInfo::skin, &CharacterInfo::setSkin>("skin")
            .add<&CharacterInfo::form>("form")
            .add<&CharacterInfo::evenWindowIcon>("evenWindowIcon")
            .add<&CharacterInfo::eventNotifyIcon>("eventNotifyIcon");
    return &table;
}

}  // namespace model::character
