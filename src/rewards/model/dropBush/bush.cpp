/*
 * Takes a bush from ready to resting and back. `unlocked` joins the asset's rules with the bushes
 * feature, `ready` adds that the rest timer isn't running, and both are passed on as property
 * changes. `getDrop` starts the timer, which makes the bush unready, and asks the drop service
 * what falls out. When the timer ends or is completed, the bush is ready again if it is still
 * unlocked.
 */
#include "rewards/model/dropBush/bush.h"

#include "player/model/inventory/inventory_item_asset.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/questsGoals/quest_goal.h"
#include "utils/binding/value_handle.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::dropBush {

BushAsset::BushAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      restInterval(getFirstAssetItem<assets::IntervalAsset>("restInterval")),
      rules(make<rules::RuleAssetsList>(*this, element)),
      resetTimerItem_(getFirst("resetTimerItem")),
      location_(getFirst("location")) {}

Ref<inventory::InventoryItemAsset> BushAsset::resetTimerItem() const {
    return env().injector().get<inventory::InventoryItemAssetsList>()->getAsset(resetTimerItem_);
}

Ref<location::LocationAsset> BushAsset::location() const {
    return env().injector().get<location::LocationAssetsList>()->getAsset(location_);
}

Ref<ITrigger> BushesFeature::createDefaultRule() {
    return injector_.get<questsGoals::IQuestGoal>("game_bushes")->completed();
}

Bush::Bush(Inject in, Ref<BushAsset> asset, social::Owner* owner, const std::string& timer)
    : asset_(std::move(asset)),
      owner_(owner),
      drop_(in),
      storage_(in),
      rest_(in.get<timers::ITimers>()->getTimer(timer)),
      feature_(in) {}

// Makes the triggers that `unlocked` and `ready` read, so neither may be asked before this has
// run.
void Bush::init() {
    unlocked_ = make<AndTrigger>(hold(asset_->rules->createInstance())->active(),
                                 feature_->active());
    const Ref<ITrigger> rested = hold(
        make<ValueTrigger>(rest_, "isRunning", [](bool running) { return !running; }));
    ready_ = make<AndTrigger>(unlocked_, rested);
    unlocked_->triggerSignal().add(this, [this] { notify("unlocked", unlocked()); });
    ready_->triggerSignal().add(this, [this] { notify("ready", ready()); });
}

Ref<drop::IDropResult> Bush::getDrop() {
    if (!ready()) throw Error(format("Bush %s not ready", asset_->name()));
    // The bush's rest and what fell out of it are saved as one step.
    const auto together = storage_->beginTransaction(this);
    // Released on every way out, also when the roll throws, so the transaction can't stay open.
    const Finally save([&] { together->release(); });
    rest_->appendInterval(*asset_->restInterval);
    return drop_->createDrop(make<BushDropRequestGroup>(Ref<IBush>(this)));
}

const PropertyTable* Bush::properties() const {
    // One table for all bushes, built at the first call. Its names must match those that `notify`
    // sends in `init`.
    static const PropertyTable table =
        PropertyTable().add<&Bush::unlocked>("unlocked").add<&Bush::ready>("ready");
    return &table;
}

}  // namespace model::dropBush
