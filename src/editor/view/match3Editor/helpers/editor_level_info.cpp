/*
 * Keeps a level as an XML document and derives from it the asset, the size and the moves. A
 * document comes from a file, from generateField or, on undo, from loadFromString; the setters
 * then change its elements in place. Reading a text finishes everything that can fail before it
 * touches a member. The level counts as new until it has an asset, and that decides whether its
 * folder can change and whether a change of moves is announced for undo.
 */
#include "editor/view/match3Editor/helpers/editor_level_info.h"

#include <algorithm>

#include "editor/notify/editor/editor_signals.h"
#include "match3/assets/xml/games/level_file.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/field/game_field.h"

namespace view::match3Editor {
namespace {

Ref<XmlElement> parseLevel(const std::string& text) {
    Ref<XmlElement> document = XmlElement::parse(text);
    if (!document) throw DataError("The file is empty");
    return document;
}

/// A draft needn't be playable, but its board must be whole.
void checkCanBeShown(const LevelAsset& level) {
    if (level.cells.empty()) throw DataError("The level has no cells");
    const auto board = make<GameField>();
    board->generateCells(level);
    checkMulticellComponents(*board);
}

/// The comments that stand before the root element, a line for each.
std::string headingOf(const std::string& text) {
    // For a text that starts with an XML declaration, then a comment and then the root, the result
    // is that comment and a line break. Declarations are passed over, and any other tag ends the
    // search.
    std::string heading;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at)) {
        const bool comment = text.compare(at, 4, "<!--") == 0;
        if (!comment && text.compare(at, 2, "<?") != 0) break;
        const size_t end = text.find(comment ? "-->" : "?>", at);
        if (comment) heading += text.substr(at, end - at) + "-->\n";
        // Goes on from the closing mark, so a '<' inside a comment isn't taken for a tag.
        at = end;
    }
    return heading;
}

}  // namespace

EditorLevelInfo::EditorLevelInfo(Inject in, Ref<model::gameLevels::LevelId> levelId)
    : root_(in), beforeChange_(in), levelId_(std::move(levelId)) {}

// ---- Its file.

void EditorLevelInfo::setLevelIndex(int index) {
    // Makes a new LevelId and leaves the old one alone, so whoever still holds that keeps the old
    // index.
    levelId_ = make<model::gameLevels::LevelId>(index, fileFullPath());
    notify("fileName", fileName());
}

void EditorLevelInfo::setFileFullPath(const std::string& folder) {
    if (!isNew()) return;
    levelId_->setFileFullPath(folder);
    notify("fileFullPath", folder);
}

void EditorLevelInfo::readFile(const std::string& text) {
    const Ref<XmlElement> document = parseLevel(text);
    const Ref<LevelAsset> asset = assetOf(*document);
    checkCanBeShown(*asset);
    // Members are set only from here on, as each step above may throw and must then leave the
    // level as it was.
    document_ = document;
    heading_ = headingOf(text);
    setLevelAsset(asset);
}

// ---- How far it has come.

void EditorLevelInfo::setLevelAsset(Ref<LevelAsset> asset) {
    // Null makes the level new again, but leaves its size and moves as they were.
    levelAsset_ = std::move(asset);
    if (levelAsset_) takeFigures(*levelAsset_);
}

void EditorLevelInfo::takeFigures(const LevelAsset& asset) {
    rowCount_ = asset.rowCount;
    columnCount_ = asset.columnCount;
    movesLimit_ = asset.movesLimit;
}

void EditorLevelInfo::generateField() {
    document_ = make<XmlElement>("Level");
    document_->setAttribute("movesLimit", std::to_string(movesLimit_));
    document_->append(getDefaultGeneratorPattern());
    for (int row = 0; row < rowCount_; ++row) {
        // The top row gets PORTAL_IN and the others ITEM: 9 rows of 11 columns make 11 portals
        // above 88 item cells.
        const std::string type(nameOf(row == 0 ? GameCellType::PORTAL_IN : GameCellType::ITEM));
        XmlElement& cells = document_->append("Row");
        for (int column = 0; column < columnCount_; ++column) {
            cells.append("Cell").setAttribute("type", type);
        }
    }
    // Reads the finished document back, so document_ must be complete by now. From here on the
    // level is no longer new.
    setLevelAsset(getLevelAssetFromXML());
}

// ---- What it says.

void EditorLevelInfo::setMovesLimit(int moves) {
    // Sent before anything changes, so that the saved state has the old number. Setting the same
    // number again makes no undo step.
    if (moves != movesLimit_ && !isNew()) beforeChange_->call();
    movesLimit_ = moves;
    // Without a document the number waits in movesLimit_ until generateField writes it.
    if (document_) document_->setAttribute("movesLimit", std::to_string(moves));
    notify("movesLimit", moves);
}

void EditorLevelInfo::setGeneratorPatterns(const XmlElement::List& patterns) {
    replace("GeneratorPattern", patterns);
    // The patterns take the place of a generator that the level had of its own.
    if (const XmlElement* own = document_->first("Generator")) document_->remove(own);
}

Ref<XmlElement> EditorLevelInfo::getDefaultGeneratorPattern() {
    const auto pattern = make<XmlElement>("GeneratorPattern");
    // Five colours.
    pattern->setAttribute("id", "11");
    pattern->setAttribute("attemptCount", "1");
    return pattern;
}

void EditorLevelInfo::setInnerLevelXML(const XmlElement& board) {
    // A document without rows is left alone; this only exchanges rows that are there.
    if (document_->first("Row")) replace("Row", board.all("Row"));
}

XmlElement::List EditorLevelInfo::all(std::string_view name) const {
    return document_ ? document_->all(name) : XmlElement::List();
}

/// The new ones stand where the first old one stood, or else after the first row.
void EditorLevelInfo::replace(std::string_view name, const XmlElement::List& elements) {
    // Given Task, Pattern, Pattern, Row, replacing the patterns puts the new ones at index 1,
    // between Task and Row. If there was none, they go to index 1 of Row, Row. Without a Row,
    // placeOf returns the number of children, and the minimum keeps the place at the end. An empty
    // list just removes the old ones.
    XmlElement::List& children = document_->children;
    const auto placeOf = [&](std::string_view wanted) {
        return std::ranges::find_if(children,
                                    [&](const auto& each) { return each->name == wanted; }) -
               children.begin();
    };
    // Copied before the removal, and so that later changes to the caller's elements don't reach
    // the document.
    XmlElement::List copies;
    for (const Ref<XmlElement>& each : elements) copies.push_back(each->copy());
    // Found while the old elements still stand. It stays right after removeAll, since none of them
    // comes before it.
    const auto place =
        document_->first(name) ? placeOf(name) : std::min(placeOf("Row") + 1, std::ssize(children));
    document_->removeAll(name);
    children.insert(children.begin() + place, copies.begin(), copies.end());
}

// ---- The document as a whole.

void EditorLevelInfo::loadFromString(const std::string& text) {
    const Ref<XmlElement> document = parseLevel(text);
    // Reading the asset may throw, so the document is exchanged only afterwards. levelAsset_ and
    // the heading stay those of the opened level.
    takeFigures(*assetOf(*document));
    document_ = document;
}

const PropertyTable* EditorLevelInfo::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&EditorLevelInfo::movesLimit>("movesLimit")
                                           .add<&EditorLevelInfo::fileFullPath>("fileFullPath")
                                           .add<&EditorLevelInfo::fileName>("fileName");
    return &table;
}

Ref<LevelAsset> EditorLevelInfo::assetOf(XmlElement& document) const {
    // Each asset in this class is read here, as a draft, so files, new boards and undone states
    // meet the same rules.
    return root_->read<LevelFile>(fileName(), document, levelId_->id(), LevelFile::Purpose::DRAFT)
        ->level();
}

}  // namespace view::match3Editor
