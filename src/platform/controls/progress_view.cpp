#include "platform/controls/progress_view.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

#include "platform/core/color.h"

// ---- Pies.

void PieMask::setRatio(double ratio) {
    ratio_ = ratio;
    redraw();
}

void PieMask::redraw() {
    const double outside = radius_ / std::cos(std::numbers::pi / 6);
    std::vector<Point> corners{{radius_, radius_}};
    const auto add = [&](double turn) {
        const double angle = (turn - 0.25) * 2 * std::numbers::pi;
        corners.push_back(
            {radius_ + outside * std::cos(angle), radius_ + outside * std::sin(angle)});
    };
    const double sixths = std::clamp(ratio_, 0.0, 1.0) * 6;
    for (int i = 0; i <= sixths; ++i) add(i / 6.0);
    if (sixths != std::floor(sixths)) add(ratio_);
    clear();
    beginFill();
    drawPolygon(corners);
}

// ---- Bars.

double ProgressView::Bar::number(const std::string& name) const {
    const auto found = settings.find(name);
    const double number = found == settings.end() ? 0 : textToNumber(found->second);
    return std::isnan(number) ? 0 : number;
}

void ProgressView::Bar::place(const Rectangle& part) const {
    const double left = number("left"), top = number("top");
    object->setWidth(std::max(part.width + left + number("right"), 0.0));
    object->setHeight(std::max(part.height + top + number("bottom"), 0.0));
    object->setPosition(part.x - left, part.y - top);
}

void ProgressView::Bar::colour(double progress) const {
    if (!settings.contains("colorFrom") || !object->hasProperty("color")) return;
    const int from = toInt32(number("colorFrom"));
    const int to = settings.contains("colorTo") ? toInt32(number("colorTo")) : from;
    const double threshold = number("colorMin");
    object->setProperty("color", threshold == 0         ? colorMix(from, to, progress)
                                 : progress > threshold ? to
                                                        : from);
}

// ---- The view.

void ProgressView::setProgress(double progress) {
    progress_ = progress;
    invalidate();
}

void ProgressView::childAdded(DisplayObject& child) {
    LayoutGroup::childAdded(child);
    constexpr std::pair<std::string_view, Kind> KINDS[] = {{"@left", Kind::Left},
                                                           {"@right", Kind::Right},
                                                           {"@pie", Kind::Pie},
                                                           {"@pieMarker", Kind::PieMarker}};
    std::istringstream parts(child.name());
    std::string part;
    std::getline(parts, part, ';');
    const auto kind = std::ranges::find(KINDS, part, &std::pair<std::string_view, Kind>::first);
    if (kind == std::end(KINDS)) return;

    Bar bar{kind->second, &child, {}, nullptr};
    while (std::getline(parts, part, ';')) {
        std::istringstream setting(part);
        std::string name, value;
        std::getline(setting, name, ':');
        std::getline(setting, value, ':');
        bar.settings[name] = value;
    }
    if (bar.kind == Kind::Pie) {
        bar.mask = make<PieMask>(bar.number("r"));
        child.setMask(bar.mask);
    }
    // A bar's size follows from the view's, not the other way round.
    if (bar.kind == Kind::Left || bar.kind == Kind::Right) child.setIncludeInLayout(false);
    bars_.push_back(std::move(bar));
}

void ProgressView::childRemoved(DisplayObject& child) {
    std::erase_if(bars_, [&](const Bar& each) {
        if (each.object != &child) return false;
        if (each.mask && child.mask() == each.mask.get()) child.setMask(nullptr);
        return true;
    });
    LayoutGroup::childRemoved(child);
}

void ProgressView::arranged() {
    for (const Bar& each : bars_) apply(each);
}

void ProgressView::apply(const Bar& bar) const {
    const Rectangle own = ownBounds();
    const double filled = own.width * progress_;
    switch (bar.kind) {
        case Kind::Left:
            return bar.place({0, 0, filled, own.height});
        case Kind::Right:
            return bar.place({filled, 0, own.width - filled, own.height});
        case Kind::Pie:
            bar.mask->setRatio(progress_);
            return bar.colour(progress_);
        case Kind::PieMarker: {
            const double angle = (progress_ - 0.25) * 2 * std::numbers::pi;
            const double radius = bar.number("r");
            bar.object->setPosition(bar.number("cx") + radius * std::cos(angle),
                                    bar.number("cy") + radius * std::sin(angle));
            return bar.colour(progress_);
        }
    }
}

const PropertyTable* ProgressView::properties() const {
    static const PropertyTable table =
        PropertyTable(LayoutGroup::properties())
            .add<&ProgressView::progress, &ProgressView::setProgress>("progress");
    return &table;
}
