/*
 * Turns layout descriptions into trees of display objects. `description` reads and keeps the
 * parsed files, and `build` walks one of them: `buildTree` makes a node's object and then its
 * children, while `makeObject` creates it through `LayoutClasses` and sets its properties. Values
 * that are objects or pictures themselves lead back through `makeValue`. The text root and the
 * depth are members that nested builds share, so guards put them back even when an error is
 * thrown. Wrong classes and misplaced children end the build, whereas an unknown property is only
 * reported.
 */
#include "platform/controls/layout_builder.h"

#include <algorithm>

#include "platform/controls/button.h"
#include "platform/controls/grouped_list.h"
#include "platform/controls/input_field.h"
#include "platform/controls/picker_list.h"
#include "platform/controls/progress_view.h"
#include "platform/controls/text_area.h"
#include "platform/controls/toggle.h"
#include "platform/core/missing.h"
#include "platform/display/effects.h"
#include "platform/display/frame_clip.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

namespace {

/// A layout that is built into itself would never end.
constexpr int DEEPEST = 100;

}  // namespace

// ---- Classes.

namespace {

using Arguments = LayoutClasses::Arguments;

// An index past the end gives a shared empty value, so factories can read arguments that a layout
// left out. The reference is good only as long as the arguments are.
const Value& argument(const Arguments& arguments, size_t index) {
    static const Value none;
    return index < arguments.size() ? arguments[index] : none;
}
// `usual` stands in only for a value that is missing or none; anything else is converted.
double number(const Arguments& arguments, size_t index, double usual) {
    const Value& value = argument(arguments, index);
    return value.isNone() ? usual : value.toNumber();
}
// Throws when the argument is missing and also when it holds an object of another type. The
// reference doesn't own the object, so a factory that keeps it has to make a `Ref`.
template <class T>
T& needed(const Arguments& arguments, size_t index, const char* what) {
    T* object = argument(arguments, index).object<T>();
    if (!object) throw Error(std::string("There is no ") + what);
    return *object;
}

}  // namespace

// The factories count on the order in which `makeObject` gathers arguments: the node's picture
// first, if it has one, then its constructor parameters. For a `TiledImage` the width is therefore
// argument 1, not 0.
LayoutClasses::LayoutClasses() {
    add<Container>("Container");
    add<PixelMaskContainer>("PixelMaskContainer");
    add<DepthContainer>("DepthContainer");
    // Without a picture this passes on an empty `Ref`, where `needed` would throw.
    add("Image", [](const Arguments& given) {
        return make<Image>(Ref<Texture>(argument(given, 0).object<Texture>()));
    });
    add("Quad", [](const Arguments& given) {
        return make<Quad>(number(given, 0, 1), number(given, 1, 1));
    });
    // `makePicture` gives a `SlicedTexture` only for a node with a "scaleRatio"; a plain texture
    // is refused here.
    add("SlicedImage", [](const Arguments& given) {
        const auto& sliced = needed<SlicedTexture>(given, 0, "picture with a \"scaleRatio\"");
        return make<SlicedImage>(sliced.texture, sliced.middle);
    });
    add("TiledImage", [](const Arguments& given) {
        auto& texture = needed<Texture>(given, 0, "picture");
        return make<TiledImage>(Ref<Texture>(&texture), number(given, 1, texture.width()),
                                number(given, 2, texture.height()));
    });
    add("FrameClip", [](const Arguments& given) {
        return make<FrameClip>(needed<TextureList>(given, 0, "\"texturePrefix\"").textures,
                               number(given, 1, 12));
    });
    add("TextField", [](const Arguments& given) {
        return make<TextField>(number(given, 0, 200), number(given, 1, 100));
    });
    add("TextureButton", [](const Arguments& given) {
        return make<TextureButton>(Ref<Texture>(argument(given, 0).object<Texture>()));
    });
    add<ContainerButton>("ContainerButton");
    add<LayoutGroup>("LayoutGroup");
    add<Scroller>("Scroller");
    add<List>("List");
    add<SpinnerList>("SpinnerList");
    add<GroupedList>("GroupedList");
    add<PickerList>("PickerList");
    add<CheckBox>("CheckBox");
    add<Radio>("Radio");
    add<InputField>("InputField");
    add<TextArea>("TextArea");
    add<ProgressView>("ProgressView");

    add<AnchorLayout>("AnchorLayout");
    add<HorizontalLayout>("HorizontalLayout");
    add<VerticalLayout>("VerticalLayout");
    add<TiledRowsLayout>("TiledRowsLayout");
    add<TiledColumnsLayout>("TiledColumnsLayout");
    add<FlowLayout>("FlowLayout");
    add<SpinnerLayout>("SpinnerLayout");
}

// The result can be a layout as well as something visible, so `buildTree` checks what it got.
Ref<Object> LayoutClasses::create(const std::string& name, const Arguments& arguments) const {
    const auto found = factories_.find(name);
    if (found == factories_.end()) throw Error("Layouts know no class \"" + name + "\"");
    return found->second(arguments);
}

// ---- Trees.

LayoutBuilder::LayoutBuilder(Ref<ILayoutAssets> assets, File folder)
    : assets_(std::move(assets)), folder_(std::move(folder)) {}

Ref<LayoutDescription> LayoutBuilder::description(const std::string& name) {
    // The entry stays empty when reading or parsing throws, and the next call tries again.
    Ref<LayoutDescription>& known = descriptions_[name];
    if (!known) {
        // Not `File::at`, which refuses links out of the folder: whoever installed the game may
        // have put some there.
        if (File::leadsOut(name)) throw Error("No name of a layout: " + name);
        const File file(folder_.path() + "/" + name + ".json");
        known = make<LayoutDescription>(file.readText(), file.path());
    }
    return known;
}

Ref<DisplayObject> LayoutBuilder::build(const LayoutDescription& layout,
                                        const std::string& textRoot, bool trim) {
    // `created` may build another layout meanwhile, so the text root is put back at the end.
    struct Restore {
        // Takes the former text root from `std::exchange`, which sets the new one in the same
        // step.
        std::string& member;
        std::string before;
        ~Restore() { member = before; }
    } restore{textRoot_, std::exchange(textRoot_, textRoot)};

    Ref<DisplayObject> root = buildTree(layout.root());
    // Drops the position that the description gives the root; whoever asked for the tree places
    // it.
    root->setPosition(0, 0);
    auto* container = dynamic_cast<Container*>(root.get());
    // Without children the corner below would stay infinite.
    if (!trim || !container || container->numChildren() == 0) return root;
    Point corner = {std::numeric_limits<double>::infinity(),
                    std::numeric_limits<double>::infinity()};
    for (const Ref<DisplayObject>& each : container->children()) {
        const Rectangle place = each->parentBounds();
        corner = {std::min(corner.x, place.x), std::min(corner.y, place.y)};
    }
    // A second pass, since the corner is known only after all children were seen. Children whose
    // bounds begin at (30, 40) and (50, 10) have the corner (30, 10) and move to (0, 30) and (20,
    // 0), keeping their distances.
    for (const Ref<DisplayObject>& each : container->children()) {
        each->setPosition(each->x() - corner.x, each->y() - corner.y);
    }
    return root;
}

Ref<DisplayObject> LayoutBuilder::buildTree(const LayoutNode& node) {
    struct Deeper {
        // Counts the nodes that are being built inside each other, also across external layouts
        // and builds started from `created`. The destructor takes the step back when the check
        // below throws.
        int& depth;
        explicit Deeper(int& member) : depth(member) { ++depth; }
        ~Deeper() { --depth; }
    } deeper(depth_);
    if (depth_ > DEEPEST) throw Error("The layout is built into itself");

    const Ref<DisplayObject> object = cast<DisplayObject>(makeObject(node));
    // Happens when the node names a class such as a layout, which is no display object.
    if (!object) throw Error("\"" + node.cls + "\" can't be seen");
    auto* container = dynamic_cast<Container*>(object.get());
    // From here on `container` is set wherever it is used: a node with children or a source has
    // passed this check.
    if (!container && !(node.children.empty() && node.source.empty())) {
        throw Error("\"" + node.cls + "\" can't have children");
    }
    for (const LayoutNode& each : node.children) container->addChild(buildTree(each));
    if (!node.source.empty()) {
        // The temporary `Ref` lives until the end of the statement, so the description outlasts
        // the building of its tree.
        container->addChild(buildTree(assets_->getExternalData(node.source)->root()));
    }
    return object;
}

Ref<Object> LayoutBuilder::makeObject(const LayoutNode& node) {
    std::vector<Value> arguments;
    if (node.isPicture()) arguments.push_back(makePicture(node));
    for (const LayoutNode& each : node.constructorParams) arguments.push_back(makeValue(each));
    // A custom class that isn't registered falls back to the node's general one.
    const bool custom = classes_.has(node.customClass);
    Ref<Object> object = classes_.create(custom ? node.customClass : node.cls, arguments);
    const PropertyTable* properties = object->properties();
    for (const auto& [name, value] : node.params) {
        const Property* property = properties ? properties->find(name) : nullptr;
        if (property && property->set) {
            // The value is made only for a property that can be set, so objects nested in an
            // unknown one are never created.
            property->set(*object, makeValue(value));
        } else {
            MissingContent::report("property", node.cls + "." + name);
        }
    }
    created(node, *object);
    return object;
}

Value LayoutBuilder::makeValue(const LayoutNode& node) {
    // The class goes first: a node with both a class and a picture becomes an object that gets the
    // picture as its first argument.
    if (!node.cls.empty()) return makeObject(node);
    return node.isPicture() ? makePicture(node) : node.value;
}

Value LayoutBuilder::makePicture(const LayoutNode& node) {
    // A prefix wins over a single name, and a "scaleRatio" has no effect on it.
    if (!node.texturePrefix.empty()) {
        return make<TextureList>(assets_->getTextures(node.texturePrefix));
    }
    const Ref<Texture> texture = assets_->getTexture(node.textureName);
    const auto ratio = [&](size_t index) { return node.scaleRatio[index].toNumber(); };
    const size_t count = node.scaleRatio.size();
    if (count == 0) return texture;
    if (count == 4) {
        return make<SlicedTexture>(texture, Rectangle{ratio(0), ratio(1), ratio(2), ratio(3)});
    }
    if (count < 2) throw Error("A \"scaleRatio\" has two or four numbers");
    // Two numbers are the start and the length of the stretched part: 0.25 and 0.5 stretch the
    // middle half across, at full height. With "vertical" as the third entry the same numbers
    // apply from top to bottom, at full width.
    const bool vertical = count == 3 && node.scaleRatio[2].text() == "vertical";
    return make<SlicedTexture>(texture, vertical ? Rectangle{0, ratio(0), 1, ratio(1)}
                                                 : Rectangle{ratio(0), 0, ratio(1), 1});
}
