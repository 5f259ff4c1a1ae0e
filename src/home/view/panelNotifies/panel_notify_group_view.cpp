/*
 * Builds the icon columns at both sides of the home screen and keeps them clear of the buttons
 * below. A mediator adds the two columns to the home view; display() then creates an icon's clip,
 * sorts it into its column by priority and returns a handle through which the caller controls it.
 * The column itself keeps only a weak reference and the priority of each icon.
 */
#include "home/view/panelNotifies/panel_notify_group_view.h"

#include <algorithm>

#include "home/view/panelNotifies/panel_notify_handle.h"

namespace view::panelNotifies {

PanelNotifyGroupView::PanelNotifyGroupView(Injector& injector, const std::string& name)
    : injector_(injector) {
    // The name, "left" or "right", tells the two columns apart through name().
    setName(name);
}

void PanelNotifyGroupView::init() {
    const auto column = make<VerticalLayout>();
    column->setHorizontalAlign(HorizontalAlign::Center);
    // Some pictures are taller than the icon: hats, for one.
    column->setGap(16);
    setLayout(column);
}

Ref<model::panelNotifies::IPanelNotifyHandle> PanelNotifyGroupView::display(
    const Ref<model::displayImage::IImage>& image, const Ref<model::text::ITextItem>& text,
    int priority) {
    const auto clip = ui::panel_notify_item::create(injector_);
    // Icons whose clip is gone are forgotten here, at the next display(), as nothing reports their
    // removal to the column.
    std::erase_if(icons_, [](const Icon& each) { return !each.root; });
    // The priority has to be recorded before the sort, which looks it up for each child.
    icons_.push_back({clip->clip(), priority});
    addChild(Ref(clip->clip()));
    // Higher priorities come first: 5, 20 and 10 end up as 20, 10, 5.
    sortChildren([this](const DisplayObject& a, const DisplayObject& b) {
        return priorityOf(a) > priorityOf(b);
    });
    return injector_.create<PanelNotifyHandle>(clip, image, text);
}

int PanelNotifyGroupView::priorityOf(const DisplayObject& root) const {
    const auto found =
        std::ranges::find(icons_, &root, [](const Icon& each) { return each.root.get(); });
    // A child that isn't in the list counts as priority 0.
    return found == icons_.end() ? 0 : found->priority;
}

void PanelNotifiesContainerMediator::init() {
    const ui::home_gui& gui = view_->gui();
    gui.leftPanel()->addChild(make<PanelNotifyGroupView>(injector_, "left"));
    gui.rightPanel()->addChild(make<PanelNotifyGroupView>(injector_, "right"));
    keepAbove(*gui.leftPanel(), *gui.bottomLeftPanel());
    keepAbove(*gui.rightPanel(), *gui.bottomRightPanel());
}

/// A column with many icons shrinks before it runs into the buttons below it.
void PanelNotifiesContainerMediator::keepAbove(LayoutGroup& column, LayoutGroup& buttons) {
    // What the layout leaves above a column, and below and above the buttons.
    constexpr double MARGINS = 210 + 22 + 16;
    DisplayObject* const screen = view_->gui().clip();
    // With a screen 1000 high and buttons of 152, room is 1000 - 152 - 248 = 600. A column of 800
    // gets the scale 0.75 and one of 500 stays at 1. If room is zero or negative the column also
    // keeps 1, since a scale from it would be useless.
    const auto fit = [&column, &buttons, screen] {
        const double room = screen->ownBounds().height - buttons.ownBounds().height - MARGINS;
        const double needed = column.ownBounds().height;
        const double scale = needed > room && room > 0 ? room / needed : 1;
        if (column.scaleX() != scale) column.setScale(scale);
    };
    // Each of the three heights enters the sum, so a change of any one calls for a new fit.
    for (DisplayObject* each : std::initializer_list<DisplayObject*>{&column, &buttons, screen}) {
        each->on(DisplayEvent::Type::Resize, this, fit);
    }
    // The first fit doesn't wait for a resize.
    fit();
}

}  // namespace view::panelNotifies
