#pragma once

#include <map>

#include "board/field/game_field_view.h"
#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/fieldView/match3_editor_resource_manager.h"
#include "screens/assets/ui/inputs.h"

namespace view::match3Editor {

class EditorGameFieldView;

/// A cell as the designer sees it: with a faint mark where it is a hole, an arrow where items come
/// in, a frame while it is selected, and a number at each of its portals.
class EditorCellView final : public games::GameCellView {
public:
    EditorCellView(EditorGameFieldView& board, GameCell& cell, const Point& place);
    void init() override;

    /// Lies under the whole board. It alone takes the cell's touches, so that they mean this cell
    /// even where the picture of a chest or a clover reaches into it.
    const Ref<games::TouchableView>& bottomCellView() const { return bottom_; }
    /// Lies above the whole board.
    const Ref<Container>& topCellView() const { return top_; }

    /// Makes the field for a portal's number, in the middle of the side on which the portal opens.
    Ref<assets::IntInputField> createPortalIdTextInput(const Portal& portal);
    assets::IntInputField& getPortalIdTextInput(const std::string& componentId) const {
        return *portalIds_.at(componentId);
    }

    void setSelected(bool selected) override { frame_->setVisible(selected); }
    void setEnabled(bool enabled) override { bottom_->setEnabled(enabled); }
    void release() override;

private:
    void mark(Container& layer, Ref<games::BoardImage> picture);

    EditorGameFieldView& editorBoard_;
    const Ref<games::TouchableView> bottom_ = make<games::TouchableView>();
    const Ref<Container> top_ = make<Container>();
    Ref<games::BoardImage> frame_;
    std::vector<Ref<games::BoardImage>> marks_;
    std::map<std::string, Ref<assets::IntInputField>> portalIds_;
};

using IGameEditorCellView = EditorCellView;

/// The game's board, standing still. It is built anew after each change, stands in the middle of
/// its parent, and shrinks where that is too small for it.
class EditorGameFieldView final : public games::GameFieldView {
public:
    EditorGameFieldView(Inject in, Ref<GameField> board);
    void init() override;

    Match3EditorResourceManager& marks() const { return *marks_; }
    notify::NtfPortalIdInputTextFocusOut& portalIdWritten() const { return *portalIdWritten_; }
    EditorCellView& editorCellView(const GameCell& cell) const {
        return dynamic_cast<EditorCellView&>(getCellView(cell));
    }

    void redraw();
    void create(bool gameObjectsVisible) override;
    void release() override;

private:
    Ref<games::GameCellView> getCellViewInstance(GameCell& cell) override;
    void createCellView(GameCell& cell, bool gameObjectsVisible) override;
    void centre();

    const Ref<Match3EditorResourceManager> marks_;
    const Ref<notify::NtfPortalIdInputTextFocusOut> portalIdWritten_;
    const Ref<Container> bottomLayer_ = make<Container>();
    const Ref<Container> topLayer_ = make<Container>();
    const Ref<Container> inputsLayer_ = make<Container>();
    Slot resizes_;
};

}  // namespace view::match3Editor
