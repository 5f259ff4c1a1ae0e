#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/controls/layout_group.h"
#include "platform/display/images.h"

/// A sector of a disc from twelve o'clock on, clockwise. It has six straight edges outside of the
/// disc, as masks need no more.
class PieMask final : public Canvas {
public:
    explicit PieMask(double radius) : radius_(radius) {}

    double ratio() const { return ratio_; }
    void setRatio(double ratio);

private:
    void redraw();

    const double radius_;
    double ratio_ = 0;
};

/// Shows a progress from 0 to 1 by those of its children whose names say how, followed by settings:
/// "@left;right:6" is filled from the left and reaches 6 units further to the right. "@right" is
/// what is left to fill, "@pie" shows a sector of itself, and "@pieMarker" goes round a circle.
class ProgressView : public LayoutGroup {
public:
    double progress() const { return progress_; }
    void setProgress(double progress);

    const PropertyTable* properties() const override;

protected:
    void childAdded(DisplayObject& child) override;
    void childRemoved(DisplayObject& child) override;
    void arranged() override;

private:
    enum class Kind : uint8_t { Left, Right, Pie, PieMarker };
    struct Bar {
        Kind kind;
        DisplayObject* object;
        std::map<std::string, std::string> settings;
        Ref<PieMask> mask;

        double number(const std::string& name) const;
        void place(const Rectangle& part) const;
        void colour(double progress) const;
    };

    void apply(const Bar& bar) const;

    std::vector<Bar> bars_;
    double progress_ = 0;
};
