#include "editor/view/match3Editor/fieldView/editor_game_field_view.h"

#include <algorithm>

#include "match3/components/portal/portal.h"
#include "screens/utils/display/change_container.h"

namespace view::match3Editor {
namespace {

constexpr double HOLE_ALPHA = 0.25;
constexpr Point PORTAL_INPUT{84, 48};
constexpr double PORTAL_FONT_SIZE = 30;
/// Room around the cells, for the board's edges and the numbers of portals.
constexpr double BOARD_MARGIN = 36;

}  // namespace

// ---- A cell.

EditorCellView::EditorCellView(EditorGameFieldView& board, GameCell& cell, const Point& place)
    : GameCellView(board, cell, place), editorBoard_(board) {}

void EditorCellView::init() {
    GameCellView::init();
    Match3EditorResourceManager& pictures = editorBoard_.marks();

    mark(*bottom_, pictures.getEditorCellNoneImage());
    marks_.back()->setAlpha(cell().isGameCell() ? 0 : HOLE_ALPHA);
    bottom_->setPosition(cellPos());
    join(*bottom_);

    if (cell().isGeneratorPortal()) mark(*top_, pictures.getEditorCellGeneratorImage());
    frame_ = pictures.getEditorCellSelectedImage();
    frame_->setVisible(false);
    mark(*top_, frame_);
    top_->setPosition(cellPos());
}

void EditorCellView::mark(Container& layer, Ref<games::BoardImage> picture) {
    layer.addChild(picture);
    marks_.push_back(std::move(picture));
}

Ref<assets::IntInputField> EditorCellView::createPortalIdTextInput(const Portal& portal) {
    const auto input =
        make<assets::IntInputField>(PORTAL_INPUT.x, PORTAL_INPUT.y, PORTAL_FONT_SIZE);
    input->setHorizontalAlign(HorizontalAlign::Center);
    input->setText(std::to_string(portal.portalID()));
    input->defaultValue = portal.portalID();
    const MoveVector side = moveVector(portal.directionType());
    input->setPosition(x() + (editorBoard_.cellWidth() * (1 + side.columns) - PORTAL_INPUT.x) / 2,
                       y() + (editorBoard_.cellHeight() * (1 + side.rows) - PORTAL_INPUT.y) / 2);
    input->enterPressedSignal.add(this, [this] { editorBoard_.portalIdWritten().call(&cell()); });
    if (const auto twin = std::exchange(portalIds_[portal.id()], input))
        twin->removeFromParent(true);
    return input;
}

void EditorCellView::release() {
    for (const auto& [id, input] : portalIds_) {
        input->enterPressedSignal.removeAll();
        input->removeFromParent(true);
    }
    portalIds_.clear();
    GameCellView::release();
    for (const Ref<games::BoardImage>& each : std::exchange(marks_, {})) each->release();
    bottom_->release();
    top_->removeFromParent();
}

// ---- The board.

EditorGameFieldView::EditorGameFieldView(Inject in, Ref<GameField> board)
    : GameFieldView(std::move(board), in.get<games::IGameGuiResourceManager>(), nullptr,
                    in.get<games::IGameObjectViewPool>(), in.get<Match3Signals>()),
      marks_(in),
      portalIdWritten_(in) {}

void EditorGameFieldView::init() {
    GameFieldView::init();
    setIncludeInLayout(false);
    addChildAt(bottomLayer_, 0);
    addChild(topLayer_);
    addChild(inputsLayer_);
    rootContainer().setTouchable(false);
    topLayer_->setTouchable(false);
    setLocked(false);
}

void EditorGameFieldView::redraw() {
    release();
    create(true);
}

void EditorGameFieldView::create(bool gameObjectsVisible) {
    GameFieldView::create(gameObjectsVisible);
    centre();
    resizes_ = parent()->on(DisplayEvent::Type::Resize, this, [this] { centre(); });
}

void EditorGameFieldView::release() {
    resizes_.remove();
    GameFieldView::release();
}

Ref<games::GameCellView> EditorGameFieldView::getCellViewInstance(GameCell& cell) {
    return make<EditorCellView>(*this, cell, getCellPos(cell.rowIndex(), cell.columnIndex()));
}

void EditorGameFieldView::createCellView(GameCell& cell, bool gameObjectsVisible) {
    GameFieldView::createCellView(cell, gameObjectsVisible);
    EditorCellView& view = editorCellView(cell);
    bottomLayer_->addChild(view.bottomCellView());
    topLayer_->addChild(view.topCellView());
    if (auto* point = view.getComponentViewByName(nameOf(GameComponentType::GENERATOR_POINT))) {
        changeContainer(point, *view.topCellView());
    }
    for (const Ref<GameComponent>& each : cell.components()) {
        if (const Portal* portal = each->asPortal()) {
            inputsLayer_->addChild(view.createPortalIdTextInput(*portal));
        }
    }
}

void EditorGameFieldView::centre() {
    const Rectangle room = parent()->ownBounds();
    const Point size = getCellPos(gameField().rowCount(), gameField().columnCount());
    const double fitting = std::min(room.width / (size.x + 2 * BOARD_MARGIN),
                                    room.height / (size.y + 2 * BOARD_MARGIN));
    setScale(std::clamp(fitting, 0.1, 1.0));
    setPosition((room.width - size.x * scale()) / 2, (room.height - size.y * scale()) / 2);
}

}  // namespace view::match3Editor
