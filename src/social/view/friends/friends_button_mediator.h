/*
 * Ties the friends button of a screen to the friends feature: the feature's active trigger decides
 * whether the button shows, and a click calls the request for the friends window.
 */
#pragma once

#include "social/model/friends/friends.h"
#include "social/model/friends/friends_feature.h"
#include "social/view/friends/friends_button_view.h"
#include "utils/trigger/trigger_handler.h"

namespace view::friends {

/// Shows the way to the player's friends once he can have any.
class FriendsButtonMediator final : public Mediator {
public:
    explicit FriendsButtonMediator(Inject in) : view_(in), feature_(in), window_(in) {}

    void init() override {
        Button* button = view_->friendsButton();
        button->clicked.add(this, [this] { window_->call(); });
        hold(make<TriggerHandler>(feature_->active(), [shown = Weak(button)](bool active) {
                 // The button is held weakly, so a change of the trigger that comes after the
                 // button is gone does nothing.
                 if (!shown) return;
                 shown->setVisible(active);
                 shown->setScale(active ? 1 : 0);
             })->setTrueOnRelease());
    }

private:
    Ref<IFriendsButtonView> view_;
    Ref<model::friends::IFriendsFeature> feature_;
    Ref<model::friends::NtfRequestFriendsWindow> window_;
};

}  // namespace view::friends
