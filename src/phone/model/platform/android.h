#pragma once

#include <string>

#include "platform/system/store_page.h"
#include "services/config/build_settings.h"
#include "services/config/client_version.h"
#include "services/model/assets/packed/packed_images.h"
#include "services/model/platform/application_update_url.h"

namespace model::platform {

/// The platform's own connection, where the game has to wait for one. Android has none.
class AndroidConnection final : public virtual Object {
public:
    Ref<ITrigger> readyStatus() const { return StaticTrigger::FALSE; }
};
using IPlatformConnection = AndroidConnection;

/// The game's page in the phone's store.
class AndroidUpdateUrl final : public IApplicationUpdateUrl {
public:
    explicit AndroidUpdateUrl(Inject in)
        : package_(in.value<config::BuildSettings>().storePackagePrefix +
                   in.get<config::IClientVersion>()->applicationId) {}

    void navigate(const Ref<ISuspended>& handle) override {
        openStorePage(package_);
        handle->release();
    }

private:
    const std::string package_;
};

/// Phones have atlases in two qualities. The best is for those whose graphics card has room for it.
class AndroidAssets final : public MobileAssets {
public:
    explicit AndroidAssets(Inject in);

protected:
    std::string atlasRoot(const std::string& name) const override;
    std::string getImagesPostfixOf(const std::string& kind, const std::string& name) const override;

private:
    const bool rich_;
};

}  // namespace model::platform
