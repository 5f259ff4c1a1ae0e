/*
 * Draws entries of the editor's lists as picture tiles and arranges them in a scrolling list. The
 * list makes a renderer for each row, hands it an entry through `setData`, and the tile's colour
 * shows the selection. By default tiles fill line after line and scroll vertically; a derived
 * panel can switch to a single row.
 */
#include "editor/view/match3Editor/panels/list_panel_item.h"

#include <algorithm>

#include "platform/controls/control_style.h"

namespace view::match3Editor {
namespace {

constexpr Point TILE{120, 110};
constexpr double TILE_ICON = 100;
constexpr double TILE_GAP = 9;
constexpr double TILE_MARGIN = 10;
/// Ice and webs are white: they wouldn't show on paper.
constexpr uint32_t TILE_COLOR = 0xDCCDA8;

}  // namespace

void PanelGroupedListItemRenderer::init() {
    tile_ = make<Quad>(1, 1, TILE_COLOR);
    setBackgroundSkin(tile_);
    setWidth(TILE.x);
    setHeight(TILE.y);
    addChild(icon_);
    on<TouchEvent>(this, [this](TouchEvent& event) {
        const Touch* ended = event.touch(this, Touch::Phase::Ended);
        if (ended && ended->tapCount > 0) trigger();
    });
}

void PanelGroupedListItemRenderer::setData(const Value& data) {
    ListRow::setData(data);
    const auto* entry = data.object<ListPanelItem>();
    const Ref<Texture> picture = entry ? entry->thumbnail() : nullptr;
    icon_->setVisible(picture != nullptr);
    if (!picture) return;
    icon_->setTexture(picture);
    icon_->readjustSize();
    // The longer side becomes 100: a 200 by 50 picture gets the scale 0.5 and shows as 100 by 25.
    icon_->setScale(TILE_ICON / std::max(picture->width(), picture->height()));
    icon_->alignPivot();
    icon_->setPosition(TILE.x / 2, TILE.y / 2);
}

void PanelGroupedListItemRenderer::setSelected(bool selected) {
    ListRow::setSelected(selected);
    tile_->setColor(selected ? ControlStyle::current().chosenColor : TILE_COLOR);
}

void PicturePanel::init() {
    GroupedList::init();
    setItemRowMaker([] { return make<PanelGroupedListItemRenderer>(); });
    const auto lines = make<FlowLayout>();
    lines->setGap(TILE_GAP);
    lines->setPadding(TILE_MARGIN);
    setLayout(lines);
    setHorizontalPolicy(Policy::Off);
    // One wheel step passes two lines of tiles: 2 * (110 + 9) = 238.
    setWheelStep(2 * (TILE.y + TILE_GAP));
    setLayoutData({.left = 0, .right = 0, .top = 0, .bottom = 0});
}

// Call it after `PicturePanel::init`, which would otherwise put back the layout in lines and turn
// horizontal scrolling off.
void PicturePanel::layOutInOneRow() {
    const auto row = make<HorizontalLayout>();
    row->setGap(TILE_GAP);
    row->setPadding(TILE_MARGIN);
    setLayout(row);
    setHorizontalPolicy(Policy::Auto);
    setVerticalPolicy(Policy::Off);
}

}  // namespace view::match3Editor
