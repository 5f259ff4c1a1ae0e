/*
 * Builds banner windows and offers them to the window queue of the application view. `display()`
 * does the work; a dialog is a stored call to it, and a queue task is a stored dialog, so no
 * window is created before one of these is shown or started. The end of a banner travels back the
 * same way: the window's result completes the dialog's controller, which releases the task's
 * `done`.
 */
#include "screens/model/windows/banner_window.h"

#include "screens/model/windows/dialog_like_window.h"
#include "screens/view/windows/window_roles.h"
#include "ui/banner_window.h"

namespace model::windows {
namespace {

using view::WindowResult;

class BannerWindowView : public view::LayoutWindow {
public:
    using LayoutWindow::LayoutWindow;

    // Has to run before the window is destroyed, since `destroyWindow()` releases the picture that
    // is set here.
    void show(const ui::banner_window& clip, displayImage::IImage& image) {
        picture_ = image.display(clip.bannerPlace());
        picture_->pivot(PointByRatio::BOTTOM_CENTER);
        clip.button_confirm()->clicked.add(this, CloseWindowWith(*this, WindowResult::SUCCESS));
        clip.button_close()->clicked.add(this, CloseWindowWith(*this, WindowResult::CLOSE));
    }
    void destroyWindow() override { picture_->release(); }

private:
    Ref<displayImage::IImageHandle> picture_;
};

// A class of its own because the sound's mediator is mapped to `IWindowWithPresentationSound`: a
// banner without a sound mustn't have that type.
class BannerWithSound final : public BannerWindowView, public view::IWindowWithPresentationSound {
public:
    BannerWithSound(Ref<ClipBinding> clip, std::string sound)
        : BannerWindowView(std::move(clip)), sound_(std::move(sound)) {}
    std::string windowPresentationSoundName() const override { return sound_; }

private:
    const std::string sound_;
};

class BannerAsyncQueueTaskFactory final : public IAsyncQueueTaskFactory, public IAsyncQueueTask {
public:
    BannerAsyncQueueTaskFactory(int priority, Ref<diary::IDialog> banner)
        : priority_(priority), banner_(std::move(banner)) {}

    // Factory and task can be one object because its fields don't change; a further `start()`
    // shows a new window.
    Ref<IAsyncQueueTask> produce() override { return this; }
    int priority() const override { return priority_; }
    void start(const Ref<ISuspended>& done) override {
        // The controller isn't held here; it keeps itself until the window has its result.
        banner_->build(false)->show()->addCompleteListener(nullptr, [done] { done->release(); });
    }

private:
    const int priority_;
    const Ref<diary::IDialog> banner_;
};

}  // namespace

Ref<view::IOfferHandle> BannerWindow::display(const Text& title, const Text& description,
                                              const Picture& image, const std::string& sound) {
    const auto clip = ui::banner_window::create(injector_);
    clip->title()->setLocalizableText(title);
    clip->description()->setLocalizableText(description);
    const Ref<BannerWindowView> window =
        sound.empty() ? make<BannerWindowView>(clip)
                      : Ref<BannerWindowView>(make<BannerWithSound>(clip, sound));
    window->show(*clip, *image);
    return offer(view_->windowsQueue(), window);
}

Ref<diary::IDialog> BannerWindow::toDialog(const Text& title, const Text& description,
                                           const Picture& image) {
    // Copies the arguments and holds this object, so the dialog can outlive the caller. No sound
    // is passed on, so `display()` makes the plain view.
    return make<DialogLikeWindowFactory>(
        [=, self = Ref(this)] { return self->display(title, description, image); });
}

Ref<IAsyncQueueTaskFactory> BannerWindow::toAsyncQueueTaskFactory(int priority, const Text& title,
                                                                  const Text& description,
                                                                  const Picture& image) {
    return make<BannerAsyncQueueTaskFactory>(priority, toDialog(title, description, image));
}

}  // namespace model::windows
