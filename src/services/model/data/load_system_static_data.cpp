/*
 * Requests the atlas list, the shapes and the fonts as one group and puts them to use once they
 * have loaded. The atlas list goes through the base class, which registers its parser. Shapes and
 * fonts are plain resources of the group, so complete has to fetch them itself, by the same urls.
 */
#include "services/model/data/load_system_static_data.h"

#include "datafiles/assets/xml/atlases_assets_list.h"
#include "platform/display/fonts.h"
#include "services/assets/shapes/shapes_list.h"
#include "services/model/data/asset_storage_provider.h"

namespace model {
namespace {

/// Together they have the letters of all languages. The second figure makes thin ones heavier.
const std::pair<const char*, double> FONT_FILES[] = {
    {"Comfortaa-Bold", 0.012},
    {"MTLmr3m", 0.012},
    {"NanumSquareRoundEB", 0},
};

/// The names by which layouts call the font, with the glow or outline of their letters.
const std::pair<const char*, FontStyle> FONT_STYLES[] = {
    {"basic", {0x666666, 2, 1}},
    {"ui_48_outline", {0x916227, 2, 1}},
    {"ui_80_outline", {0x287542, 2, 1}},
    {"msdf_outline_magenta", {0x933AB9, 2, 1}},
    {"msdf_outline_white", {0xFFFFFF, 8, 0.35}},
    {"msdf_outline_red", {0xB80801, 8, 0.35}},
    {"msdf_outline_brown", {0x6F5239, 8, 0.5}},
    {"basic_ui", {}},
    {"normal_ui", {}},
    {"ui_60", {}},
};

// Both methods build the path here, so the url that is requested and the one looked up later can't
// drift apart.
AssetsResource shapesFile(const IAssets& assets) {
    return assets.controllerFile("textures/shapes01.json");
}

}  // namespace

void LoadSystemStaticData::prepareGroup(AssetsGroup& group) {
    appendXMLStorage<assets::AtlasesAssetsList>(assets().xmlDataFile("generated/atlases.xml"));
    group.addResource(shapesFile(assets()).type(ResourceType::JSON_RESOURCE));
    for (const auto& [name, weight] : FONT_FILES) {
        group.addResource(assets().fontFile(name).type(ResourceType::NATIVE_PATH));
    }
}

void LoadSystemStaticData::complete(AssetsGroup& group) {
    const auto shapes = group.getResource<IJSONResource>(shapesFile(assets()).url);
    // This mapping bypasses the request, so the shapes are not among the parsers made before the
    // ready signal; they are read when first asked for.
    injector().map<assets::ShapesList>().toProvider(
        make<JSJONAssetStorageProvider<assets::ShapesList>>(shapesFile(assets()).url,
                                                            shapes->json()));

    std::vector<FontFile> files;
    for (const auto& [name, weight] : FONT_FILES) {
        const auto file = group.getResource<INativePathResource>(assets().fontFile(name).url);
        // Each path is paired with the figure from its own row: Comfortaa-Bold goes in with 0.012,
        // NanumSquareRoundEB with 0.
        files.push_back({file->nativePath(), weight});
    }
    Fonts::setFiles(files);
    for (const auto& [name, style] : FONT_STYLES) Fonts::add(name, style);
}

}  // namespace model
