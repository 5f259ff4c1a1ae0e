#pragma once

#include <string>
#include <variant>
#include <vector>

#include "editor/package.h"
#include "match3/components/game_component.h"
#include "match3/tasks/game_task_asset.h"
#include "platform/controls/grouped_list.h"
#include "platform/display/images.h"

namespace view::match3Editor {

/// One variant of a kind of board object: "ice2".
struct PaletteId {
    GameComponentType type;
    std::string id;
};

/// A goal that a level can have: "collectItems" of "item3".
struct TaskId {
    GameTaskType type;
    std::string id;
};

using PaletteGroups = std::vector<GroupedList::Group>;

/// An entry of the editor's lists: something to put on the board, something that lies on a cell, a
/// goal, or a filter with the groups that it shows.
class ListPanelItem final : public virtual Object {
public:
    using Target = std::variant<GameCellType, GameItemType, PaletteId, Ref<GameComponent>, TaskId,
                                PaletteGroups>;

    ListPanelItem(std::string text, Ref<Texture> thumbnail, Target target)
        : text_(std::move(text)), thumbnail_(std::move(thumbnail)), target_(std::move(target)) {}

    /// The caption of a filter; for everything else, the id of the thing in its picture.
    const std::string& text() const { return text_; }
    const Ref<Texture>& thumbnail() const { return thumbnail_; }
    /// Null when it stands for another kind of thing.
    template <class T>
    const T* target() const {
        return std::get_if<T>(&target_);
    }

    std::string toString() const override { return text_; }

private:
    const std::string text_;
    const Ref<Texture> thumbnail_;
    const Target target_;
};

/// Shows an entry as its picture, in the middle of a tile.
class PanelGroupedListItemRenderer final : public ListRow {
public:
    void init() override;
    void setData(const Value& data) override;
    void setSelected(bool selected) override;

private:
    Ref<Quad> tile_;
    const Ref<Image> icon_ = make<Image>();
};

/// A list of such tiles.
class PicturePanel : public GroupedList {
public:
    void init() override;

    /// Null when none is selected.
    ListPanelItem* selectedEntry() const { return selectedItem().object<ListPanelItem>(); }

protected:
    /// Lays them side by side, where the usual way is to fill line after line.
    void layOutInOneRow();
};

}  // namespace view::match3Editor
