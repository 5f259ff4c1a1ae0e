/*
 * Keeps an ordered list of receivers and hands the back key to the first one that is enabled. Each
 * change of the list, and each signal from a receiver's enabled trigger, runs update(), which
 * picks the top receiver anew and moves the visibility trigger over to it. A click therefore needs
 * no search.
 */
#include "screens/view/application/back_button_service.h"

#include <algorithm>

namespace view {

bool BackButtonService::backButtonClicked() {
    if (!top_) return false;
    // The copy keeps the receiver alive through its own call, which may unregister it and so
    // replace top_.
    const Ref<IBackButtonReciever> receiver = top_;
    receiver->backButtonClicked();
    return true;
}

void BackButtonService::registerReciever(const Ref<IBackButtonReciever>& receiver) {
    receivers_.insert(receivers_.begin(), registrationOf(receiver));
    update();
}

void BackButtonService::registerLast(const Ref<IBackButtonReciever>& receiver) {
    receivers_.push_back(registrationOf(receiver));
    update();
}

BackButtonService::Registration BackButtonService::registrationOf(
    const Ref<IBackButtonReciever>& receiver) {
    return {receiver, receiver->backButtonEnabled()->triggerSignal().add(this, [this] { update(); })};
}

void BackButtonService::removeReciever(const IBackButtonReciever* receiver) {
    const auto found = std::ranges::find(receivers_, receiver,
                                         [](const auto& each) { return each.receiver.get(); });
    if (found == receivers_.end()) return;
    // The slot's callback calls update(), so it is taken off before the registration goes.
    found->slot.remove();
    receivers_.erase(found);
    update();
}

void BackButtonService::update() {
    const auto found = std::ranges::find_if(receivers_, [](const Registration& each) {
        return each.receiver->backButtonEnabled()->triggerValue();
    });
    const Ref<IBackButtonReciever> top = found == receivers_.end() ? nullptr : found->receiver;
    if (top == top_) return;
    if (top_) visible_->remove(top_->backButtonVisible());
    top_ = top;
    if (top_) visible_->connect(top_->backButtonVisible());
}

}  // namespace view
