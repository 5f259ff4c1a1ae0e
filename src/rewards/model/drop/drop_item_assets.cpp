/*
 * Turns the drop records of the data files into candidates for a roll. When a record is
 * initialised it gets a factory from the container by its provider name; a list then asks each
 * factory whether it fits the target and owner, and collects the sources of those that do. What a
 * source gives is decided only when `info` is called, after the roll has chosen it. Factory and
 * source are the same object here and refer back to the record for its chance, group and
 * modifiers.
 */
#include "rewards/model/drop/drop_item_assets.h"

#include <algorithm>
#include <sstream>

#include "platform/core/random.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "utils/template/template_matcher.h"

namespace model::drop {
namespace {

// Looked up at each call rather than kept, because the inventory's file may be read after the drop
// records.
Ref<inventory::InventoryItemAsset> droppedItemOf(const DropItemAsset& record,
                                                 const std::string& name) {
    return record.env().injector().get<inventory::InventoryItemAssetsList>()->getAsset(name);
}

/// A record as a candidate of rolls. It has no state of its own, so one serves them all.
class RecordDropSource : public IDropSourceFactory, public IDropSource {
public:
    // Keeps a plain reference, so the record must outlive this object.
    explicit RecordDropSource(const DropItemAsset& record) : record_(record) {}

    // The owner is ignored at this level; a subclass that cares about it adds its own test.
    bool check(std::string_view targetName, const social::Owner*) const override {
        return record_.checkTarget(targetName) && record_.rules().check();
    }
    Ref<IDropSource> create() override { return this; }

    std::string name() const override { return record_.name(); }
    bool forced() const override { return false; }
    std::string group() const override { return record_.group(); }
    // The modifiers give a factor, not a chance: a record with 0.2 and a factor of 1.5 is rolled
    // at 0.3.
    double calcChance(const settings::ISettingsO& state) const override {
        return record_.chance() * record_.modifiers().calcChance(state);
    }
    void onSuccess(settings::ISettingsIO& state) override { record_.modifiers().onSuccess(state); }
    void onFault(settings::ISettingsIO& state) override { record_.modifiers().onFault(state); }

protected:
    const DropItemAsset& record_;
};

class SimpleDropSourceFactory final : public RecordDropSource {
public:
    using RecordDropSource::RecordDropSource;

    bool check(std::string_view targetName, const social::Owner* owner) const override {
        return record_.checkOwner(owner) && RecordDropSource::check(targetName, owner);
    }
    DropInfos info() override {
        return DropSourceInfoFromInventoryItem::MAP({record_.inventoryItem()});
    }
};

struct RichDropItem {
    double ratio;
    std::string item;
};

class RichDropFactory final : public RecordDropSource {
public:
    // The size is raised to at least 0 before it becomes unsigned; otherwise -1 would turn into a
    // huge number and every item would drop.
    explicit RichDropFactory(const DropItemAsset& record)
        : RecordDropSource(record),
          size_(std::max(Value(record.config().firs("size")).toInt(), 0)) {
        for (const std::string& text : record.config().values("drop")) {
            RichDropItem& each = items_.emplace_back();
            // The weight comes first, then the item, parted by white space. An item name therefore
            // can't contain spaces.
            if (!(std::istringstream(text) >> each.ratio >> each.item)) {
                record.env().fail("A drop is a weight and an item, not \"{0}\"", {text});
            }
        }
    }

    /// Each item draws a number below its weight, and the highest win.
    DropInfos info() override {
        // Works on a copy, since the weights are overwritten by the draws and the next roll needs
        // the originals.
        std::vector<RichDropItem> drawn = items_;
        // With weights 4 and 1 and random numbers 0.2 and 0.9 the draws are 0.8 and 0.9, so at
        // size 1 the lighter item wins this time.
        for (RichDropItem& each : drawn) each.ratio *= Random::shared().next();
        std::ranges::sort(drawn, std::greater(), &RichDropItem::ratio);
        // If the size exceeds the number of items, all of them drop; without the limit, resizing
        // would add blank entries.
        drawn.resize(std::min(drawn.size(), size_));

        DropInfos infos;
        for (const RichDropItem& each : drawn) {
            infos.push_back(
                make<DropSourceInfoFromInventoryItem>(droppedItemOf(record_, each.item)));
        }
        return infos;
    }

private:
    const size_t size_;
    std::vector<RichDropItem> items_;
};

}  // namespace

DropItemAsset::DropItemAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      provider_(getFirst("provider", "")),
      group_(getFirst("group", "")),
      owner_(getFirstEnum("owner", social::Owner::ANY)),
      target_(templateMatcher(getFirst("targetName", "*"))),
      chance_(getFirstNumber("chance", 0)),
      inventoryItem_(getFirst("inventoryItem")),
      rules_(make<rules::RuleAssetsList>(*this, element)),
      modifiers_(make<dropModf::DropModfAssetsList>(*this, element)),
      config_(*this, element) {}

// The factory is made here and not in the constructor because it receives the whole record and may
// read its config at once, as the rich one does.
void DropItemAsset::init() {
    AssetItem::init();
    factory_ = env().injector().get<IDropSourceFactoryFactory>(provider_)->create(*this);
}

Ref<inventory::InventoryItemAsset> DropItemAsset::inventoryItem() const {
    return droppedItemOf(*this, inventoryItem_);
}

DropSources DropItemAssetsList::getAvaliableDropSources(std::string_view targetName,
                                                        const social::Owner* owner) const {
    // Target, owner and rules are tested anew at each call, so the result holds for the present
    // moment only.
    DropSources sources;
    for (const Ref<DropItemAsset>& each : list()) {
        IDropSourceFactory& factory = each->sourceFactory();
        if (factory.check(targetName, owner)) sources.push_back(factory.create());
    }
    return sources;
}

Ref<IDropSourceFactory> SimpleDropSourceFactoryFactory::create(const DropItemAsset& dropItem) {
    return make<SimpleDropSourceFactory>(dropItem);
}

Ref<IDropSourceFactory> RichDropFactoryFactory::create(const DropItemAsset& dropItem) {
    return make<RichDropFactory>(dropItem);
}

}  // namespace model::drop
