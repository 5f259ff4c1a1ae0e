/*
 * Keeps an icon in the panel for as long as the list of quests has an entry, and gives it a name
 * and a badge from those quests. A trigger on the list calls `show()` and `hide()`. `show()`
 * builds the icon and the listeners behind the badge; `hide()` takes both down and also serves
 * `onDestroy()`.
 */
#include "pet/view/pomki/wishes_quests_icon.h"

#include "screens/model/displayImage/image_proxy.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/trigger/trigger_handler.h"

namespace view::pomki {

using model::quests::IQuest;

void WishesQuestsMediator::init() {
    const auto any = make<ListViewTrigger>(quests_, [](const Value&) { return true; });
    hold(make<TriggerHandler>(any, [this](bool there) {
             there ? show() : hide();
         })->keepValueOnRelease());
}

void WishesQuestsMediator::show() {
    constexpr int TOP = 1000;
    icon_ = panel_->display(
        make<model::displayImage::ImageProxyFromProperty>(pet_, "eventNotifyIcon"), nullptr, TOP);
    icon_->notifyClickedSignal().add(this, [this] {
        if (quests_.length() > 0) window_->display(quests_[0]);
    });

    const auto done = make<OrTrigger>();
    const auto quests = make<ListViewWrapper>(
        quests_,
        [this, done](IQuest& quest) {
            icon_->setName(quest.name());
            done->connect(quest.allTasksComplted());
        },
        [done](IQuest& quest) { done->remove(quest.allTasksComplted()); });
    const auto badge = make<TriggerHandler>(done, [icon = icon_](bool shown) {
                           icon->setNotify(shown);
                       })->keepValueOnRelease();
    following_ = make<SuspendedCollection>(badge, quests);
}

void WishesQuestsMediator::hide() {
    // `following_` goes first, as its handler still writes to the icon. The exchange empties the
    // field before the release, so a second `hide()` does nothing.
    if (following_) std::exchange(following_, nullptr)->release();
    if (icon_) std::exchange(icon_, nullptr)->release();
}

}  // namespace view::pomki
