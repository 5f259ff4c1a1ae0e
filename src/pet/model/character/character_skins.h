#pragma once

#include <string>
#include <vector>

#include "pet/model/character/character_assets.h"
#include "services/model/variables/variables.h"

namespace model::character {

/// A colour of the pet, and of the amulet that gives it.
class CharacterSkin final : public virtual Object {
public:
    CharacterSkin(Ref<CharacterColorAsset> asset, Ref<variables::IVariables> unlocked);
    void init() override;

    const std::string& name() const { return asset_->name(); }
    /// The file of the amulet's picture.
    const std::string& amuletImageSource() const { return amuletImageSource_; }
    const Ref<displayImage::IImage>& amuletImage() const { return amuletImage_; }

    /// Every player has it from the beginning.
    bool isDefault() const { return asset_->enabled; }
    bool enabled() const;
    /// For good.
    bool unlock();

private:
    const Ref<CharacterColorAsset> asset_;
    const Ref<variables::IVariables> unlocked_;
    std::string amuletImageSource_;
    Ref<displayImage::IImage> amuletImage_;
};
using ISkin = CharacterSkin;

/// All colours, in the order of their file.
class CharacterSkins final : public virtual Object {
public:
    explicit CharacterSkins(Inject in);

    const std::vector<Ref<ISkin>>& list() const { return skins_; }
    /// One that the player doesn't have, or that doesn't exist, gives the first default colour.
    const Ref<ISkin>& getSkinSafe(const std::string& name) const;

private:
    std::vector<Ref<ISkin>> skins_;
};
using ICharacterSkins = CharacterSkins;

}  // namespace model::character
