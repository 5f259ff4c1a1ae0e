/*
 * Loads what a window needs, waits until it may be shown, puts it in the window queue and releases
 * the resources at the end. Control runs from execute() through waitForScreen() to show(), and
 * each callback between them holds a reference that keeps the command alive. cancel() can cut in
 * along the way: cancelled_ stops the first two steps, releasing wait_ calls off the third, and
 * released_ keeps the cleanup from running twice.
 */
#include "screens/controller/show_confirm_window.h"

#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/workflow/finally.h"

namespace controller {

ShowConfirmWindow::ShowConfirmWindow(Inject in, std::string source)
    : injector_(in.injector()),
      logger_(in),
      loader_(in),
      view_(in),
      screens_(in),
      source_(std::move(source)) {}

std::string ShowConfirmWindow::componentName() const {
    // "window_confirm.json" gives "window_confirm"; a name without the ending, the empty one
    // included, comes back unchanged.
    constexpr std::string_view ending = ".json";
    return source_.ends_with(ending) ? source_.substr(0, source_.size() - ending.size()) : source_;
}

void ShowConfirmWindow::execute() {
    beforeExecute();
    if (cancelled_) {
        logger_->debug("Отменено при старте");
        return;
    }
    logger_->debug("Загрузка ресурсов");
    group_ = make<AssetsGroup>(loader_);
    if (!source_.empty()) {
        const model::AssetsResource file = loader_->assets().controllerFile(source_);
        group_->addResource(file.type(model::ResourceType::LAYOUT_UI).withAlias(source_));
    }
    prepareGroup(*group_);
    group_->addCompleteHandler(view_.get(), [self = Ref(this)] { self->waitForScreen(); });
    group_->start();
}

void ShowConfirmWindow::waitForScreen() {
    if (cancelled_) {
        logger_->debug("Отменено после загрузки");
        return;
    }
    logger_->debug("Ожидание");
    // Both must hold together: a real screen is active and nobody suspends mayShow_. The member is
    // weak, so cancel() may find it empty.
    wait_ = onTriggered(view_.get(),
                        allTrue(screens_->getTriggerWithFilter(view::isRealScreen), mayShow_),
                        [self = Ref(this)] { self->show(); })
                .get();
}

void ShowConfirmWindow::show() {
    wait_ = {};
    logger_->debug("Добавление в очередь");
    Ref<view::IWindow> window;
    // Until the result handler below is added, nothing else would release the group if building
    // the window throws.
    try {
        resource_ = group_->getResource<model::LayoutUIResourceReferer>(source_);
        window = createWindow(resource_ ? resource_->createUI(componentName()) : nullptr, *group_);
    } catch (...) {
        releaseAssets();
        throw;
    }
    const Ref<view::IWindowHandle> handle = view_->windowsQueue().appendWindow(window);
    handle_ = handle;
    handle->addResultHandler(
        view_.get(), [self = Ref(this), left = handle->readyToRemoveFromStage()](
                         view::IWindow&, const Value& result) {
            // Set up before onWindowResult(), so the release is arranged even if that throws. It
            // waits for the window to be ready to leave the stage.
            const Finally release(
                [&] { onTriggered(nullptr, left, [self] { self->releaseAssets(); }); });
            self->onWindowResult(result);
        });
    onWindowShow(*window);
}

void ShowConfirmWindow::releaseAssets() {
    if (std::exchange(released_, true)) return;
    // Runs after onRelaseAssets(), which can therefore still use the group, and runs also when
    // that throws.
    const Finally release([this] { group_->release(); });
    onRelaseAssets();
}

void ShowConfirmWindow::cancel() {
    const Ref<ShowConfirmWindow> self(this);  // the wait may be the last that holds it
    cancelled_ = true;
    if (const Ref<ISuspended> wait = std::exchange(wait_, {}).get()) {
        logger_->debug("Отменено после ожидание");
        wait->release();
    }
    // A window that is there needs its resources until it leaves.
    if (group_ && !handle_) releaseAssets();
}

}  // namespace controller
