#pragma once

#include "screens/view/application/application_view.h"
#include "social/model/friends/friends.h"
#include "social/model/friends/friends_feature.h"
#include "social/model/social/social_data.h"
#include "social/view/friends/friends_button_view.h"

namespace view {

/// Offers a login for as long as it brings the player friends whom he hasn't got otherwise. Then he
/// sees them.
class SocialNetworkButtonsMediator final : public Mediator {
public:
    explicit SocialNetworkButtonsMediator(Inject in)
        : view_(in), social_(in), feature_(in), window_(in), application_(in) {}
    void init() override;

private:
    void login(model::social::ISocialProxy& network);

    Ref<friends::ISocialNetworkButtons> view_;
    Ref<model::social::ISocialData> social_;
    Ref<model::friends::IFriendsFeature> feature_;
    Ref<model::friends::NtfRequestFriendsWindow> window_;
    Ref<IApplicationView> application_;
    /// Waits for the login.
    Ref<ISuspended> welcome_ = NoSuspended::INSTANCE;
};

}  // namespace view
