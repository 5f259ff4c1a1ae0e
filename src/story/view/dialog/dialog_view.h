#pragma once

#include <string>

#include "platform/core/context.h"
#include "screens/utils/display/cut_box.h"
#include "screens/view/windows/window_roles.h"
#include "story/model/diary/dialog_controller.h"
#include "story/view/dialog/dialog_pictures.h"
#include "story/view/dialog/speakers.h"

namespace view {

/// The window of a dialog. It lies above all others, any touch asks for the next line, and nothing
/// closes it before the last one.
class DialogView final : public LayoutWindow,
                         public ITopMostWindow,
                         public IDisabledWindow,
                         public IWindowWithPresentationEffect,
                         public IWindowWithPresentationSound,
                         public IWindowWithTouchOut,
                         public IWindowFromCustomLayout,
                         public IWindowWithColoredBackground,
                         public IWindowWithFlags {
public:
    DialogView(Inject in, const Ref<model::diary::DialogController>& dialog, std::string layer = {})
        : DialogView(ui::dialog_window::create(in.injector()), dialog, std::move(layer)) {}

    ui::dialog_window& clip() const { return *clip_; }
    const Ref<model::diary::DialogController>& dialog() const { return dialog_; }
    /// False while it is hidden.
    Trigger& enabled() const { return *enabled_; }

    bool canShowWindowOwer(const ITopMostWindow& other) const override;
    Ref<ITrigger> enabledStatus() override { return enabled_; }
    Ref<IRectangleFitFromRatio> showEffect() override;
    double getShowEffectDuration(double) const override { return 0; }
    std::string windowPresentationSoundName() const override { return {}; }
    void touchOutOfWindow() override { dialog_->next(); }
    bool touchOutInTutorial() const override { return true; }
    std::string customLayoutName() const override {
        return layer_.empty() ? "application" : layer_;
    }
    bool enabledColoredBackgroundAlpha() const override { return false; }
    double coloredBackgroundAlpha() const override { return 0; }
    Ref<ISet> windowFlags() override { return dialog_->windowFlags(); }

    std::string toString() const override {
        return "[object DialogView:" + dialog_->toString() + "]";
    }

private:
    DialogView(const Ref<ui::dialog_window>& clip,
               const Ref<model::diary::DialogController>& dialog, std::string layer);

    const Ref<ui::dialog_window> clip_;
    const Ref<model::diary::DialogController> dialog_;
    const std::string layer_;
    const Ref<Trigger> enabled_ = make<Trigger>(true);
};

/// Shows what the dialog says, and never decides its course. The bars come first and leave last,
/// also where they can't be seen; text and speakers make room while the dialog waits for something
/// or another window lies above it.
class DialogMediator final : public Mediator, public IAnimatable {
public:
    explicit DialogMediator(Inject in);
    void init() override;
    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    void bindControls();
    void bindPictures();
    Ref<ISuspended> addButton(const Ref<model::diary::IReplicAction>& action);
    void updateShown();
    void directSpeakers();
    void slideText(double seconds);

    Injector& injector_;
    const Ref<DialogView> view_;
    const Ref<IApplicationView> root_;
    ui::dialog_window& clip_;
    const Ref<model::diary::DialogController> dialog_;

    Ref<IWindowHandle> handle_;
    Ref<utils::CutBox> bars_;
    Ref<DialogOrderView> speakers_;
    DialogImageBubble bubble_;
    DialogImageBig big_;
    /// The dialog has a speaker or a pose that isn't on the stage yet.
    bool speakerChanged_ = false;
    const double textBottom_;
    const Ref<SmoothValue> textIn_ = make<SmoothValue>(false, 0.5);
};

}  // namespace view
