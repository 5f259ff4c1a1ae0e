/*
 * Reads goal records and turns them into what the game shows and waits for. Goal names are
 * resolved to records while a list is constructed, but the live goals are asked for only in
 * `getGoalsStatus`, since they exist only with a loaded profile. A list that is not empty must
 * therefore not be asked for its status earlier.
 */
#include "story/model/questsGoals/goal_assets.h"

#include "screens/model/displayImage/just_image.h"
#include "story/model/quests/record_looks.h"
#include "utils/trigger/trigger_listener.h"

namespace model::questsGoals {

QuestsGoalsAsset::QuestsGoalsAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      hasUnlockMessage(getFirstBool("unlockMessage", false)),
      unlockIcon_(getFirst("unlockIcon", "")) {}

Ref<text::ITextItem> QuestsGoalsAsset::unlockMessage() const {
    return quests::textNamed(*this, "quest_goal_unlock_message", {name()});
}

// Unlike the other pictures of the file, this one is written with its ending.
Ref<displayImage::IImage> QuestsGoalsAsset::unlockIcon() const {
    if (unlockIcon_.empty()) return displayImage::NoImage::INSTANCE;
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(), unlockIcon_);
}

RequestGoalAssetsList::RequestGoalAssetsList(assets::IAssetsContainer& container,
                                             XmlElement& element)
    : AssetItem(container, element),
      items_(getPropertyList("requestGoal", [this](const std::string& text) {
          // "!bridge" gives the goal "bridge" with `negated` true, and "bridge" gives the same
          // goal with `negated` false. Only one leading mark is removed.
          const bool negated = text.starts_with('!');
          const auto goals = env().injector().get<QuestsGoalsAssetsList>();
          return RequestGoalItem{goals->getAsset(text.substr(negated ? 1 : 0)), negated};
      })) {}

Ref<ITrigger> RequestGoalAssetsList::getGoalsStatus() const {
    if (items_.empty()) return StaticTrigger::TRUE;
    std::vector<Ref<ITrigger>> all;
    for (const auto& [goal, negated] : items_) {
        const Ref<ITrigger> reached = goal->getInstance()->completed();
        // The cast gives both branches of the conditional one type, as a `NotTrigger` reference
        // and a plain trigger reference differ.
        all.push_back(negated ? Ref<ITrigger>(make<NotTrigger>(reached)) : reached);
    }
    return make<AndTrigger>(std::move(all));
}

}  // namespace model::questsGoals
