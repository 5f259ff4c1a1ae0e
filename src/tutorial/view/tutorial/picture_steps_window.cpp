/*
 * Puts up a window of pictures and lets a dialog speak over it, then takes the window away when
 * the dialog completes.
 */
#include "tutorial/view/tutorial/picture_steps_window.h"

#include "screens/model/diary/dialog.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_roles.h"

namespace view {
namespace {

class PictureStepsWindow final : public LayoutWindow, public IWindowWithPresentationSound {
public:
    using LayoutWindow::LayoutWindow;
    std::string windowPresentationSoundName() const override { return {}; }
};

}  // namespace

Ref<IOfferHandle> explainPictures(Injector& injector, const Ref<ClipBinding>& layout,
                                  const std::vector<PictureStep>& steps, const std::string& dialog,
                                  std::function<void()> spoken) {
    // Runs before the window is offered, so the pictures are already at scale 0 when it can first
    // appear.
    revealPictures(*injector.get<Clock>(), steps);
    const auto handle = offer(injector.get<IApplicationView>()->windowsQueue(),
                              make<PictureStepsWindow>(layout));
    injector.get<model::diary::IDialogs>()
        ->dialog(dialog, false)
        ->onScreen("*")
        ->onLayout("application")
        ->show()
        ->addCompleteListener(nullptr, [handle, spoken = std::move(spoken)] {
            // The window's handle is released before `spoken` runs. The capture also keeps the
            // handle alive when the caller drops the returned one.
            handle->release();
            if (spoken) spoken();
        });
    // The caller may release it sooner; the listener above still calls release once more when the
    // dialog completes.
    return handle;
}

}  // namespace view
