/*
 * Declares a column of notify icons and the mediator that places one at each side of the home
 * screen. The column serves the model as IPanelNotifyView, which gets a handle back for each icon
 * it displays.
 */
#pragma once

#include <vector>

#include "home/model/panelNotifies/panel_notifies.h"
#include "home/view/home/home_view.h"
#include "platform/controls/layout_group.h"

namespace view::panelNotifies {

/// A column of icons at the side of the home screen.
class PanelNotifyGroupView final : public LayoutGroup,
                                   public model::panelNotifies::IPanelNotifyView {
public:
    PanelNotifyGroupView(Injector& injector, const std::string& name);
    void init() override;

    // Answers the interface's name() with the name of the display object.
    const std::string& name() const override { return LayoutGroup::name(); }
    Ref<model::panelNotifies::IPanelNotifyHandle> display(
        const Ref<model::displayImage::IImage>& image, const Ref<model::text::ITextItem>& text,
        int priority) override;

private:
    struct Icon {
        // Weak, so the list doesn't keep a removed icon alive; an empty one marks an entry that
        // display() may erase.
        Weak<DisplayObject> root;
        int priority;
    };
    // Finds the icon by the address of its clip; used only for sorting.
    int priorityOf(const DisplayObject& root) const;

    Injector& injector_;
    std::vector<Icon> icons_;
};

/// Puts the two columns onto the home screen.
class PanelNotifiesContainerMediator final : public Mediator {
public:
    explicit PanelNotifiesContainerMediator(Inject in) : injector_(in.injector()), view_(in) {}
    void init() override;

private:
    // Scales the column down when it and the buttons don't fit the screen's height together, and
    // repeats this on each resize.
    void keepAbove(LayoutGroup& column, LayoutGroup& buttons);

    Injector& injector_;
    Ref<HomeBaseView> view_;
};

}  // namespace view::panelNotifies
