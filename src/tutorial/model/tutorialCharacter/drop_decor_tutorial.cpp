/*
 * Runs the step as a chain of callbacks: a first dialog, a label in it that starts the way to the
 * store, the opened store, and a second dialog whose end completes the step. Each link is set up
 * by the one before, so a label or window that never comes leaves the step open.
 */
#include "tutorial/model/tutorialCharacter/drop_decor_tutorial.h"

#include "data/dialogs.h"
#include "home/view/home/home_view.h"
#include "shop/view/store/store_view.h"
#include "story/model/diary/dialog_assets.h"
#include "tutorial/model/tutorial/tutorial_locks.h"

namespace model::tutorial {
namespace {

Ref<diary::IDialogController> speak(Injector& injector, const std::string& dialog) {
    return injector.get<diary::DialogAssetsList>()
        ->getAsset(dialog)
        ->build(false, true)
        ->onScreen("home")
        ->show();
}

}  // namespace

void StartDropDecor::execute() {
    speak(injector_, data::Dialogs::Tutorial_chest)
        ->addLabelListener(this, "waitForStoreChestWindow",
                           [this](diary::IReplic&, ISuspendable&) { leadToStore(); });
}

void StartDropDecor::leadToStore() {
    using view::store::StoreView;
    // The callback below holds both the target and the flag, so they last until the store is
    // caught.
    const Ref<ISuspended> button =
        handle_->setTarget(TypeAndNameLock::of<assets::BindingContainerButton>("#store_button"));
    const Ref<ISuspended> panels = handle_->putFlag(classOf<view::HomeBaseView>());
    const auto showShelf = [this, button, panels](StoreView& store) {
        // The shelf is chosen before the second dialog starts to speak.
        store.setTabsIndex(store::StoreTab::CHEST->order());
        button->release();
        panels->release();
        speak(injector_, data::Dialogs::Tutorial_chest_part2)->addCompleteListener(this, [this] {
            handle_->complete();
        });
    };
    windows_->onCatch<StoreView>(this, showShelf, /*deferred=*/true);
}

}  // namespace model::tutorial
