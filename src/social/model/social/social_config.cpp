/*
 * Wires up what the social networks have in common: the texts of shared messages join the static
 * data load, and the social data, the social status and the network buttons get their
 * implementations.
 */
#include "social/model/social/social_config.h"

#include "services/model/data/load_static_data_abstract.h"
#include "social/model/social/social_data.h"
#include "social/model/social/social_status.h"
#include "social/view/social/social_network_buttons.h"

namespace model::social {
namespace {

class LoadSocialStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

private:
    void prepareGroup(AssetsGroup&) override { appendTextLibrary("text/%s/shared.xml"); }
};

}  // namespace

void SocialConfig::configure() {
    command<NtfRequestStaticData, LoadSocialStaticData>();
    // SocialData has both notices injected and calls them to find proxies and friends.
    injector().ensure<NtfRequestSocialProxy>();
    injector().ensure<NtfRequestSocialFriends>();
    map<ISocialData>().toSingleton();
    map<ISocialStatus>().toSingleton();
    mediator<view::friends::ISocialNetworkButtons, view::SocialNetworkButtonsMediator>();
}

}  // namespace model::social
