/*
 * Reads timed quests from their XML records and sorts the quests of a bunch by chapter. The base
 * class of the bunch reads the quest list first; groupByChapter() then collects the quests of each
 * chapter, and TimedQuestGroup parts them into common ones and the final one. A chapter without a
 * common quest, or without exactly one final quest, is reported through fail().
 */
#include "events/model/questsTimedChain/timed_quest_assets.h"

#include <algorithm>

#include "story/model/quests/record_looks.h"
#include "utils/functional/converters.h"

namespace model::questsTimedChain {
namespace {

using Quests = TimedQuestGroup::Quests;

Quests choose(const Quests& quests, bool last) {
    Quests chosen = quests;
    // Erasing from a copy keeps the order of the input: of A, B and a final F, `last` false leaves
    // A and B, true leaves F.
    std::erase_if(chosen, [last](const auto& each) { return each->finalInChain != last; });
    return chosen;
}

Quests commonOf(const Quests& quests) {
    const Quests common = choose(quests, false);
    const TimedQuestAsset& any = *quests.front();
    if (common.empty()) any.env().fail("commonList of {0} is empty", {any.chapter});
    return common;
}

Ref<TimedQuestAsset> finalOf(const Quests& quests) {
    const Quests finals = choose(quests, true);
    const TimedQuestAsset& any = *quests.front();
    if (finals.size() != 1)
        any.env().fail("finalList of {0} has {1} values", {any.chapter, finals.size()});
    return finals.front();
}

std::vector<Ref<TimedQuestGroup>> groupByChapter(const quests::QuestBunchAsset& bunch) {
    std::vector<Quests> chapters;
    for (const Ref<quests::QuestAsset>& each : bunch.quests->list()) {
        const auto quest = cast<TimedQuestAsset>(each);
        if (!quest) bunch.env().fail("{0} is no timed quest", {each->toString()});
        // Quests of a chapter needn't stand together: chapters a, b, a give a group a with two
        // quests and b with one. A list is made with its first quest, so front() is valid here and
        // in TimedQuestGroup.
        const auto found = std::ranges::find_if(
            chapters, [&](const Quests& own) { return own.front()->chapter == quest->chapter; });
        if (found == chapters.end()) {
            chapters.push_back({quest});
        } else {
            found->push_back(quest);
        }
    }
    std::vector<Ref<TimedQuestGroup>> groups;
    for (const Quests& each : chapters) groups.push_back(make<TimedQuestGroup>(each));
    return groups;
}

}  // namespace

TimedQuestAsset::TimedQuestAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestAsset(container, element),
      eventStartDelay(getFirstAssetItem<assets::IntervalAsset>("eventStartDelay", nullptr)),
      eventDuration(getFirstAssetItem<assets::IntervalAsset>("eventDuration")),
      itemStartIcon(getFirst("itemStartIcon", "")),
      itemCompleteIcon(getFirst("itemCompleteIcon", "")),
      itemLoseIcon(getFirst("itemLoseIcon", "")),
      questionIcon(getFirst("questionIcon", "")),
      finalInChain(getFirstBool("finalInChain", false)),
      progressIcons_(StringSplit(",")(getFirst("progressIcon", ""))) {}

Ref<displayImage::IImage> TimedQuestAsset::getProgressIcon(int tasksDone) const {
    // The cast comes before the subtraction, as size() is unsigned and 0 - 1 would wrap. Without
    // pictures this is -1, which must not reach clamp() as its upper bound. With three pictures, 5
    // tasks done show index 2.
    const int last = static_cast<int>(progressIcons_.size()) - 1;
    return quests::pictureNamed(*this,
                                last < 0 ? "" : progressIcons_[std::clamp(tasksDone, 0, last)]);
}

TimedQuestGroup::TimedQuestGroup(const Quests& quests)
    : chapter(quests.front()->chapter),
      commonQuests(commonOf(quests)),
      finalQuest(finalOf(quests)) {}

TimedQuestBunchAsset::TimedQuestBunchAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestBunchAsset(container, element), groups(groupByChapter(*this)) {}

}  // namespace model::questsTimedChain
