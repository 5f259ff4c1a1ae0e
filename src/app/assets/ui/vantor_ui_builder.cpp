/*
 * Fills the table of classes that a layout can name, and finishes the objects built from it. The
 * constructor registers a maker for each control under a string name. Later created() receives a
 * node of the layout with its object, gives pictures their name and shape, and fills texts from
 * the storage. Because it finds out by casts what an object can do, a new control gets the same
 * treatment once it has the right base class.
 */
#include "app/assets/ui/vantor_ui_builder.h"

#include <sstream>

#include "board/screen/steps_count_view.h"
#include "home/assets/ui/hidden_object.h"
#include "home/assets/ui/sector_view.h"
#include "home/assets/ui/tree_view.h"
#include "home/view/bush/bush_view.h"
#include "home/view/panelNotifies/panel_notify_button.h"
#include "screens/assets/ui/atlas_image_loader.h"
#include "screens/assets/ui/groups.h"
#include "screens/assets/ui/inputs.h"
#include "screens/assets/ui/paralax_layout.h"
#include "screens/assets/ui/prices.h"
#include "screens/assets/ui/tabs_group.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/gameNotify/notify_sprite.h"
#include "screens/utils/display/sprites.h"

namespace assets {
namespace {

using Arguments = LayoutClasses::Arguments;

// Arguments are optional: an index past the end gives a null texture instead of a read outside the
// list. A "TabButton" with one argument thus gets that one as its first texture and null as its
// second.
Ref<Texture> texture(const Arguments& given, size_t index) {
    return Ref<Texture>(index < given.size() ? given[index].object<Texture>() : nullptr);
}

/// The game's own controls. One that is named like a control of the runtime takes its place.
void addControls(LayoutClasses& classes) {
    // The class must stay ImageWithShape, or one derived from it, because created() looks for just
    // that type when it hands out texture names and shapes.
    classes.add("Image",
                [](const Arguments& given) { return make<ImageWithShape>(texture(given, 0)); });
    // Its own font, size and text follow.
    classes.add("TextField", [](const Arguments&) { return make<LocalizableTextField>(200, 100); });
    classes.add<TextFieldGroup>("TextFieldGroup");
    classes.add<IntInputField>("IntInputField");
    classes.add<CheckBox>("CheckBox");

    classes.add<BindingContainerButton>("ContainerButton");
    classes.add<BindingContainerButtonWithNoTutorial>("ContainerButtonWithNoTutorial");
    classes.add<BindingContainerButtonWithTutorialBounds>("ContainerButtonWithTutorialBounds");
    classes.add("TextureButton",
                [](const Arguments& given) { return make<BindingStageButton>(texture(given, 0)); });
    // The layout's second argument goes in as the third of the constructor, with the label between
    // them.
    classes.add("TabButton", [](const Arguments& given) {
        return make<TabButton>(texture(given, 0), "", texture(given, 1));
    });
    classes.add<TabsGroup>("TabsGroup");
    classes.add<CurrencyButton>("CurrencyButton");
    classes.add<PriceView>("PriceView");

    classes.add<LabeledLayoutGroup>("LabeledLayoutGroup");
    classes.add<view::games::StepsCountView>("StepsCountView");
    classes.add<PresentationGroup>("PresentationGroup");
    classes.add<AtlasImageLoader>("AtlasImageLoader");
    classes.add<model::gameNotify::NotifySprite>("NotifySprite");
    classes.add<utils::RotateSprite>("RotateSprite");
    classes.add<utils::SpriteWithDeepSorting>("SpriteWithDeepSorting");
    classes.add<ParalaxLayout>("ParalaxLayout");
    classes.add("HiddenObject",
                [](const Arguments& given) { return make<HiddenObject>(texture(given, 0)); });
    classes.add<SectorView>("SectorView");
    classes.add<TreeView>("TreeView");
    classes.add<view::bush::BushView>("BushView");
    classes.add<view::panelNotifies::PanelNotifyButton>("PanelNotifyButton");
}

/// "@title" is a text of the layout itself, "button/accept" one that many share.
std::vector<std::string> keyParts(const std::string& tag, const std::string& root) {
    // With the root "windows/shop", "@title" becomes "windows/shop/title" and gives three parts,
    // while "button/accept" ignores the root and gives two.
    const std::string path = tag.starts_with('@') ? root + "/" + tag.substr(1) : tag;
    std::vector<std::string> parts;
    // An empty piece between two slashes is kept, but a slash at the end adds none: "a//b" gives
    // three parts and "a/" gives one.
    std::istringstream words(path);
    for (std::string word; std::getline(words, word, '/');) parts.push_back(word);
    return parts;
}

}  // namespace

VantorUIBuilder::VantorUIBuilder(Inject in)
    : LayoutBuilder(in.get<model::display::IScreenAssetsGroup>(),
                    File::installation().at("asseets/workspace")),
      texts_(in),
      shapes_(in) {
    // The table belongs to the base class, which is complete by the time this body runs.
    addControls(classes());
}

void VantorUIBuilder::created(const LayoutNode& node, Object& object) {
    if (auto* image = dynamic_cast<ImageWithShape*>(&object)) {
        image->setTextureName(node.textureName);
        image->takeShape(*shapes_);
    }
    // This return stands after the picture's part, so that an image without a tag still gets its
    // name and shape.
    if (node.tag.empty()) return;
    if (auto* localizable = dynamic_cast<model::text::ILocalizable*>(&object)) {
        // One control can have several keys. Each is looked up with the same path from the tag,
        // and the key itself tells the texts apart.
        for (const std::string& key : localizable->localizableKeys()) {
            localizable->setLocalizable(key, texts_->getText(key, keyParts(node.tag, textRoot())));
        }
    }
}

}  // namespace assets
