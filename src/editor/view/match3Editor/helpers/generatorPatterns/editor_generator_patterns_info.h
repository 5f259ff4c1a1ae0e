#pragma once

#include <string>

#include "editor/package.h"
#include "match3/assets/xml/games/generator_patterns.h"
#include "platform/core/encoding/xml.h"
#include "platform/core/injector.h"

namespace view::match3Editor {

/// The one file of generator patterns that all levels in the editor share, as it was last read or
/// saved.
class EditorGeneratorPatternsInfo final : public virtual Object {
public:
    static constexpr const char* fileName = "generator_patterns.xml";
    /// The longest line of like items that a step has a weight for.
    static constexpr int maxItemCount = 7;

    explicit EditorGeneratorPatternsInfo(Inject in) : root_(in) {}

    /// The folder.
    const std::string& fileFullPath() const { return folder_; }
    void setFileFullPath(std::string folder) { folder_ = std::move(folder); }
    std::string fileFullName() const { return folder_ + "/" + fileName; }

    bool isLoaded() const { return document_ != nullptr; }
    /// The first of that id, or null.
    XmlElement* getGeneratorPatternByID(int id) const;
    /// A malformed text is a `DataError`, and changes nothing. An empty one has no patterns.
    void loadFromXMLString(std::string_view text);

    // ---- Only when it is loaded.

    const XmlElement& generatorPatternsXML() const { return *document_; }
    std::string getXMLString() const { return document_->toString(); }
    /// Read anew at each call.
    Ref<GeneratorPatternAssetList> generatorPatternAssetList() const;

    // ---- How new elements look at first.

    static Ref<XmlElement> getRootXML() { return make<XmlElement>("data"); }
    static Ref<XmlElement> getDefaultGeneratorPattern(int id);
    /// The first step fills the board, and must leave no matches on it.
    static Ref<XmlElement> getDefaultGeneratorStep(bool first);

private:
    Ref<assets::AssetEnvironmentRoot> root_;
    std::string folder_;
    Ref<XmlElement> document_;
};

using IEditorGeneratorPatternsInfo = EditorGeneratorPatternsInfo;

}  // namespace view::match3Editor
