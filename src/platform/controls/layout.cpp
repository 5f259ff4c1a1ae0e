/*
 * Gives the items of a group or list their places, sizes some of them by the room there is, and
 * reports how large the view and the content are. Anchored items are settled in width first, then
 * in height. The box layouts go through `BoxLayout::layout`, which copies the items' bounds into
 * boxes, lets `arrange` place these by size alone, and moves the items to match. `LineLayout`
 * stretches its items before that step, because the boxes take their current sizes. The arithmetic
 * counts on an unset number staying unset, so a missing percentage ends as `FREE`.
 */
#include "platform/controls/layout.h"

#include <algorithm>
#include <cmath>

#include "platform/controls/layout_group.h"
#include "platform/display/words.h"

namespace {

constexpr double FREE = ViewPort::FREE;

double orZero(double number) {
    return isSet(number) ? number : 0;
}

/// One of the two directions, so that both follow the same rules.
struct Direction {
    // Pointers to members: `bounds.*direction.size` is the width with `ACROSS` and the height with
    // `DOWN`. Both constants are filled by position, so a new field has to go into both at the
    // same place.
    double Rectangle::*place;
    double Rectangle::*size;
    double LayoutData::*before;
    double LayoutData::*behind;
    double LayoutData::*center;
    double LayoutData::*percent;
    double ViewPort::*explicitSize;
};
constexpr Direction ACROSS = {
    &Rectangle::x,        &Rectangle::width,         &LayoutData::left,       &LayoutData::right,
    &LayoutData::centerX, &LayoutData::percentWidth, &ViewPort::explicitWidth};
constexpr Direction DOWN = {
    &Rectangle::y,        &Rectangle::height,         &LayoutData::top,         &LayoutData::bottom,
    &LayoutData::centerY, &LayoutData::percentHeight, &ViewPort::explicitHeight};

double sizeOf(const DisplayObject& item, const Direction& direction) {
    return item.parentBounds().*direction.size;
}

}  // namespace

// An explicit width wins even over the limits. Otherwise the minimum beats a smaller maximum: 100
// and 50 give 100. Raising the upper bound is needed because `std::clamp` is undefined when its
// bounds are crossed.
double ViewPort::widthFor(double contentWidth) const {
    if (isSet(explicitWidth)) return explicitWidth;
    return std::clamp(contentWidth, minWidth, std::max(minWidth, maxWidth));
}

double ViewPort::heightFor(double contentHeight) const {
    if (isSet(explicitHeight)) return explicitHeight;
    return std::clamp(contentHeight, minHeight, std::max(minHeight, maxHeight));
}

void placeAt(DisplayObject& object, double x, double y) {
    const Rectangle now = object.parentBounds();
    // Moves by the distance from the present bounds to the goal, which cancels the pivot. An
    // object at x 50 whose bounds begin at 30 goes to 20 when the goal is 0.
    object.setPosition(object.x() + x - now.x, object.y() + y - now.y);
}

void stretch(DisplayObject& object, double width, double height) {
    // A group gets both numbers, `FREE` included. Any other object keeps its present size where a
    // number is unset, even a size from an earlier pass.
    if (auto* group = dynamic_cast<LayoutGroup*>(&object)) {
        group->stretch(width, height);
        return;
    }
    if (isSet(width)) object.setWidth(width);
    if (isSet(height)) object.setHeight(height);
}

// ---- Anchors.

namespace {

/// The size that its `LayoutData` gives an item in a parent of size `room`; `FREE` when it keeps
/// its own.
double stretchedSize(const LayoutData& data, const Direction& direction, double room) {
    const double before = data.*direction.before, behind = data.*direction.behind;
    // Two edges win over a percentage: 10 and 20 in a room of 200 leave 170. A room too small for
    // both gives 0, not a negative size.
    if (isSet(before) && isSet(behind)) return std::max(room - before - behind, 0.0);
    // 50 percent of 200 is 100; an unset percentage leaves the whole product unset.
    return room * data.*direction.percent / 100;
}

/// How large a parent has to be for an item. A stretched group counts with the size that its
/// content needs; a stretched picture can't tell what it needs, and counts as nothing.
double neededRoom(const DisplayObject& item, const Direction& direction) {
    const LayoutData& data = item.layoutData();
    const double before = data.*direction.before, behind = data.*direction.behind;
    // The room of 0 is no real size. It only serves to ask whether the item is stretched at all.
    const bool stretched = isSet(stretchedSize(data, direction, 0));
    const bool plain = stretched && !dynamic_cast<const LayoutGroup*>(&item);
    const double size = plain ? 0 : sizeOf(item, direction);
    if (isSet(before) || isSet(behind)) return orZero(before) + size + orZero(behind);
    // The offset counts twice, because the room grows on both sides of the centre. A size of 50
    // with an offset of -20 needs 90, where the item begins at 20 - 20 = 0.
    if (isSet(data.*direction.center)) return size + 2 * std::abs(data.*direction.center);
    const Rectangle place = item.parentBounds();
    return place.*direction.place + size;
}

double neededRoom(const Layout::Items& items, const Direction& direction) {
    double room = 0;
    for (const DisplayObject* each : items) room = std::max(room, neededRoom(*each, direction));
    return room;
}

// The item must have its final size by now. The first setting that is found decides: near edge,
// far edge, centre. In a room of 200, an item of 50 goes to 130 when held 20 from the far edge,
// and to 85 with a centre offset of 10.
double placeIn(const DisplayObject& item, const Direction& direction, double room) {
    const LayoutData& data = item.layoutData();
    const Rectangle now = item.parentBounds();
    const double size = now.*direction.size;
    if (isSet(data.*direction.before)) return data.*direction.before;
    if (isSet(data.*direction.behind)) return room - data.*direction.behind - size;
    if (isSet(data.*direction.center)) return (room - size) / 2 + data.*direction.center;
    return now.*direction.place;
}

}  // namespace

Layout::Result AnchorLayout::layout(const Items& items, const ViewPort& port) {
    // Widths come first: the height of a text follows from its width.
    double width = port.explicitWidth;
    if (!isSet(width)) {
        // Frees the groups from the size of an earlier pass before they are measured.
        for (DisplayObject* each : items) stretch(*each, FREE, FREE);
        width = port.widthFor(neededRoom(items, ACROSS));
    }
    double height = port.explicitHeight;
    if (!isSet(height)) {
        // Heights are measured with the final widths in place, while the heights themselves are
        // still free.
        for (DisplayObject* each : items) {
            stretch(*each, stretchedSize(each->layoutData(), ACROSS, width), FREE);
        }
        height = port.heightFor(neededRoom(items, DOWN));
    }
    // Each item is stretched before it is placed, since `placeIn` reads its new size for the far
    // edge and the centre.
    for (DisplayObject* each : items) {
        stretch(*each, stretchedSize(each->layoutData(), ACROSS, width),
                stretchedSize(each->layoutData(), DOWN, height));
        placeAt(*each, placeIn(*each, ACROSS, width), placeIn(*each, DOWN, height));
    }
    // The content counts as large as the view, so items that stick out add nothing to it.
    return {width, height, width, height};
}

// ---- Boxes.

Layout::Result BoxLayout::layout(const Items& items, const ViewPort& port) {
    Boxes boxes;
    boxes.reserve(items.size());
    // Boxes and items belong together by index, so `arrange` must keep the number and the order of
    // the boxes.
    for (const DisplayObject* each : items) boxes.push_back(each->parentBounds());
    const Result result = arrange(boxes, port);
    // Only the places are taken over; a size that `arrange` changed would have no effect on the
    // item.
    for (size_t i = 0; i < items.size(); ++i) placeAt(*items[i], boxes[i].x, boxes[i].y);
    return result;
}

Layout::Result BoxLayout::around(double width, double height, const ViewPort& port) const {
    const double contentWidth = width + padding_.left + padding_.right;
    const double contentHeight = height + padding_.top + padding_.bottom;
    const double viewWidth = port.widthFor(contentWidth),
                 viewHeight = port.heightFor(contentHeight);
    // The content is never reported smaller than the view. A content of 120 with a maximum of 80
    // gives a view of 80 and a content of 120; with a minimum of 200 both are 200.
    return {viewWidth, viewHeight, std::max(contentWidth, viewWidth),
            std::max(contentHeight, viewHeight)};
}

namespace {

/// Left, centre and right put 0, 1/2 and all of the spare room before an item; so do top, middle
/// and bottom.
template <class Align>
double aligned(Align align, double left, bool scrollable) {
    // `left` is the spare room. Centred, 100 to spare puts 50 before the item. With -40, the item
    // begins at -20 and sticks out on both sides, but at 0 when it can be scrolled.
    return (scrollable ? std::max(left, 0.0) : left) * static_cast<int>(align) / 2;
}

}  // namespace

double BoxLayout::alignX(double size, double viewWidth, const ViewPort& port) const {
    // The margins are taken off before aligning. A size of 100 in a view of 200, with 10 on the
    // left and 30 on the right, has 60 to spare and begins at 40 when centred.
    const double room = viewWidth - padding_.left - padding_.right;
    return padding_.left + aligned(horizontalAlign_, room - size, port.scrollable);
}

double BoxLayout::alignY(double size, double viewHeight, const ViewPort& port) const {
    const double room = viewHeight - padding_.top - padding_.bottom;
    return padding_.top + aligned(verticalAlign_, room - size, port.scrollable);
}

// ---- Lines.

Layout::Result LineLayout::layout(const Items& items, const ViewPort& port) {
    const Direction& along = vertical_ ? DOWN : ACROSS;
    const Direction& aside = vertical_ ? ACROSS : DOWN;
    const Padding& margin = padding();
    // Here x is the sum of the margins along the line and y the sum across it, whichever way the
    // line runs.
    const Point margins = vertical_ ? Point{margin.top + margin.bottom, margin.left + margin.right}
                                    : Point{margin.left + margin.right, margin.top + margin.bottom};
    const auto give = [this](DisplayObject& item, double length, double breadth) {
        vertical_ ? stretch(item, breadth, length) : stretch(item, length, breadth);
    };

    // Items with a percentage share what the others leave, when the group has a size.
    double left = port.*along.explicitSize - margins.x -
                  gap() * static_cast<double>(std::max<size_t>(items.size(), 1) - 1);
    // `left` starts without margins and gaps: a row of 400 with margins of 10, a gap of 5 and
    // three items has 370. An item of 70 without a percentage brings it to 300. The item count is
    // raised to at least 1 because subtracting from an unsigned 0 would wrap.
    double shares = 0;
    bool elastic = false;
    for (DisplayObject* each : items) {
        const LayoutData& data = each->layoutData();
        const bool wide = isSet(data.*aside.percent), isLong = isSet(data.*along.percent);
        elastic |= wide || isLong;
        // Comes before the measuring below, so that a group without percentages counts with its
        // own length.
        if (!wide && !isLong) give(*each, FREE, FREE);
        if (isLong) {
            shares += data.*along.percent;
        } else {
            left -= sizeOf(*each, along);
        }
    }
    if (!elastic) return BoxLayout::layout(items, port);

    double breadth = port.*aside.explicitSize - margins.y;
    // Without a breadth of its own, the group takes that of its broadest item as the measure for
    // the percentages.
    if (!isSet(breadth)) {
        breadth = 0;
        for (DisplayObject* each : items) {
            if (isSet(each->layoutData().*aside.percent)) give(*each, FREE, FREE);
            const bool plain =
                isSet(each->layoutData().*aside.percent) && !dynamic_cast<LayoutGroup*>(each);
            // A plain object with a percentage is left out: `FREE` doesn't reset it, so it would
            // count with the breadth of an earlier pass.
            if (!plain) breadth = std::max(breadth, sizeOf(*each, aside));
        }
    }
    for (DisplayObject* each : items) {
        const LayoutData& data = each->layoutData();
        // With 300 left, shares of 50 and 50 get 150 each. Shares of 100 and 50 are divided by
        // their sum, which gives 200 and 100. A lone share of 50 gets 150 and the rest stays
        // empty.
        give(*each, std::max(left, 0.0) * data.*along.percent / std::max(shares, 100.0),
             breadth * data.*aside.percent / 100);
    }
    return BoxLayout::layout(items, port);
}

Layout::Result LineLayout::arrange(Boxes& boxes, const ViewPort& port) const {
    const Direction& along = vertical_ ? DOWN : ACROSS;
    const Direction& aside = vertical_ ? ACROSS : DOWN;
    // Starting at minus one gap cancels the gap that the loop adds before the first box: 30 and 40
    // with a gap of 5 make 75.
    double length = boxes.empty() ? 0 : -gap();
    double breadth = 0;
    for (const Rectangle& each : boxes) {
        length += gap() + each.*along.size;
        breadth = std::max(breadth, each.*aside.size);
    }
    const Result result = vertical_ ? around(breadth, length, port) : around(length, breadth, port);
    const double width = result.viewPortWidth, height = result.viewPortHeight;
    double place = vertical_ ? alignY(length, height, port) : alignX(length, width, port);
    for (Rectangle& each : boxes) {
        each.*along.place = place;
        // Across the line each box is aligned by its own size, not by that of the broadest one.
        each.*aside.place =
            vertical_ ? alignX(each.width, width, port) : alignY(each.height, height, port);
        place += gap() + each.*along.size;
    }
    return result;
}

Layout::Result SpinnerLayout::arrange(Boxes& boxes, const ViewPort& port) const {
    Result result = LineLayout::arrange(boxes, port);
    // `front` and `back` need at least one box.
    if (boxes.empty()) return result;
    const double view = result.viewPortWidth;
    // Counted from where the first box stands now, so the horizontal alignment cancels out. In a
    // view of 300, a first box of 100 ends up at 100.
    const double before = (view - boxes.front().width) / 2 - boxes.front().x;
    for (Rectangle& each : boxes) each.x += before;
    // Leaves room for the last box to reach the middle. Three boxes of 100 without gaps end at
    // 400, so the content is 500; scrolled by 200, the last one stands at 100 in a view of 300.
    result.contentWidth = boxes.back().right() + (view - boxes.back().width) / 2;
    return result;
}

// ---- Tiles.

Layout::Result TiledLayout::arrange(Boxes& boxes, const ViewPort& port) const {
    double tileWidth = 0, tileHeight = 0;
    for (const Rectangle& each : boxes) {
        tileWidth = std::max(tileWidth, each.width);
        tileHeight = std::max(tileHeight, each.height);
    }
    const double stepX = tileWidth + gap(), stepY = tileHeight + gap();
    const int total = static_cast<int>(boxes.size());
    int inLine = requestedCount_;
    if (inLine <= 0) {
        const double room = columns_ ? port.explicitHeight - padding().top - padding().bottom
                                     : port.explicitWidth - padding().left - padding().right;
        const double step = columns_ ? stepY : stepX;
        // The last tile needs no gap after it, so one is added to the room: 320 with tiles of 100
        // and a gap of 10 holds 330 / 110 = 3. Without a known room, or with a step that isn't
        // positive, all go into one line.
        inLine = isSet(room) && step > 0 ? static_cast<int>((room + gap()) / step) : total;
    }
    // At least 1, since it is a divisor below, even when the room is too small for one tile.
    inLine = std::clamp(inLine, 1, std::max(total, 1));
    // Rounds up: 7 tiles with 3 in a line take 3 lines.
    const int lines = (total + inLine - 1) / inLine;
    const double width = std::max((columns_ ? lines : inLine) * stepX - gap(), 0.0);
    const double height = std::max((columns_ ? inLine : lines) * stepY - gap(), 0.0);

    const Result result = around(width, height, port);
    const double left = alignX(width, result.viewPortWidth, port);
    const double top = alignY(height, result.viewPortHeight, port);
    for (int i = 0; i < total; ++i) {
        Rectangle& box = boxes[static_cast<size_t>(i)];
        // With 3 in a line, the box of index 7 stands in column 1 of row 2, or in column 2 of row
        // 1 when columns are filled.
        const int column = columns_ ? i / inLine : i % inLine;
        const int row = columns_ ? i % inLine : i / inLine;
        box.x = left + column * stepX + aligned(tileHorizontalAlign_, tileWidth - box.width, true);
        box.y = top + row * stepY + aligned(tileVerticalAlign_, tileHeight - box.height, true);
    }
    return result;
}

// ---- Flow.

Layout::Result FlowLayout::arrange(Boxes& boxes, const ViewPort& port) const {
    // Without an explicit width, lines break at the greatest width allowed; when that is infinite,
    // there is one line.
    const double limit = isSet(port.explicitWidth) ? port.explicitWidth : port.maxWidth;
    const double longest = limit - padding().left - padding().right;
    struct Line {
        // The index after the line's last box.
        size_t end;
        double width;
        double height;
    };
    std::vector<Line> lines;
    for (size_t i = 0; i < boxes.size(); ++i) {
        const Rectangle& box = boxes[i];
        // A box wider than a whole line still gets one to itself. With 100 to fill and a gap of
        // 10, boxes of 40 and 50 fit exactly, and the next one starts a new line.
        if (lines.empty() || lines.back().width + gap() + box.width > longest) {
            lines.push_back({i + 1, box.width, box.height});
            continue;
        }
        Line& line = lines.back();
        line.end = i + 1;
        line.width += gap() + box.width;
        line.height = std::max(line.height, box.height);
    }
    double width = 0, height = lines.empty() ? 0 : -gap();
    for (const Line& each : lines) {
        width = std::max(width, each.width);
        height += gap() + each.height;
    }

    const Result result = around(width, height, port);
    double y = alignY(height, result.viewPortHeight, port);
    size_t next = 0;
    for (const Line& each : lines) {
        double x = alignX(each.width, result.viewPortWidth, port);
        // `next` isn't reset between lines: each one goes on where the last ended.
        for (; next < each.end; ++next) {
            boxes[next].x = x;
            // The vertical alignment serves twice, for all lines within the group and for each box
            // within its line.
            boxes[next].y = y + aligned(verticalAlign(), each.height - boxes[next].height, true);
            x += boxes[next].width + gap();
        }
        y += each.height + gap();
    }
    return result;
}

// ---- By name, for layouts that are data.

void BoxLayout::setPaddingValue(const Value& value) {
    if (!value.record()) {
        setPadding(value.toNumber());
        return;
    }
    const auto side = [&](const char* name) {
        // A side without a number counts as 0, and does not keep its former value.
        return orZero(value.record()->get(name).toNumber());
    };
    setPadding({side("left"), side("top"), side("right"), side("bottom")});
}

const PropertyTable* BoxLayout::properties() const {
    using T = BoxLayout;
    // Built at the first call and shared by all layouts of the class. The setters go through
    // `change`, so setting a property by name asks for a new pass too.
    static const PropertyTable table =
        PropertyTable(Layout::properties())
            .add<&T::gap, &T::setGap>("gap")
            .add<&T::paddingValue, &T::setPaddingValue>("padding")
            .add<&T::horizontalAlignWord, &T::setHorizontalAlign>("horizontalAlign")
            .add<&T::verticalAlignWord, &T::setVerticalAlign>("verticalAlign");
    return &table;
}

const PropertyTable* TiledLayout::properties() const {
    using T = TiledLayout;
    static const PropertyTable table =
        PropertyTable(BoxLayout::properties())
            .add<&T::requestedCount, &T::setRequestedCount>("requestedCount")
            .add<&T::tileHorizontalAlignWord, &T::setTileHorizontalAlign>("tileHorizontalAlign")
            .add<&T::tileVerticalAlignWord, &T::setTileVerticalAlign>("tileVerticalAlign");
    return &table;
}
