#pragma once

#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "utils/package.h"

namespace model::flags {
class IFlag;
}

namespace view {

class ApplicationView;

/// A screen whose back button says what it does.
class IIntellectualBackButton : public virtual Object {
public:
    /// Holds the pictures "ui_icon_back", "ui_icon_back_cart" and "ui_icon_back_done".
    virtual Container* backButtonIcon() const = 0;
};

/// Shows the one that fits: done with the interiors, sell the food on the table, or just back.
class IntellectualBackButtonMediator final : public Mediator {
public:
    explicit IntellectualBackButtonMediator(Inject in);
    void init() override;

private:
    void update();

    Ref<IIntellectualBackButton> view_;
    Ref<ApplicationView> application_;
    Ref<model::flags::IFlag> foodBoardActive_;
};

}  // namespace view
