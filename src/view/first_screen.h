/*
 * Shows the home screen when its command runs. The command has the injector create the screen,
 * hands it to the application view and then hides the start logo. The screen's constructor only
 * takes in its services; its parts are null until init() has built them.
 */
#pragma once

#include "model/text/text_storage.h"
#include "platform/core/context.h"
#include "platform/display/stage.h"
#include "platform/display/text_field.h"
#include "view/application_view.h"
#include "view/notify.h"
#include "view/start_logo.h"

namespace view {

/// A way into the game and one to its settings.
class HomeScreen final : public Container, public IScreenView {
public:
    explicit HomeScreen(Inject in) : texts_(in), stage_(in) {}
    void init() override;

    std::string screenName() const override { return "home"; }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }

private:
    Ref<DisplayObject> addButton(const std::string& name, const Ref<model::text::ITextItem>& text,
                                 uint32_t rgb);
    void arrange();

    Ref<model::text::ITextStorage> texts_;
    Ref<Stage> stage_;
    Ref<DisplayObject> meadow_;
    Ref<DisplayObject> play_;
    Ref<DisplayObject> settings_;
};

class ShowHomeScreen final : public Command {
public:
    explicit ShowHomeScreen(Inject in) : injector_(in.injector()), view_(in), logo_(in) {}
    void execute() override {
        // Set before the logo is told to hide, so that the screen is in place when the logo goes.
        view_->setScreen(injector_.create<HomeScreen>());
        logo_->hide();
    }

private:
    // Kept by reference: the injector must outlive the command.
    Injector& injector_;
    Ref<IApplicationView> view_;
    Ref<StartLogo> logo_;
};
using ShowMath3TestHomeScreen = ShowHomeScreen;

}  // namespace view
