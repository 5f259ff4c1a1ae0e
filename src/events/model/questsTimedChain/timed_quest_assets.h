#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/interval_asset.h"
#include "story/model/quests/quest_assets.h"

namespace model::questsTimedChain {

/// A quest of the category "timed_event": it comes after a while, and then it must be done before
/// its time runs out.
class TimedQuestAsset final : public quests::QuestAsset {
public:
    TimedQuestAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// What the player works on, after so many tasks. Beyond the last picture it stays at that one.
    Ref<displayImage::IImage> getProgressIcon(int tasksDone) const;

    /// From the end of the quest before it until it opens; null for no wait.
    const Ref<assets::IntervalAsset> eventStartDelay;
    const Ref<assets::IntervalAsset> eventDuration;
    /// Its marks on the banner of its chain: while it runs, when it is done, when it was missed,
    /// and before it has come. Each is the name of a picture, and may be empty.
    const std::string itemStartIcon, itemCompleteIcon, itemLoseIcon, questionIcon;
    /// It comes last, when all others of its chapter are done.
    const bool finalInChain;

private:
    const std::vector<std::string> progressIcons_;
};

/// The quests of one chapter, in the order in which they come.
class TimedQuestGroup final : public virtual Object {
public:
    using Quests = std::vector<Ref<TimedQuestAsset>>;

    /// `quests` are all that name one chapter: the last one of the chain, and at least one other.
    explicit TimedQuestGroup(const Quests& quests);

    const Ref<questsChapters::QuestChapterAsset> chapter;
    const Quests commonQuests;
    const Ref<TimedQuestAsset> finalQuest;
};

/// A bunch of the kind "timed_chain".
class TimedQuestBunchAsset final : public quests::QuestBunchAsset {
public:
    TimedQuestBunchAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// In the order in which the quests first name their chapters.
    const std::vector<Ref<TimedQuestGroup>> groups;
};

}  // namespace model::questsTimedChain
