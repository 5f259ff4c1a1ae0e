/*
 * Makes the things of a quest drop and counts them when they land. While a task listens, it
 * answers drop requests that fit its record by registering a DropSource with the record's chance.
 * The source makes a drop info that holds the task, and applying that info adds the progress.
 * GetDropTask works with bushes alone and only counts, while DropTask works with any Target and
 * may also put items into the inventory.
 */
#include "story/model/questTasks/drop_tasks.h"

#include <sstream>

#include "player/model/inventory/inventory_item.h"
#include "rewards/model/dropBush/bush.h"
#include "screens/model/displayImage/just_image.h"
#include "story/model/quests/quest_assets.h"
#include "utils/template/template_matcher.h"

namespace model::questTasks {
namespace {

using drop::DropSource;

/// A thing of a task. It is counted when it has landed, even if the game ends before.
class TaskDropInfo final : public drop::IDropSourceInfo {
public:
    // The record is kept by reference; it stays valid because task_ holds the task that it belongs
    // to.
    TaskDropInfo(Ref<DropTask> task, const DropAsset& record, std::string target)
        : task_(std::move(task)), record_(record), target_(std::move(target)) {}

    Ref<displayImage::IImage> image() const override { return record_.picture(); }
    std::string dropName() const override {
        return record_.inventoryItem ? record_.inventoryItem->name() : std::string();
    }
    bool importan() const override { return record_.display; }
    std::string dropTarget() const override { return target_; }
    void apply(const drop::EventContext& context) override { task_->take(context); }
    // The claim names the task by its path, so it doesn't depend on the reference in task_.
    std::optional<drop::DropClaim> claim() const override {
        return {{DropTask::CLAIM, record_.questTaskLocationPath(), 1}};
    }

private:
    const Ref<DropTask> task_;
    const DropAsset& record_;
    const std::string target_;
};

}  // namespace

GetDropAsset::GetDropAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      bush(templateMatcher(getFirst("bush"))),
      chance(getFirstNumber("chance")),
      owner(getFirstEnum("owner", social::Owner::ANY)) {}

void GetDropTask::initListening(Object* listener) {
    service<drop::NtfRequestDrop>()->add(listener, [this](drop::IDropRequest& request) {
        // A request from anything but a bush is passed over; the bush's group name then has to fit
        // the record's template.
        const auto group = cast<dropBush::BushDropRequestGroup>(request.group());
        if (!group || !record().bush(group->dropGroupName())) return;
        if (!record().owner->equals(group->owner())) return;
        // The captured reference keeps the task alive until the drop has been applied, which may
        // be after the listener has ended.
        request.registerDrop(make<DropSource>(false, record().chance, [self = Ref(this)] {
            return make<drop::DropSourceInfo>(
                self->record().completedIcon(), self->record().complitedIconName, false,
                self->questAsset()->dropTarget(),
                [self](const drop::EventContext&) { self->incrementTaskProgress(); });
        }));
    });
}

DropAsset::DropAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      target(getFirstEnum("target", Target::ANY)),
      targetName(getFirst("targetName", "")),
      chance(getFirstNumber("chance")),
      display(getFirstBool("display", false)),
      inventoryItem(assetFromStorage<inventory::InventoryItemAssetsList>(
          "inventoryItem", Ref<inventory::InventoryItemAsset>())),
      giveItems(getFirstInt("giveItems", 0)),
      itemImage_(getFirst("itemImage")) {
    // give() uses inventoryItem without a check, so a record with an amount but no item is
    // reported as it loads.
    if (giveItems > 0 && !inventoryItem) {
        env().fail("{0} gives items, but not which", {questTaskLocationPath()});
    }
}

Ref<displayImage::IImage> DropAsset::picture() const {
    if (inventoryItem) return inventoryItem->image();
    std::vector<std::string> files;
    // An image list such as leaf,glow becomes leaf.png and glow.png, joined in one image. Spaces
    // around a comma stay in the names.
    std::istringstream names(itemImage_);
    for (std::string each; std::getline(names, each, ',');) files.push_back(each + ".png");
    return make<displayImage::JustImageLasagna>(env().injector().get<IGameAssets>(), files);
}

void DropAsset::give(const drop::EventContext& context) const {
    if (giveItems > 0) inventoryItem->itemInstance()->give(giveItems, context);
}

void DropTask::initListening(Object* listener) {
    features_ = record().target->requestFeatures(listener, injector());
    service<drop::NtfRequestDrop>()->add(listener, [this](drop::IDropRequest& request) {
        const auto& group = request.group();
        if (!record().target->test(group.get())) return;
        const std::string& name = record().targetName;
        // An empty name takes each group that has passed the test, even a null one if the target
        // is ANY; a set name needs a group with exactly that name.
        if (!name.empty() && (!group || group->dropGroupName() != name)) return;
        request.registerDrop(make<DropSource>(
            false, record().chance, [self = Ref(this)]() -> Ref<drop::IDropSourceInfo> {
                return make<TaskDropInfo>(self, self->record(), self->questAsset()->dropTarget());
            }));
    });
}

void DropTask::destroyListening() {
    // Cleared as it is released, so a second call does nothing.
    if (features_) std::exchange(features_, nullptr)->release();
}

void DropTask::take(const drop::EventContext& context) {
    // Things that land after completion still give their items, though they add no progress.
    // Giving comes first, so listeners of the completion run after the items are given.
    record().give(context);
    incrementTaskProgress();
}

DropTask::Helper DropTask::createHelper() {
    return record().target->createHelper(record().picture(), record().targetName, injector());
}

}  // namespace model::questTasks
