/*
 * Pairs each colour asset with a stored flag that tells whether the player has unlocked it, and
 * finds colours by name. The list is built once, in the constructor; unlocking changes only the
 * stored flag, which enabled() reads anew on each call.
 */
#include "pet/model/character/character_skins.h"

#include <algorithm>

#include "screens/model/displayImage/just_image.h"
#include "utils/errors.h"

namespace model::character {

CharacterSkin::CharacterSkin(Ref<CharacterColorAsset> asset, Ref<variables::IVariables> unlocked)
    : asset_(std::move(asset)), unlocked_(std::move(unlocked)) {}

void CharacterSkin::init() {
    const auto loader = asset_->env().injector().get<IGameAssets>();
    const std::string picture = "amulet_color_" + name() + ".png";
    amuletImageSource_ = loader->assets().imageFileSource(picture);
    amuletImage_ = make<displayImage::JustImage>(loader, picture);
}

bool CharacterSkin::enabled() const {
    // A colour "blue" that isn't a default reads "blue_enabled", and is locked while nothing is
    // stored under it.
    return isDefault() || unlocked_->readBoolDef(name() + "_enabled", false);
}

bool CharacterSkin::unlock() {
    unlocked_->writeBool(name() + "_enabled", true);
    return true;
}

CharacterSkins::CharacterSkins(Inject in) {
    const auto unlocked = in.named("characterSkin").get<variables::IVariables>();
    for (const auto& each : in.get<CharacterColorAssetsList>()->list()) {
        skins_.push_back(make<CharacterSkin>(each, unlocked));
    }
}

// The reference points into skins_, so it mustn't outlive this object.
const Ref<ISkin>& CharacterSkins::getSkinSafe(const std::string& name) const {
    auto found = std::ranges::find_if(
        skins_, [&](const Ref<ISkin>& each) { return each->name() == name && each->enabled(); });
    if (found == skins_.end()) {
        // Defaults count as enabled without a stored flag, so this second pass can't end on a
        // locked colour.
        found =
            std::ranges::find_if(skins_, [](const Ref<ISkin>& each) { return each->isDefault(); });
    }
    if (found == skins_.end()) throw NoMatchError("Default skin not exists");
    return *found;
}

}  // namespace model::character
