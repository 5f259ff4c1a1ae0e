#pragma once

#include <string>

#include "board/model/gameLevels/level_id.h"
#include "editor/package.h"
#include "match3/level/level_asset.h"
#include "platform/core/encoding/xml.h"
#include "platform/core/injector.h"
#include "utils/binding/notify_property_changed.h"

namespace assets {
class AssetEnvironmentRoot;
}
namespace notify {
class NtfSaveCurrentLevelStateRequest;
}

namespace view::match3Editor {

/// One level in the editor: its file, and the document that is saved into it. What the editor has
/// no controls for stays in the document as it was read.
///
/// Tells of "movesLimit", "fileFullPath" and "fileName".
class EditorLevelInfo final : public ObservableObject {
public:
    /// What the game's screen has room for.
    static constexpr int maxRowCount = 9;
    static constexpr int maxColumnCount = 11;

    EditorLevelInfo(Inject in, Ref<model::gameLevels::LevelId> levelId);

    // ---- Its file.

    const Ref<model::gameLevels::LevelId>& levelId() const { return levelId_; }
    void setLevelIndex(int index);
    /// The folder. Only a new level can be moved.
    std::string fileFullPath() const { return levelId_->fileFullPath(); }
    void setFileFullPath(const std::string& folder);
    std::string fileName() const { return levelId_->fileName(); }
    std::string fileFullName() const { return levelId_->fileFullName(); }

    /// Takes all that a file says. A text that is no level is a `DataError`, and changes nothing.
    void readFile(const std::string& text);
    /// The document, under the comment that stood at the top of the file.
    std::string fileText() const { return heading_ + getLevelXMLString() + "\n"; }

    // ---- How far it has come.

    /// Whether the level has neither been read nor made yet.
    bool isNew() const { return !levelAsset_; }
    bool isClone() const { return isNew() && document_; }
    /// The level as it was when it was opened.
    const Ref<LevelAsset>& levelAsset() const { return levelAsset_; }
    /// Also takes the size and the moves of the asset, which must be that of the document.
    void setLevelAsset(Ref<LevelAsset> asset);
    /// Makes the document of an empty board, into whose first row the items fall.
    void generateField();

    // ---- What it says.

    int rowCount() const { return rowCount_; }
    void setRowCount(int count) { rowCount_ = count; }
    int columnCount() const { return columnCount_; }
    void setColumnCount(int count) { columnCount_ = count; }
    int movesLimit() const { return movesLimit_; }
    /// Can be undone, unless the level is new.
    void setMovesLimit(int moves);

    // The lists are the document's own elements: change copies, and set those. Whoever sets them
    // sends `NtfSaveCurrentLevelStateRequest` first.
    XmlElement::List generatorPatternsXMLList() const { return all("GeneratorPattern"); }
    void setGeneratorPatterns(const XmlElement::List& patterns);
    static Ref<XmlElement> getDefaultGeneratorPattern();
    XmlElement::List tasksXMLList() const { return all("Task"); }
    void setTasks(const XmlElement::List& tasks) { replace("Task", tasks); }
    /// Takes the rows of a board.
    void setInnerLevelXML(const XmlElement& board);

    // ---- The document as a whole.

    std::string getLevelXMLString() const { return document_->toString(); }
    void loadFromString(const std::string& text);
    /// The level as the document tells it now, be it playable or not.
    Ref<LevelAsset> getLevelAssetFromXML() const { return assetOf(*document_); }

    const PropertyTable* properties() const override;

private:
    void takeFigures(const LevelAsset& asset);
    XmlElement::List all(std::string_view name) const;
    void replace(std::string_view name, const XmlElement::List& elements);
    Ref<LevelAsset> assetOf(XmlElement& document) const;

    Ref<assets::AssetEnvironmentRoot> root_;
    Ref<notify::NtfSaveCurrentLevelStateRequest> beforeChange_;

    Ref<model::gameLevels::LevelId> levelId_;
    std::string heading_;
    Ref<XmlElement> document_;
    Ref<LevelAsset> levelAsset_;
    int rowCount_ = maxRowCount;
    int columnCount_ = maxColumnCount;
    int movesLimit_ = 25;
};

using IEditorLevelInfo = EditorLevelInfo;

}  // namespace view::match3Editor
