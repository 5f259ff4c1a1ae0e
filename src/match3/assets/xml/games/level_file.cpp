#include "match3/assets/xml/games/level_file.h"

#include <charconv>

#include "match3/assets/xml/games/game_component_asset.h"
#include "match3/assets/xml/games/game_task_file.h"
#include "match3/assets/xml/games/generator_patterns.h"
#include "match3/assets/xml/games/record_list.h"
#include "match3/level/level_check.h"

namespace match3 {
namespace {

/// "25 moves" are 25; a text that doesn't begin with a number is 0.
int leadingInt(const std::string& text) {
    int number = 0;
    const size_t start = std::min(text.find_first_not_of(" \t\r\n"), text.size());
    std::from_chars(text.data() + start, text.data() + text.size(), number);
    return number;
}

/// A `Cell` element.
struct CellRecord final : assets::AssetItem {
    CellRecord(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element) {
        for (const auto& each : getAssetsList<GameComponentAsset>("GameComponent")) {
            cell.gameComponents.push_back(each->params());
        }
        if (element.attribute("type")) cell.type = parse<GameCellType>(getAttrubute("type"));
        if (element.attribute("itemType")) {
            cell.itemType = parse(getAttrubute("itemType"), GameItemType::SOME);
        }
    }
    GameCellAsset cell;
};

/// A `Row` element.
struct RowRecord final : assets::AssetItem {
    RowRecord(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          cells(make<RecordList<CellRecord>>(*this, element, "Cell")) {}
    Ref<RecordList<CellRecord>> cells;
};

/// A `GeneratorPattern` element.
struct PatternRecord final : assets::AssetItem {
    PatternRecord(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          pattern{leadingInt(getAttrubute("id")), leadingInt(getAttrubute("attemptCount", "1"))} {}
    LevelGeneratorPatternAsset pattern;
};

}  // namespace

LevelFile::LevelFile(assets::IAssetsContainer& container, XmlElement& document, std::string levelId,
                     Purpose purpose)
    : AssetItem(container, document) {
    level_->logger = &env();
    level_->id = std::move(levelId);
    readRows();
    level_->movesLimit = leadingInt(getAttrubute("movesLimit", "25"));
    const auto patterns = make<RecordList<PatternRecord>>(*this, document, "GeneratorPattern");
    for (const auto& each : patterns->list()) level_->generatorPatterns.push_back(each->pattern);
    readGenerator();
    const auto tasks = make<RecordList<GameTaskFile>>(*this, document, "Task");
    for (const auto& each : tasks->list()) level_->tasks.push_back(each->task());
    if (purpose == Purpose::PLAY) checkLevel(*level_);
}

void LevelFile::readGenerator() {
    // Without a name the element is a leftover that nobody plays.
    const std::string kind = getFirstAssetItemAttr("Generator", "name", "");
    if (kind.empty()) return;
    parse<GameGeneratorType>(kind);
    const auto generator = getFirstAssetItem<ProbabilitiesGeneratorAsset>("Generator");
    // Patterns for the player's ranks take the place of the file's own generator.
    if (level_->generatorPatterns.empty()) level_->generator = generator->pattern();
}

void LevelFile::readRows() {
    const auto rows = make<RecordList<RowRecord>>(*this, element(), "Row");
    level_->rowCount = rows->size();
    level_->columnCount = rows->empty() ? 0 : rows->list().front()->cells->size();
    for (const Ref<RowRecord>& row : rows->list()) {
        if (row->cells->size() != level_->columnCount) {
            env().fail(format("%s:: Некорректное число ячеек в 0-ой или %s-ой строках.",
                              "match3::LevelAsset", rows->getAssetIndex(row.get())));
        }
        for (const Ref<CellRecord>& each : row->cells->list()) level_->cells.push_back(each->cell);
    }
}

}  // namespace match3
