/*
 * Gathers the drops whose info says importan() and suspends them until the drop window pays them.
 * The first command maps itself as IDropEffectView and waits for a moment at home without windows
 * or a lesson; later ones find that mapping and only add their entries.
 */
#include "rewards/view/drop/show_drop_effect.h"

#include "screens/model/tutorial/tutorial.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_listener.h"

namespace view::drop {

void ShowDropEffect::execute() {
    DropEffectItems entries;
    for (const Ref<model::drop::IDropItem>& each : result_->dropItems()) {
        if (!each->info()->importan()) continue;
        entries.push_back({each->info(), result_->group(), each->suspend(this)});
    }
    if (entries.empty()) return;
    if (injector_.has<IDropEffectView>()) {
        injector_.get<IDropEffectView>()->appendItems(entries);
        return;
    }

    // Mapped before the wait begins, so drops that come meanwhile join this window instead of
    // queueing another.
    injector_.map<IDropEffectView>().toValue(this);
    appendItems(entries);
    const auto noLesson = valuePasses(injector_.get<model::tutorial::ITutorial>(), "active",
                                      [](bool active) { return !active; });
    const auto noWindow = notTrue(injector_.get<IApplicationView>()->windowsQueue().hasWindows());
    const auto atHome = injector_.get<IActiveScreenTriggerFabric>()->getTrigger("home");
    onTriggered(this, allTrue(noWindow, noLesson, atHome), [this] { show(); });
}

void ShowDropEffect::appendItems(const DropEffectItems& entries) {
    // Entries are collected in waiting_ until show() has made the window, and afterwards go
    // straight to it.
    if (window_) {
        window_->appendItems(entries);
    } else {
        waiting_.insert(waiting_.end(), entries.begin(), entries.end());
    }
}

void ShowDropEffect::show() {
    try {
        window_ = DropEffectView::create(injector_, std::exchange(waiting_, {}));
        // The mapping lasts until the window has its result; the next drop after that starts a new
        // one.
        injector_.get<IApplicationView>()->windowsQueue().appendWindow(window_)->addResultHandler(
            this, [this](auto&&...) { injector_.unmap<IDropEffectView>(); });
    } catch (...) {
        // Later drops mustn't wait for a window that never came.
        injector_.unmap<IDropEffectView>();
        throw;
    }
}

}  // namespace view::drop
