#include "social/model/socialFacebook/neighbours_config.h"

#include "datafiles/model/text/text_storage.h"
#include "social/model/socialFacebook/facebook_connection.h"
#include "standalone/network/neighbourhood.h"

namespace model::socialFacebook {

void NeighboursConfig::configure() {
    const auto nameOf = [&injector = injector()](const std::string& id) {
        return injector.get<text::ITextStorage>()
            ->getText("full_name", {"offlineFriends", id})
            ->render();
    };
    map<SocialNetwork>().toValue(make<standalone::Neighbourhood>(nameOf));
    Config::configure<SocialFacebookConfig>();
}

}  // namespace model::socialFacebook
