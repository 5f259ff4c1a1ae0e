/*
 * Fills the editor's picture lists: the palette with its filters, the goals, and the contents of
 * one cell. The palette builds its groups once, in its constructor, and keeps them as targets of
 * filter entries; choosing a filter and showing its groups is left to the owner. The goals are
 * loaded in `init`, while the cell's list is rebuilt at each call and has to be refreshed when the
 * cell changes.
 */
#include "editor/view/match3Editor/panels/palette_panels.h"

#include <algorithm>

#include "editor/view/match3Editor/panels/cell_editing.h"
#include "match3/field/game_cell.h"
#include "match3/tasks/game_task_specification.h"

namespace view::match3Editor {
namespace {

using Group = GroupedList::Group;

// Sorted by name, so the order in the lists doesn't depend on the enum's values.
template <class Kind>
std::vector<Kind> kindsByName() {
    std::vector<Kind> kinds;
    for (const auto& each : Names<Kind>::all) kinds.push_back(each.value);
    std::ranges::sort(kinds, {}, [](Kind each) { return nameOf(each); });
    return kinds;
}

Ref<ListPanelItem> itemEntry(GameItemType item, const Match3EditorResourceManager& pictures) {
    const std::string name(nameOf(item));
    return make<ListPanelItem>(name, pictures.findTexture(name), item);
}

Group cellsGroup(const Match3EditorResourceManager& pictures) {
    const auto entry = [](GameCellType type, Ref<Texture> picture) {
        return make<ListPanelItem>(std::string(nameOf(type)), std::move(picture), type);
    };
    return {"cells",
            {entry(GameCellType::ITEM, pictures.findTexture("cell")),
             entry(GameCellType::NONE, pictures.editorCellNoneTexture()),
             entry(GameCellType::PORTAL_IN, pictures.editorCellGeneratorTexture())}};
}

Group itemsGroup(const Match3EditorResourceManager& pictures) {
    Group group{"items", {itemEntry(GameItemType::SOME, pictures)}};
    for (const GameItemType each : realItems)
        group.children.emplace_back(itemEntry(each, pictures));
    return group;
}

Group objectsGroup(GameComponentType type, const Match3EditorResourceManager& pictures) {
    Group group{std::string(nameOf(type)), {}};
    for (const std::string& id : allInnerTypeIDs(type)) {
        // Variants without a picture are left out, so a group can end up empty; its filter is made
        // all the same.
        if (const Ref<Texture> picture = pictures.findTexture(id)) {
            group.children.emplace_back(make<ListPanelItem>(id, picture, PaletteId{type, id}));
        }
    }
    return group;
}

Value filterEntry(std::string caption, PaletteGroups groups) {
    return make<ListPanelItem>(std::move(caption), nullptr, std::move(groups));
}

}  // namespace

GameObjectsPalettePanel::GameObjectsPalettePanel(const Match3EditorResourceManager& pictures) {
    PaletteGroups all = {cellsGroup(pictures), itemsGroup(pictures)};
    for (const GameComponentType type : kindsByName<GameComponentType>()) {
        all.push_back(objectsGroup(type, pictures));
        // Each filter gets its own copy of the group, so it doesn't matter that `all` goes on
        // growing.
        filters_.push_back(filterEntry(
            format("%s (%s)", specificationOf(type).description, nameOf(type)), {all.back()}));
    }
    std::ranges::sort(filters_, {}, &Value::toText);
    // Inserted after the sorting, so that these three stay in front and the kinds of objects start
    // at index 3. The first two groups of `all` are the cells and the items.
    filters_.insert(filters_.begin(),
                    {filterEntry("Все", all), filterEntry("Типы ячеек (cells)", {all[0]}),
                     filterEntry("Ягоды (items)", {all[1]})});
}

void TaskPalettePanel::init() {
    PicturePanel::init();
    layOutInOneRow();
    Group goals;
    for (const GameTaskType type : kindsByName<GameTaskType>()) {
        std::vector<std::string> ids = specificationOf(type).getAllInnerIDs();
        std::ranges::sort(ids);
        for (const std::string& id : ids) {
            const Ref<games::BoardImage> icon = pictures_->getTaskImage(id);
            goals.children.emplace_back(make<ListPanelItem>(id, icon->texture(), TaskId{type, id}));
            // The icon is needed only for its texture, and is released once the entry has it.
            icon->release();
        }
    }
    setGroups({goals});
}

void CellContentPanel::init() {
    PicturePanel::init();
    layOutInOneRow();
}

void CellContentPanel::showContentForCell(const GameCell* cell) {
    setVisible(cell != nullptr);
    if (!cell) return setGroups({});
    Group content;
    size_t underItem = 0;
    for (const Ref<GameComponent>& each : cell->components()) {
        // A hidden object can't be taken off by itself, so it gets no entry; its grass stands for
        // both.
        if (isHidden(*each)) continue;
        // Counts the unbroken run of objects under the item, from the bottom. For floor, floor,
        // cover it stops at 2, and the item is inserted there: floor, floor, item, cover.
        const bool onFloor = underItem == content.children.size();
        if (onFloor && each->specification().isUnderGameItem) ++underItem;
        content.children.emplace_back(
            make<ListPanelItem>(each->id(), pictures_->findTexture(each->id()), each));
    }
    if (cell->hasItem()) {
        content.children.emplace(content.children.begin() + static_cast<ptrdiff_t>(underItem),
                                 itemEntry(cell->itemType(), *pictures_));
    }
    setGroups({content});
    // The last entry is the topmost one. For an empty cell this gives -1, which selects nothing.
    setSelectedIndex(numItems() - 1);
}

}  // namespace view::match3Editor
