/*
 * Connects the profile with the rest of the game. A request for static data loads the two XML
 * files, a request for scripts adds the profile's script commands, and a request for stats
 * registers the price of a level. When a screen leaves, guards decide whether the result of a
 * level is sent, and which. It also adds a rule that compares a scale with a number, and binds the
 * mediators of the profile's views.
 */
#include "player/model/profile/profile_config.h"

#include "datafiles/model/rules/rule_types.h"
#include "player/model/buffs/buffs.h"
#include "player/model/flags/flags_provider.h"
#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/level_guards.h"
#include "player/model/profile/profile_assets.h"
#include "player/model/profile/profile_data.h"
#include "player/model/profile/profile_scripts.h"
#include "player/view/profile/profile_panel.h"
#include "player/view/profile/profile_progress_mediator.h"
#include "screens/view/application/notify.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model::profile {
namespace {

// Loads the storage that the default profile comes from. `ProfileData` can't map a profile without
// it.
class LoadProfileStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<ProfileAssetsList>(assets().xmlDataFile("profile.xml"));
    }
};

// Loads the pictures that stand for amounts of a currency.
class LoadCurrencyImagesMapStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<CurrencyImagesAssetsList>(assets().xmlDataFile("currencyImagesMap.xml"));
    }
};

// Makes the price of a level known to the stats under the name by which they find it.
class RegisterProfileProgressStats final : public Command {
public:
    explicit RegisterProfileProgressStats(Inject in) : stats_(in) {}
    void execute() override { stats_->registerStat<StatGameEnterPrice>("gameEnterPrice"); }

private:
    Ref<stats::IStatsReuqest> stats_;
};

/// What a level costs, and how it went.
class ProfileProgressConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        Config::configure<stats::StatsConfig, buffs::BuffsConfig>();
        // `AnnounceGameResult` has both notices injected, whichever of them it sends.
        injector().ensure<NtfGameWinned>();
        injector().ensure<NtfGameFaulted>();

        using ScreenLeft = view::NtfActiveScreenRemoved;
        command<stats::NtfRequestStats, RegisterProfileProgressStats>();
        // Before the profile is ready neither command runs. The last guards of the two lines are
        // opposites, so a level that is left counts as won or as lost, not as both.
        command<ScreenLeft, GiveGameRewards, IsProfileReady, IsMath3Screen, IsGameWinned>();
        command<ScreenLeft, GiveGameFines, IsProfileReady, IsMath3Screen, IsGameFault>();
    }
};

/// "propertyScale": compares a scale of the player's profile, such as the pet's mood.
class PropertyScaleAsset final : public rules::SubjectRuleAsset<IProfilePropertyScale> {
public:
    PropertyScaleAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          scale_(getFirst("scale")),
          comparison_{getFirstEnum<Comporator>("cmp"), getFirstNumber("value")} {}

protected:
    Ref<IProfilePropertyScale> subject(Injector& injector) const override {
        // Scales are mapped by name, so the rule's "scale" has to be the name of a scale in the
        // profile.
        return injector.get<IProfilePropertyScale>(scale_);
    }
    bool holds(const IProfilePropertyScale& scale) const override {
        return comparison_.holds(scale.value());
    }

private:
    const std::string scale_;
    const rules::Comparison comparison_;
};

}  // namespace

void ProfileConfig::configure() {
    Config::configure<flags::FlagsConfig>();
    // `ProfileData` fetches this notice from the injector and calls it while it sets up the
    // profile.
    injector().ensure<NtfRequestProfileServices>();
    injector().ensure<NtfCoinsChanged>();
    injector().ensure<bank::NtfRequestBankWindow>();
    injector().ensure<inventoryExchange::NtfRequestNutsWindow>();
    // One object for all, as the guards and those who wait must see the same ready status.
    map<IProfileData>().toSingleton();
    // Whoever asks for the default profile gets the loaded storage itself.
    map<IDefaultProfile>().toMapping<ProfileAssetsList>();
    rules::Type::add<PropertyScaleAsset>("propertyScale");

    command<NtfRequestStaticData, LoadProfileStaticData>();
    command<NtfRequestStaticData, LoadCurrencyImagesMapStaticData>();
    command<script::NtfReqeustScripts, RequestProfileScript>();

    // These mediators start when `ProfileProvider` has made the profile and hands it to the
    // mediator map.
    mediator<IProfileView, view::ProfilePanelProvider>();
    mediator<view::IProfileProgressView, view::ProfileProgressMediator>();

    Config::configure<ProfileProgressConfig>();
}

}  // namespace model::profile
