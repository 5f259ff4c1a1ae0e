/*
 * Shows a login button for each network that is neither connected nor made needless by an active
 * friends feature. A click starts the login and waits for the connected status, and then the
 * friends window is requested unless another window is open.
 */
#include "social/view/social/social_network_buttons.h"

#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/trigger_listener.h"

namespace view {
namespace {

void show(Button& button, bool shown) {
    button.setVisible(shown);
    button.setScale(shown ? 1 : 0);
}

}  // namespace

void SocialNetworkButtonsMediator::init() {
    // Everything is hidden first, so a button whose network has no proxy stays hidden.
    for (const std::string& key : view_->socialNetworkButtonsList()) {
        show(*view_->getSocialNetworkButton(key), false);
    }
    for (const Ref<model::social::ISocialProxy>& each : social_->proxyList()) {
        Button* button = view_->getSocialNetworkButton(each->socialKey());
        if (!button) continue;
        // Either reason is enough to hide the button, and it returns only when both are false.
        const Ref<ITrigger> needless = anyTrue(each->connectedStatus(), feature_->active());
        hold(make<TriggerHandler>(needless, [button = Weak(button)](bool hidden) {
                 if (button) show(*button, !hidden);
             })->setTrueOnRelease());
        button->clicked.add(this, [this, proxy = each.get()] { login(*proxy); });
    }
}

void SocialNetworkButtonsMediator::login(model::social::ISocialProxy& network) {
    network.login();
    // Whoever was refused may try again.
    welcome_->release();
    // Just one wait is kept: releasing the previous one means that two clicks don't ask for the
    // window twice.
    welcome_ = onTriggered(
        this, network.connectedStatus(),
        [this] {
            // He may have found his friends in another way meanwhile.
            if (!application_->windowsQueue().topWindow()) window_->call();
        },
        /*deferred=*/true);
}

}  // namespace view
