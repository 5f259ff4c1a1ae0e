/*
 * Brings the profile to life in a fixed order. Once the static data and the player's tables are
 * ready, it maps the profile, its flags and its scales, lets others ask for services, creates
 * these and reports ready a frame later. The profile itself is made by a provider at the first
 * request and kept until the provider is disposed of.
 */
#include "player/model/profile/profile_data.h"

#include "player/model/flags/flags_provider.h"
#include "player/model/profile/profile.h"
#include "player/model/profile/profile_assets.h"
#include "player/model/profile/property_scales.h"
#include "services/config/application_mode.h"
#include "services/model/data/static_data.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/trigger/on_triggered.h"

namespace model::profile {
namespace {

/// Makes the profile, and then its mediators, which may ask for it.
class ProfileProvider final : public IProvider {
public:
    explicit ProfileProvider(Inject in) : mediators_(&in.get<Context>()->mediators()) {}

    Ref<Object> apply(const Inject& in) override {
        if (!profile_) {
            // Stored before the mediators start, so that one that asks for the profile gets this
            // one and doesn't set off a second.
            profile_ = in.injector().create<Profile>();
            mediators_->mediate(*profile_);
        }
        return profile_;
    }
    // Allows requests that come in while `apply` is still starting the mediators, but not while
    // the profile is being created.
    bool answersWhileBusy() const override { return profile_ != nullptr; }
    void dispose() override {
        if (!profile_) return;
        // The mediator map is held weakly and may be gone by now.
        if (mediators_) mediators_->unmediate(*profile_);
        // The field is emptied first, so a second call finds nothing to do.
        std::exchange(profile_, nullptr)->destroy();
    }

private:
    Weak<MediatorMap> mediators_;
    Ref<Profile> profile_;
};

}  // namespace

void ProfileData::init() {
    if (injector_.get<config::ApplicationMode>() == config::ApplicationMode::MATH3_EDITOR) {
        return readyStatus_->setTriggerValue(true);
    }
    onTriggered(this,
                allTrue(injector_.get<IStaticData>()->readyStatus(),
                        injector_.get<dataStorage::IDataStorage>()->readyStatus()),
                [this] { mapProfile(); });
}

void ProfileData::mapProfile() {
    const Ref<ProfileAsset> asset = injector_.get<ProfileAssetsList>()->getProfile();
    injector_.map<IProfile>().toProvider(injector_.create<ProfileProvider>());
    const auto flags = make<flags::FlagsProvider>(injector_, asset->flags->list());
    const auto scales = make<PropertysProvider>(injector_, asset->propertyScales->list());
    // Both providers must be mapped before the first request for the profile, because
    // `Profile::init` fetches them.
    injector_.map<flags::FlagsProvider>().toValue(flags);
    injector_.map<PropertysProvider>().toValue(scales);
    flags->map();
    scales->map();

    ProfileServicesRequest* services = hold(injector_.create<ProfileServicesRequest>());
    services->map<IProfile>();
    // Listeners add their services to the request during this call, so they can be created only
    // after it.
    injector_.get<NtfRequestProfileServices>()->call(*services);
    services->createServices();
    callInNextFrame(this, [this] { readyStatus_->setTriggerValue(true); });
}

}  // namespace model::profile
