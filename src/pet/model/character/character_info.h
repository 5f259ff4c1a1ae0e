#pragma once

#include <string>

#include "pet/model/character/character_skins.h"
#include "utils/binding/notify_property_changed.h"

namespace model::questsGoals {
class IQuestVariable;
}

namespace model::character {

/// Who the player's pet is: its name, the colour that it wears, and the body that the story has
/// given it. Tells of each under its name, and of the two icons that change with them.
class CharacterInfo final : public ObservableObject {
public:
    explicit CharacterInfo(Inject in);
    void init() override;

    /// Empty until somebody gives it one in this run.
    const std::string& name() const { return name_; }
    void setName(const std::string& name);

    Ref<ISkin> skin() const;
    /// A colour that the player doesn't have becomes the first default one.
    void setSkin(const Ref<ISkin>& skin);

    const Ref<IForm>& form() const { return form_; }

    Ref<displayImage::IImage> evenWindowIcon() const {
        return form_->getEvenWindowIcon(skin()->name());
    }
    Ref<displayImage::IImage> eventNotifyIcon() const {
        return form_->getNotifyIcon(skin()->name());
    }

    const PropertyTable* properties() const override;

private:
    void followForm();
    void notifyIcons();

    Ref<ICharacterSkins> skins_;
    Ref<CharacterFormAssetsList> forms_;
    Ref<variables::IVariables> stored_;
    Ref<questsGoals::IQuestVariable> formName_;

    std::string name_;
    mutable Ref<ISkin> skin_;
    Ref<IForm> form_;
};
using ICharacterInfo = CharacterInfo;

}  // namespace model::character
