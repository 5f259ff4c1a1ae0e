// Lists the names that a data file defines, so that code never spells one by hand:
//
//     names texts FILE.xml HEADER SOURCE      the texts of a library that are marked `code="true"`,
//                                             as functions of `data::Ui`
//     names ids CLASS FILE.xml TAG HEADER [FIXED.txt]
//                                             the names of all elements of that tag, as constants;
//                                             those in FIXED come first, also when the file lacks
//                                             them

#include <algorithm>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>
#include <string>
#include <vector>

#include "generated_file.h"
#include "platform/core/encoding/xml.h"

namespace {

const std::string beginning = "// Made from the data files; changes here are lost.\n\n";

Ref<XmlElement> read(const std::string& path) {
    const Ref<XmlElement> document = XmlElement::parse(contentOf(path));
    if (!document) throw Error("nothing to read");
    return document;
}

// Both commands write through here, so the notice stands at the top of whatever they make.
void write(const std::string& path, const std::string& content) {
    writeGenerated(path, beginning + content);
}

/// A name as an identifier. Two names that would be the same identifier are an error.
class Identifiers {
public:
    // Returns the name unchanged or throws; it never repairs one. Empty names, a digit in front
    // and characters other than ASCII letters, digits and "_" are refused. Use one object per
    // generated struct, since it remembers the names it gave out.
    std::string of(std::string name) {
        const bool plain = name.find_first_not_of(
                               "abcdefghijklmnopqrstuvwxyz"
                               "ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789") == std::string::npos;
        if (!plain || name.empty() || (name[0] >= '0' && name[0] <= '9')) {
            throw Error("\"" + name + "\" is no name for code");
        }
        // Different keys can meet in one identifier: "text:a_b:c" and "text:a:b_c" both become
        // `a_b_c_text`.
        if (!taken_.insert(name).second) throw Error("\"" + name + "\" stands for two things");
        return name;
    }

private:
    std::set<std::string> taken_;
};

/// "text:button:close" becomes `button_close_text`.
void listTexts(const std::string& file, const std::string& header, const std::string& source) {
    std::string declared, defined;
    Identifiers identifiers;
    for (const Ref<XmlElement>& element : read(file)->all("key")) {
        const std::string* code = element->attribute("code");
        // Texts without the mark are passed over before their names are checked, so their keys may
        // have any form.
        if (!code || *code != "true") continue;
        const std::string key = element->attribute("name") ? *element->attribute("name") : "";
        const size_t first = key.find(':');
        const size_t second = key.find(':', first + 1);
        // This one test also catches a key without any colon. `first` is then npos, adding 1 wraps
        // it to 0, and the second search runs over the whole key and finds nothing either.
        if (second == std::string::npos) throw Error("\"" + key + "\" has too few parts");
        const std::string kind = key.substr(0, first);
        const std::string window = key.substr(first + 1, second - first - 1);
        // Takes all that follows the second colon. A third colon would end up in the identifier
        // and be refused there.
        const std::string part = key.substr(second + 1);
        const std::string name = identifiers.of(window + '_' + part + '_' + kind);
        declared += "    static Text " + name + "(model::text::TextStorage& texts);\n";
        // The three parts go into string literals without escaping. That works because `of` has
        // already thrown on quotes and backslashes. The order changes as well: the kind comes last
        // in the identifier but first in the call.
        defined += "Ui::Text Ui::" + name + "(model::text::TextStorage& texts) {\n    return " +
                   "texts.getText(\"" + kind + "\", {\"" + window + "\", \"" + part + "\"});\n}\n";
    }
    // Nothing is written before the loop has gone through all keys, so a bad key leaves both
    // generated files as they were.
    write(header,
          "#pragma once\n\n#include \"platform/core/object.h\"\n\n"
          "namespace model::text {\nclass ITextItem;\nclass TextStorage;\n}\n\n"
          "namespace data {\n\n/// The texts of the interface that code names itself, each as a "
          "new live "
          "text.\n"
          "struct Ui {\n    using Text = Ref<model::text::ITextItem>;\n\n" +
              declared + "};\n\n}  // namespace data\n");
    // The source includes its header as "data/ui.h", so the HEADER path given to the tool has to
    // be found under that name when the result is compiled.
    write(source,
          "#include \"data/ui.h\"\n\n#include \"datafiles/model/text/text_storage.h\"\n\nnamespace "
          "data {\n\n" +
              defined + "\n}  // namespace data\n");
}

/// The names of all elements of that tag, in document order. One that stands there for several
/// platforms counts once.
void collect(const XmlElement& element, const std::string& tag, std::vector<std::string>& names) {
    const std::string* name = element.name == tag ? element.attribute("name") : nullptr;
    // Searches the vector instead of keeping a set, which would lose the order. The names that
    // were there at the start count as well, so a fixed name isn't added again.
    if (name && std::find(names.begin(), names.end(), *name) == names.end()) {
        names.push_back(*name);
    }
    // Goes down from matching elements, too, so nested ones are found. A parent's name comes
    // before those of its children.
    for (const Ref<XmlElement>& child : element.children) collect(*child, tag, names);
}

// `names` arrives with the fixed ones and is taken by value, so that the names from the file can
// be appended. This puts the fixed ones first and keeps them when the file lacks them.
void listIds(const std::string& list, const std::string& file, const std::string& tag,
             const std::string& header, std::vector<std::string> names) {
    collect(*read(file), tag, names);
    std::string constants;
    Identifiers identifiers;
    for (const std::string& name : names) {
        // Identifier and value are the same text, so a name that isn't fit for code stops the run
        // instead of being altered. A name that stands twice among the fixed ones stops it as
        // well, because collect compares just what it adds itself.
        constants +=
            "    static constexpr const char* " + identifiers.of(name) + " = \"" + name + "\";\n";
    }
    write(header, "#pragma once\n\nnamespace data {\n\nstruct " + list + " {\n" + constants +
                      "};\n\n}  // namespace data\n");
}

// Splits at any white space, so several names may share a line. A file that can't be opened is an
// error, while an empty one gives no names.
std::vector<std::string> wordsOf(const std::string& path) {
    std::ifstream file(path);
    if (!file) throw Error("can't read " + path);
    return {std::istream_iterator<std::string>(file), {}};
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> given(arguments + 1, arguments + count);
    const bool texts = given.size() == 4 && given[0] == "texts";
    // The sixth word, the file of fixed names, may be left out.
    const bool ids = (given.size() == 5 || given.size() == 6) && given[0] == "ids";
    if (!texts && !ids) {
        std::cerr << "names texts FILE HEADER SOURCE | names ids CLASS FILE TAG HEADER [FIXED]\n";
        // A wrong call ends with 2, a failure while reading or writing with 1, so that a build
        // script can tell them apart.
        return 2;
    }
    try {
        if (texts) {
            listTexts(given[1], given[2], given[3]);
        } else {
            listIds(given[1], given[2], given[3], given[4],
                    given.size() == 6 ? wordsOf(given[5]) : std::vector<std::string>());
        }
    } catch (const std::exception& error) {
        // The data file is the second word after `texts`, but the third after `ids`, where the
        // class comes before it.
        std::cerr << given[texts ? 1 : 2] << ": " << error.what() << '\n';
        return 1;
    }
}
