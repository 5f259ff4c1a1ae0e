#pragma once

#include "platform/controls/layout_group.h"
#include "platform/core/injector.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

class TextArea;
class TextureButton;

// What only developers see, above everything else.

namespace view {

/// All that was logged, over the whole screen. It is hidden at first.
class LoggerView final : public LayoutGroup {
public:
    void init() override;

    std::string text() const;
    void appendLine(const std::string& line);
    /// While it is open it can be scrolled, and the game under it takes no touches.
    void setOpen(bool open);
    /// Shows it, but leaves the touches to the game.
    void peek();
    /// Whether one sees it.
    const Ref<Trigger> shown = make<Trigger>();

private:
    Ref<TextArea> lines_;
};

/// A dark column of tools, with two faint buttons in the corner: "~" for the tools, "L" for the
/// log.
class DeveloperPanelView final : public LayoutGroup {
public:
    /// `log` may be null. `uiScale` is how many pixels a design unit has.
    DeveloperPanelView(Ref<LoggerView> log, double uiScale)
        : log_(std::move(log)), uiScale_(uiScale) {}
    void init() override;

    void registerComponent(const Ref<DisplayObject>& tool);
    Signal<DisplayObject&> componentRegistered;

    /// Shows the tools, or hides them.
    void toggle();
    /// Whether one sees them.
    const Ref<Trigger> shown = make<Trigger>(true);

private:
    Ref<TextureButton> addButton(const std::string& name, const std::string& text, double x);

    const Ref<LoggerView> log_;
    const double uiScale_;
    Ref<LayoutGroup> sheet_;
    const Ref<LayoutGroup> column_ = make<LayoutGroup>();
};
using IDeveloperPanel = DeveloperPanelView;

/// A service that has a tool for the panel. Each that the container makes adds one.
class IDeveloperPanelProvider : public virtual Object {
public:
    virtual Ref<DisplayObject> createDeveloperPanelItem(Injector& injector) = 0;
};

}  // namespace view
