#pragma once

#include <string>
#include <vector>

#include "platform/core/properties.h"
#include "platform/core/signal.h"
#include "platform/display/display_object.h"
#include "platform/display/words.h"

/// The room in which a layout works. A group that has no size of its own gives no explicit one.
struct ViewPort {
    static constexpr double FREE = LayoutData::FREE;

    double explicitWidth = FREE;
    double explicitHeight = FREE;
    double minWidth = 0;
    double minHeight = 0;
    double maxWidth = std::numeric_limits<double>::infinity();
    double maxHeight = std::numeric_limits<double>::infinity();
    /// Whether a content that is too large can be scrolled, and how far it is. What can be scrolled
    /// must begin at 0; otherwise the content may stick out on either side, as its alignment has
    /// it.
    bool scrollable = false;
    double scrollX = 0;
    double scrollY = 0;

    /// The size of the group around a content: its own, or as much as is needed and allowed.
    double widthFor(double contentWidth) const;
    double heightFor(double contentHeight) const;
};

/// Places the children of a group, or the rows of a list, and says how much room they take.
class Layout : public virtual Object {
public:
    /// The children that take room, in their order. Their sizes are up to date whenever they are
    /// read.
    using Items = std::vector<DisplayObject*>;

    struct Result {
        /// The part of the content that one sees: the size of the group.
        double viewPortWidth = 0;
        double viewPortHeight = 0;
        double contentWidth = 0;
        double contentHeight = 0;
    };

    /// A layout may do with the items as it likes, hide them too.
    virtual Result layout(const Items& items, const ViewPort& port) = 0;

    /// Whether scrolling moves the items against each other, so that each step needs a new pass.
    virtual bool requiresLayoutOnScroll() const { return false; }

    /// Asks whoever uses the layout for a new pass.
    Signal<> changed;

protected:
    /// Sets one of the layout's own settings and asks for a new pass, unless it is the same.
    template <class T>
    void change(T& member, const T& value) {
        if (member == value) return;
        member = value;
        changed.dispatch();
    }
};

/// Puts the upper left corner of an object at a place in its parent, wherever its pivot is.
void placeAt(DisplayObject& object, double x, double y);
/// Gives an object the size that its place asks for. `FREE` leaves it to the object.
void stretch(DisplayObject& object, double width, double height);

/// Holds each item by its distances from the edges or from the centre, see `LayoutData`. Items
/// without any keep their place.
class AnchorLayout final : public Layout {
public:
    Result layout(const Items& items, const ViewPort& port) override;
};

/// A layout that needs to know no more of its items than their sizes. A list with such a layout
/// makes only the rows that one sees.
class BoxLayout : public Layout {
public:
    using Boxes = std::vector<Rectangle>;

    Result layout(const Items& items, const ViewPort& port) override;

    /// Gives boxes their places by their sizes.
    virtual Result arrange(Boxes& boxes, const ViewPort& port) const = 0;

    /// Between two items. They overlap when it is negative.
    double gap() const { return gap_; }
    void setGap(double gap) { change(gap_, gap); }

    /// The margins between the items and the edges of the group.
    struct Padding {
        double left = 0;
        double top = 0;
        double right = 0;
        double bottom = 0;
        bool operator==(const Padding&) const = default;
    };
    const Padding& padding() const { return padding_; }
    void setPadding(const Padding& padding) { change(padding_, padding); }
    void setPadding(double all) { setPadding({all, all, all, all}); }

    /// Where the items stand when there is more room than they need.
    HorizontalAlign horizontalAlign() const { return horizontalAlign_; }
    void setHorizontalAlign(HorizontalAlign align) { change(horizontalAlign_, align); }
    VerticalAlign verticalAlign() const { return verticalAlign_; }
    void setVerticalAlign(VerticalAlign align) { change(verticalAlign_, align); }

    const PropertyTable* properties() const override;

protected:
    /// The result for a content of that size, with the margins around it.
    Result around(double width, double height, const ViewPort& port) const;
    /// Where an item of this size begins when it is aligned in that room.
    double alignX(double size, double room, const ViewPort& port) const;
    double alignY(double size, double room, const ViewPort& port) const;

private:
    // The settings as layouts write them. A padding is one number, or a record of the four sides.
    Value paddingValue() const { return padding_.left; }
    void setPaddingValue(const Value& value);
    std::string horizontalAlignWord() const { return wordOf(horizontalAlign_); }
    std::string verticalAlignWord() const { return wordOf(verticalAlign_); }

    double gap_ = 0;
    Padding padding_;
    HorizontalAlign horizontalAlign_ = HorizontalAlign::Left;
    VerticalAlign verticalAlign_ = VerticalAlign::Top;
};

/// One item after another, in a row or a column. Items can take a share of the room that the others
/// leave, and of the room across.
class LineLayout : public BoxLayout {
public:
    Result layout(const Items& items, const ViewPort& port) override;
    Result arrange(Boxes& boxes, const ViewPort& port) const override;

protected:
    explicit LineLayout(bool vertical) : vertical_(vertical) {}

private:
    const bool vertical_;
};

class HorizontalLayout final : public LineLayout {
public:
    HorizontalLayout() : LineLayout(false) {}
};

class VerticalLayout final : public LineLayout {
public:
    VerticalLayout() : LineLayout(true) {}
};

/// A row that can be scrolled until its first or its last item stands in the middle.
class SpinnerLayout : public LineLayout {
public:
    SpinnerLayout() : LineLayout(false) {}
    Result arrange(Boxes& boxes, const ViewPort& port) const override;
};

/// Tiles, all as large as the largest item, in rows from the top or in columns from the left. Items
/// stand in the middle of their tiles.
class TiledLayout : public BoxLayout {
public:
    Result arrange(Boxes& boxes, const ViewPort& port) const override;

    /// How many tiles a row or column has; 0 is as many as there is room for.
    int requestedCount() const { return requestedCount_; }
    void setRequestedCount(int count) { change(requestedCount_, count); }
    /// Where an item stands in a tile that is larger.
    HorizontalAlign tileHorizontalAlign() const { return tileHorizontalAlign_; }
    void setTileHorizontalAlign(HorizontalAlign align) { change(tileHorizontalAlign_, align); }
    VerticalAlign tileVerticalAlign() const { return tileVerticalAlign_; }
    void setTileVerticalAlign(VerticalAlign align) { change(tileVerticalAlign_, align); }

    const PropertyTable* properties() const override;

protected:
    explicit TiledLayout(bool columns) : columns_(columns) {}

private:
    std::string tileHorizontalAlignWord() const { return wordOf(tileHorizontalAlign_); }
    std::string tileVerticalAlignWord() const { return wordOf(tileVerticalAlign_); }

    const bool columns_;
    int requestedCount_ = 0;
    HorizontalAlign tileHorizontalAlign_ = HorizontalAlign::Center;
    VerticalAlign tileVerticalAlign_ = VerticalAlign::Center;
};

class TiledRowsLayout final : public TiledLayout {
public:
    TiledRowsLayout() : TiledLayout(false) {}
};

class TiledColumnsLayout final : public TiledLayout {
public:
    TiledColumnsLayout() : TiledLayout(true) {}
};

/// Fills a line as words do, and goes on in the next one.
class FlowLayout final : public BoxLayout {
public:
    Result arrange(Boxes& boxes, const ViewPort& port) const override;
};
