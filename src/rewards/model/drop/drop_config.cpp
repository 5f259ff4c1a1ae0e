/*
 * Wires the drop module into the container: the drop service, the factories that records look up
 * by name, the payers of claims and the commands that answer notices. Nothing is rolled or paid
 * while this is set up. The local payers turn the name and amount of a claim back into a reward,
 * and the local commands register owed drops and drop events when the matching request notice
 * comes. The string that a mapping is made under is its key, so it must agree with the one used to
 * look it up.
 */
#include "rewards/model/drop/drop_config.h"

#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/profile.h"
#include "rewards/model/drop/drop_events.h"
#include "rewards/model/drop/drop_item_assets.h"
#include "rewards/model/drop/drop_scripts.h"
#include "rewards/model/drop/drop_service.h"
#include "rewards/model/drop/owed_drops.h"
#include "rewards/model/dropBush/drop_bush_config.h"
#include "rewards/model/dropModf/drop_modf_config.h"
#include "rewards/view/drop/drop_effect_mediator.h"
#include "rewards/view/drop/show_drop_effect.h"
#include "services/model/profile/profile_services.h"
#include "services/model/variables/variables.h"

namespace model::drop {
namespace {

class CoinsClaimPayer final : public IDropClaimPayer {
public:
    explicit CoinsClaimPayer(Inject in) : profile_(in) {}
    // The name of the claim is parsed as a currency here, and the amount goes to that balance of
    // the profile.
    void pay(const DropClaim& claim, const EventContext& context) override {
        profile_->coins(profile::Currency::parse(claim.name))->give(claim.amount, context);
    }

private:
    Ref<profile::IProfile> profile_;
};

class ItemClaimPayer final : public IDropClaimPayer {
public:
    explicit ItemClaimPayer(Inject in) : records_(in) {}
    // The claim has only a name and an amount, so the item's record is looked up again and a new
    // info applied.
    void pay(const DropClaim& claim, const EventContext& context) override {
        make<DropSourceInfoFromInventoryItem>(records_->getAsset(claim.name), claim.amount)
            ->apply(context);
    }

private:
    Ref<inventory::InventoryItemAssetsList> records_;
};

class InitOwedDrops final : public Command {
public:
    explicit InitOwedDrops(Inject in) : request_(in) {}
    void execute() override { request_->map<OwedDrops>(); }

private:
    Ref<profile::IProfileServicesRequest> request_;
};

class RegisterDropEvents final : public Command {
public:
    explicit RegisterDropEvents(Inject in) : request_(in) {}
    void execute() override { request_->registerObserver<DropEvents>(); }

private:
    Ref<events::IGameEventsRequest> request_;
};

}  // namespace

void DropConfig::configure() {
    using variables::VariablesProvider;
    injector().ensure<NtfRequestDrop>();
    injector().ensure<NtfDropItemViewed>();
    command<script::NtfReqeustScripts, RequestDropScript>();
    command<events::NtfRequestGameEvents, RegisterDropEvents>();

    map<IDrop>().toSingleton<Drop>();
    VariablesProvider::mapToInjector(injector(), Drop::DROP_ITEM_VARIABLES_GROUP);
    map<IDropSourceFactoryFactory>().toSingleton<SimpleDropSourceFactoryFactory>();
    // The key is what a record writes as its `provider`; renaming it here breaks the records that
    // use it.
    map<IDropSourceFactoryFactory>("rich_drop").toSingleton<RichDropFactoryFactory>();

    map<OwedDrops>().toSingleton();
    VariablesProvider::mapToInjector(injector(), OwedDrops::VARIABLES_GROUP);
    // Each payer is keyed by the constant of the info class whose claims it pays.
    map<IDropClaimPayer>(DropSourceInfoFromCurrency::CLAIM).toType<CoinsClaimPayer>();
    map<IDropClaimPayer>(DropSourceInfoFromInventoryItem::CLAIM).toType<ItemClaimPayer>();
    command<profile::NtfRequestProfileServices, InitOwedDrops>();

    command<NtfDropHappened, view::drop::ShowDropEffect>();
    mediator<view::drop::DropEffectView, view::drop::DropEffectMediator>();

    Config::configure<dropModf::DropModfConfig, dropBush::DropBushConfig>();
}

}  // namespace model::drop
