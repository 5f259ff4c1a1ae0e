// Makes a typed class of each layout, so that code never spells the name of a control:
//
//     layouts NAMESPACE HEADER TYPES[,TYPES…] LAYOUT.json…
//
// Layouts that differ in their skin only (window_normal, window_hard) come together: they share the
// interface of the controls that all of them have.

#include <algorithm>
#include <functional>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "generated_file.h"
#include "platform/controls/layout_description.h"
#include "platform/core/error.h"

namespace {

/// What code sees of a class of layouts.
struct Type {
    std::string name;
    std::string header;
};
using Types = std::map<std::string, Type>;

// Reads one class per line: its name in layouts, its C++ type and the header of that type, parted
// by blanks. Empty lines and those that begin with "#" are skipped, and a line with fewer than
// three words is an error. A class that comes again replaces the earlier entry, also across files.
void addTypes(Types& types, const std::string& path) {
    std::istringstream lines(contentOf(path));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string cls;
        if (!(words >> cls) || cls.starts_with('#')) continue;
        Type& type = types[cls];
        if (!(words >> type.name >> type.header)) throw Error(path + ": " + line);
    }
}

struct Control {
    /// Without the "#".
    std::string name;
    // Points into the Types map, which must outlive each control. A std::map leaves its entries in
    // place when others are added.
    const Type* type;

    // Compares the name and the pointer, so two controls are equal only if they come from the same
    // entry of the type table.
    bool operator==(const Control&) const = default;
    /// As a function; some names are words of the language.
    std::string getter() const {
        // Only the getter gets the underscore: "delete" is read by delete_(), while its member is
        // deleteControl_ and the lookup still asks for "#delete".
        static const std::set<std::string> taken = {
            "bind",     "build",      "clip",     "continue", "control",  "create",   "default",
            "delete",   "destroy",    "dispose",  "elements", "hold",     "init",     "new",
            "operator", "properties", "register", "switch",   "template", "toString", "unbind"};
        return taken.contains(name) ? name + "_" : name;
    }
};

struct Layout {
    std::string name;
    std::vector<Control> controls;
};

// Walks the tree depth first, a parent before its children. A node without "#" gives no control,
// but its children are still searched.
void collect(const LayoutNode& node, const Types& types, std::vector<Control>& controls) {
    const std::string name = node.name();
    if (name.starts_with('#')) {
        // The custom class wins if the table knows it; otherwise the node counts as its plain
        // class, and that one has to be known.
        const bool custom = types.contains(node.customClass);
        const auto type = types.find(custom ? node.customClass : node.cls);
        if (type == types.end()) throw Error(name + ": nobody knows the type of " + node.cls);
        const Control control{name.substr(1), &type->second};
        const bool plain = control.name.find_first_not_of(
                               "abcdefghijklmnopqrstuvwxyz"
                               "ABCDEFGHIJKLMNOPQRSTUVWXYZ"
                               "0123456789_") == std::string::npos;
        // A bare "#" leaves an empty name, in which no wrong character is found, so it needs a
        // check of its own.
        if (!plain || control.name.empty()) throw Error(name + " is no name for code");
        // Looks through all that the layout has given so far, not just the siblings, since every
        // name becomes a getter and a member of one class.
        const auto same = [&](const Control& each) { return each.name == control.name; };
        if (std::ranges::any_of(controls, same)) throw Error(name + " stands there twice");
        controls.push_back(control);
    }
    for (const LayoutNode& each : node.children) collect(each, types, controls);
}

Layout readLayout(const std::string& path, const Types& types) {
    // The file's name without folder and ending becomes the class: "ui/window_hard.json" gives
    // window_hard.
    Layout layout{std::filesystem::path(path).stem().string(), {}};
    const LayoutDescription description(contentOf(path), path);
    try {
        collect(description.root(), types, layout.controls);
    } catch (const Error& error) {
        throw Error(path + ": " + error.message());
    }
    return layout;
}

/// "game_pause_window_hard" is a skin of "game_pause_window".
std::string familyOf(const std::string& name) {
    for (const std::string skin : {"_normal", "_hard", "_special", "_simple"}) {
        if (name.ends_with(skin)) return name.substr(0, name.size() - skin.size());
    }
    return name;
}

constexpr const char* OWN_MEMBERS = R"(
    static constexpr const char* NAME = "$NAME";

    static Ref<$NAME> create(Injector& injector, const std::string& textRoot = NAME) {
        return build<$NAME>(*injector.get<LayoutBuilder>(), textRoot);
    }
)";

std::string fill(std::string text, const std::string& name) {
    const std::string place = "$NAME";
    // Goes on from where the last name was put in, so the name must not contain "$NAME" itself, or
    // the search would never end.
    for (size_t at = text.find(place); at != std::string::npos; at = text.find(place, at)) {
        text.replace(at, place.size(), name);
    }
    return text;
}

/// `ownMembers` are those that only a layout has, not the interface of several.
std::string writeClass(const std::string& name, const std::string& base,
                       const std::vector<Control>& controls, const std::string& ownMembers) {
    // One pass fills three parts of the class. A control "play" gives the getter play(), the
    // member playControl_ and a line in init() that looks up "#play".
    std::string getters, taking, members;
    for (const Control& each : controls) {
        const std::string& type = each.type->name;
        const std::string member = each.name + "Control_";
        getters +=
            "    " + type + "* " + each.getter() + "() const { return " + member + ".get(); }\n";
        taking += "        " + member + " = control<" + type + ">(\"#" + each.name + "\");\n";
        members += "    Ref<" + type + "> " + member + ";\n";
    }
    std::string text = "class " + name + " : public " + base + " {\npublic:\n    using " + base +
                       "::" + base + ";\n" + ownMembers;
    // Without controls no init() is written, and the inherited one does the work.
    if (!controls.empty()) {
        // The base's init() runs first, so in a skin the controls of the family are there before
        // its own are looked up.
        text += "\n" + getters + "\n    void init() override {\n        " + base + "::init();\n" +
                taking + "    }\n\nprivate:\n" + members;
    }
    return text + "};\n\n";
}

// Needs at least one layout, as the first one decides the family.
std::string writeHeader(const std::string& space, const std::vector<Layout>& skins) {
    // The set drops duplicates and sorts, so the order of the controls has no effect on the
    // includes.
    std::set<std::string> includes = {"platform/controls/compiled_layout.h"};
    for (const Layout& skin : skins) {
        for (const Control& each : skin.controls) includes.insert(each.type->header);
    }
    std::string text = "// Made from the layout; changes here are lost.\n\n#pragma once\n\n";
    for (const std::string& each : includes) text += "#include \"" + each + "\"\n";
    text += "\nnamespace " + space + " {\n\n";

    const std::string family = "I_" + familyOf(skins.front().name);
    if (familyOf(skins.front().name) == skins.front().name) {
        const Layout& layout = skins.front();
        text += writeClass(layout.name, "CompiledLayout", layout.controls,
                           fill(OWN_MEMBERS, layout.name));
        // Lets code use the same "I_" name whether or not the layout comes in skins.
        text += "using " + family + " = " + layout.name + ";\n\n";
    } else {
        // What all skins have belongs to the family, the rest to the skin.
        const auto inAll = [&](const Control& control) {
            // Name and type must both match. If "ok" has one class in window_normal and another in
            // window_hard, each skin keeps its own getter for it.
            return std::ranges::all_of(skins, [&](const Layout& skin) {
                return std::ranges::find(skin.controls, control) != skin.controls.end();
            });
        };
        std::vector<Control> common = skins.front().controls;
        std::erase_if(common, std::not_fn(inAll));
        text += writeClass(family, "CompiledLayout", common, "");
        // Works on a copy: inAll still looks into `skins`, and if common controls were erased
        // there, the next skin would no longer count them as common and would declare them again.
        for (Layout skin : skins) {
            std::erase_if(skin.controls, inAll);
            text += writeClass(skin.name, family, skin.controls, fill(OWN_MEMBERS, skin.name));
        }
    }
    return text + "}  // namespace " + space + "\n";
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> given(arguments + 1, arguments + count);
    // Namespace, header, types and at least one layout. Exit code 2 means a wrong call, 1 a
    // failure at work.
    if (given.size() < 4) {
        std::cerr << "layouts NAMESPACE HEADER TYPES[,TYPES...] LAYOUT.json...\n";
        return 2;
    }
    try {
        // Declared before the layouts and filled before they are read, because their controls
        // point into it.
        Types types;
        std::istringstream files(given[2]);
        for (std::string file; std::getline(files, file, ',');) addTypes(types, file);
        std::vector<Layout> skins;
        for (size_t i = 3; i < given.size(); ++i) skins.push_back(readLayout(given[i], types));
        // The whole text is made before the file is opened, so an error in a layout leaves the old
        // header as it was.
        writeGenerated(given[1], writeHeader(given[0], skins));
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
