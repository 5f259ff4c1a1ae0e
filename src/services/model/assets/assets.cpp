/*
 * Turns short resource names into paths below "asseets/", adding the scale, the platform and the
 * extension where a kind of file needs them. Atlas paths are put together from small virtual
 * methods, so that a subclass can change one part and keep the rest. Characters and decor first
 * find out which atlas they share, from lists that may be mapped later than this object is made.
 * Loading happens only for loose pictures, whose requests go to the loader that the caller passes
 * in.
 */
#include "services/model/assets/assets.h"

#include "services/model/assets/game_assets.h"
#include "utils/text/format.h"

namespace model {

using assets::PlatformConnectionType;

Assets::Assets(Inject in) : platform_(in), characterAtlases_(in), decorAtlases_(in) {}

AssetsResource Assets::xmlDataFile(const std::string& name) const {
    return {"asseets/data/" + name};
}

// For "levels.xml" this gives "asseets/data/platform/", then the platform's name, then
// "/levels.xml".
AssetsResource Assets::xmlPlatformDataFile(const std::string& name) const {
    return xmlDataFile("platform/" + platform_->name() + "/" + name);
}

AssetsResource Assets::controllerFile(const std::string& name) const {
    return {"asseets/workspace/" + name};
}

// ---- Loose pictures -----------------------------------------------------------------------------

std::string Assets::imageFileSource(const std::string& name) const {
    // "common/coin.png" becomes "asseets/images/1x/common/coin.png". A name that already starts
    // with the folder or contains "://" is returned unchanged, so a second pass through here adds
    // nothing.
    const bool isWhole = name.starts_with("asseets/images/") || name.find("://") != name.npos;
    return isWhole ? name : format("asseets/images/%dx/%s", scaleFactor(), name);
}

Ref<IImageResource> Assets::imageFile(GameAssets& loader, const std::string& name) const {
    return imageFileMap(loader, name, [](const ResourceParam& param) { return param; });
}

Ref<IImageResource> Assets::imageFileMap(
    GameAssets& loader, const std::string& name,
    const std::function<ResourceParam(const ResourceParam&)>& adjust) const {
    // adjust receives the request when it is already marked as background and has its full path,
    // and what it returns is what gets loaded.
    const ResourceParam picture(imageFileSource(name), ResourceType::IMAGE);
    return loader.getResourceItem<IImageResource>(adjust(picture.asBackground()));
}

// ---- Atlases, fonts, sounds ---------------------------------------------------------------------

AssetsResource Assets::atlasPicture(const std::string& name) const {
    // "game" gives "asseets/images_rgba/game_x1.atf", or ".png" with DesktopAssets.
    return {format("asseets/%s/%s_x%d.%s", atlasRoot(name), name, atlasScaleFactor(name),
                   atlasExt(name))};
}

AssetsResource Assets::atlasXml(const std::string& name) const {
    // Must follow the same pattern as atlasPicture(), since the two files lie side by side and
    // differ only in the extension.
    return {format("asseets/%s/%s_x%d.xml", atlasRoot(name), name, atlasScaleFactor(name))};
}

AssetsResource Assets::imagesAtlasXml(const std::string& name) const {
    // Here the scale is a folder and not part of the file name: "asseets/images_rgba/1x/game.xml".
    return {format("asseets/%s/%dx/%s.xml", atlasRoot(name), atlasScaleFactor(name), name)};
}

AssetsResource Assets::imagesAtlasImage(const std::string& name) const {
    return {format("asseets/%s/%dx/%s.atf", atlasRoot(name), atlasScaleFactor(name), name)};
}

AssetsResource Assets::imagesAtlasData(const std::string& name) const {
    return {format("asseets/%s/%dx/%s.atlas", atlasRoot(name), atlasScaleFactor(name), name)};
}

AssetsResource Assets::fontFile(const std::string& name) const {
    return {format("asseets/fonts/%s.ttf", name)};
}

AssetsResource Assets::sound(const std::string& group, const std::string& name) const {
    return {format("asseets/sounds/%s/%s.mp3", group, name)};
}

// ---- Skeletons ----------------------------------------------------------------------------------

AssetsResource Assets::characterSkeleton(const std::string& name) const {
    // The skeleton goes by its own name; only its atlas is looked up in the list.
    return {format("asseets/character/%s.json", name)};
}

AssetsResource Assets::characterAtlas(const std::string& name) const {
    // The extension is asked for the atlas, not for the character, because several characters may
    // share one picture.
    return {characterAtlasFile(name) + "." + atlasExt(characterAtlasName(name))};
}

AssetsResource Assets::characterAtlasData(const std::string& name) const {
    return {characterAtlasFile(name) + ".atlas"};
}

std::string Assets::characterAtlasFile(const std::string& name) const {
    // On Android an atlas "cat" gives "asseets/character/1x_android/cat"; elsewhere the folder is
    // "1x". The callers add the extension.
    const std::string atlas = characterAtlasName(name);
    return format("asseets/character/%dx%s/%s", scaleFactor(),
                  getImagesPostfixOf("characterAtlas", atlas), atlas);
}

std::string Assets::characterAtlasName(const std::string& name) const {
    // The board's skeletons load before the list of atlases is there.
    if (name.starts_with("match3_")) return "match3_game_atlas";
    // Until the list is mapped, the name itself serves as the atlas name, so the same character
    // can get another path later.
    return characterAtlases_.mapped() ? characterAtlases_->getAtlas(name) : name;
}

AssetsResource Assets::decorSkeleton(const std::string& name) const {
    return {format("asseets/decor/%s.json", name)};
}

AssetsResource Assets::decorAtlas(const std::string& name) const {
    return {decorAtlasFile(name) + "." + atlasExt(decorAtlasName(name))};
}

AssetsResource Assets::decorAtlasData(const std::string& name) const {
    return {decorAtlasFile(name) + ".atlas"};
}

std::string Assets::decorAtlasFile(const std::string& name) const {
    // The postfix comes straight from platformPostfix(), so overriding getImagesPostfixOf()
    // changes the folders of characters but not those of decor.
    return format("asseets/decor/%dx%s/%s", scaleFactor(), platformPostfix(), decorAtlasName(name));
}

std::string Assets::decorAtlasName(const std::string& name) const {
    return decorAtlases_.mapped() ? decorAtlases_->getAtlas(name) : name;
}

// ---- What builds may change ---------------------------------------------------------------------

std::string Assets::atlasExt(const std::string&) const {
    // This and the next three methods ignore their arguments: they are the defaults for all
    // atlases, and an override may decide by name.
    return "atf";
}

std::string Assets::atlasRoot(const std::string&) const {
    return "images_rgba";
}

int Assets::atlasScaleFactor(const std::string&) const {
    return scaleFactor();
}

std::string Assets::getImagesPostfixOf(const std::string&, const std::string&) const {
    return platformPostfix();
}

std::string Assets::platformPostfix() const {
    return platform_ == PlatformConnectionType::ANDROID ? "_android" : "";
}

}  // namespace model
