#pragma once

#include <map>
#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_storage.h"
#include "platform/core/context.h"
#include "screens/model/displayImage/assets/picture_asset.h"
#include "story/model/diaryCharacters/character.h"

namespace model::diaryCharacters {

class CharacterType final : public Enum<CharacterType> {
public:
    static Constant STATIC, VIRTUAL;
    using Enum::Enum;
};
inline CharacterType::Constant CharacterType::STATIC = define("static");
/// See `IVirtualCharacterProvider`.
inline CharacterType::Constant CharacterType::VIRTUAL = define("virtual");

/// One of the cast as characters.xml has him: a picture, a figure, or only a voice.
class CharacterAsset final : public assets::AssetItem {
public:
    CharacterAsset(assets::IAssetsContainer& container, XmlElement& element);

    CharacterType* type() const { return type_; }
    ICharacterAlign* align() const { return align_; }
    /// All share a still picture; a figure is made for each who asks.
    Ref<displayImage::IImage> getImage(const Ref<Clock>& clock) const;
    /// The names of his skeletons.
    std::vector<std::string> modelsList() const;

private:
    CharacterType* const type_;
    ICharacterAlign* const align_;
    const Ref<displayImage::PictureAsset> image_;
    const Ref<displayImage::PictureAsset> model_;
    mutable Ref<displayImage::IImage> still_;
};

class CharacterAssetsList final : public assets::AssetStorage<CharacterAsset> {
public:
    /// Speaks where a line or a page names nobody.
    static constexpr const char* NOBODY = "nobody";

    CharacterAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Character") {}
};

/// The cast, each made when he is first asked for.
class Characters final : public virtual Object {
public:
    explicit Characters(Inject in) : injector_(in.injector()), assets_(in) {}

    Ref<ICharacter> getCharacter(const Ref<CharacterAsset>& entry);
    /// A name that isn't in the cast is an error.
    Ref<ICharacter> getCharacter(std::string_view name) {
        return getCharacter(assets_->getAsset(name));
    }

private:
    Injector& injector_;
    const Ref<CharacterAssetsList> assets_;
    std::map<std::string, Ref<ICharacter>> made_;
};
using ICharacters = Characters;

class DiaryCharactersConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::diaryCharacters
