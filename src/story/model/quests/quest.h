#pragma once

#include <string>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "platform/core/context.h"
#include "screens/model/diary/dialog.h"
#include "screens/model/displayImage/image.h"
#include "utils/async/async_result.h"
#include "utils/enum.h"

namespace model::inventoryExchange {
class InventoryExchange;
}
namespace model::questsChapters {
class IChapter;
}
namespace model::questTasks {
class IQuestTask;
class QuestTaskAsset;
}  // namespace model::questTasks

namespace model::quests {

class QuestAsset;

/// Where a quest shows: in which window, and on which button its badge stands.
class QuestCategoryType final : public Enum<QuestCategoryType> {
public:
    static Constant UNKNOWN, COLLECTION, ACHIEVEMENT, EVENT, HIDDEN, TIMED_EVENT, HOLIDAYS,
        CHARACTER;
    using Enum::Enum;
};
inline QuestCategoryType::Constant QuestCategoryType::UNKNOWN = define("unknown");
inline QuestCategoryType::Constant QuestCategoryType::COLLECTION = define("collection");
inline QuestCategoryType::Constant QuestCategoryType::ACHIEVEMENT = define("achievement");
inline QuestCategoryType::Constant QuestCategoryType::EVENT = define("event");
inline QuestCategoryType::Constant QuestCategoryType::HIDDEN = define("hidden");
inline QuestCategoryType::Constant QuestCategoryType::TIMED_EVENT = define("timed_event");
inline QuestCategoryType::Constant QuestCategoryType::HOLIDAYS = define("holidays");
inline QuestCategoryType::Constant QuestCategoryType::CHARACTER = define("character");

/// What is shown in place of the tasks of a quest that has to wait.
class IQuestLock : public virtual Object {
public:
    virtual bool locked() const = 0;
    virtual Ref<displayImage::IImage> image() const = 0;
    virtual Ref<text::ITextItem> text() const = 0;
    virtual Ref<text::ITextItem> description() const = 0;
};

/// The way to pay for not waiting.
class IQuestUnlock : public virtual Object {
public:
    virtual bool canUnlock() const = 0;
    virtual bool displayPlusIcon() const = 0;
    /// These two only when it `canUnlock`.
    virtual Ref<displayImage::IImage> unlockImage() const = 0;
    virtual Ref<IAsyncResult> unlock(inventoryExchange::InventoryExchange& exchange) = 0;
};

class NoQuestLock final : public IQuestLock {
public:
    static const Ref<NoQuestLock> INSTANCE;

    bool locked() const override { return false; }
    Ref<displayImage::IImage> image() const override;
    Ref<text::ITextItem> text() const override;
    Ref<text::ITextItem> description() const override;
};
inline const Ref<NoQuestLock> NoQuestLock::INSTANCE = make<NoQuestLock>();

class NoQuestUnlock final : public IQuestUnlock {
public:
    static const Ref<NoQuestUnlock> INSTANCE;

    bool canUnlock() const override { return false; }
    bool displayPlusIcon() const override { return false; }
    Ref<displayImage::IImage> unlockImage() const override;
    Ref<IAsyncResult> unlock(inventoryExchange::InventoryExchange& exchange) override;
};
inline const Ref<NoQuestUnlock> NoQuestUnlock::INSTANCE = make<NoQuestUnlock>();

/// A step of the story, or an achievement: a few tasks, and what the player gets for them. It
/// starts, runs until its tasks are done, and waits to be closed. One quest may have several such
/// objects, so compare their names.
class IQuest : public virtual INotifyPropertyChanged {
public:
    /// Null for what only stands in for quests to come.
    virtual Ref<QuestAsset> asset() const = 0;
    virtual std::string name() const = 0;
    /// "bunch/quest"
    virtual std::string fullName() const = 0;
    virtual QuestCategoryType* category() const = 0;
    /// `NoChapter` when it has none.
    virtual Ref<questsChapters::IChapter> chapter() const = 0;

    // ---- How it looks.
    virtual Ref<displayImage::IImage> image() const = 0;
    virtual Ref<displayImage::IImage> typeIcon() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    virtual Ref<text::ITextItem> description() const = 0;
    virtual Ref<text::ITextItem> hintText() const = 0;
    /// Whether it takes part in badges.
    virtual bool display() const = 0;
    /// Each may be null.
    virtual Ref<diary::IDialog> startDialog() const = 0;
    virtual Ref<diary::IDialog> informationDialog() const = 0;
    virtual Ref<diary::IDialog> completeDialog() const = 0;
    virtual Ref<IQuestLock> lock() const = 0;
    virtual Ref<IQuestUnlock> unlock() const = 0;

    // ---- How far it is.
    /// Started, and not yet closed.
    virtual Ref<ITrigger> activeStatus() const = 0;
    virtual Ref<ITrigger> allTasksComplted() const = 0;
    /// Both turn true with the close.
    virtual Ref<ITrigger> completedStatus() const = 0;
    virtual Ref<ITrigger> closedStatus() const = 0;
    /// In the order of the file. Don't ask a closed quest.
    virtual std::vector<Ref<questTasks::IQuestTask>> tasks() const = 0;
    /// The first task that isn't closed, or null.
    virtual Ref<questTasks::QuestTaskAsset> lastUncomplitedUnclosedTask() const = 0;

    // ---- Its end.
    virtual int commonCoinsReward() const = 0;
    /// Pays the quest, its tasks and, with its last quest, the chapter, all as one step. Succeeds
    /// with true; with false, and nothing has happened, when tasks are open and there is no
    /// `force`.
    virtual Ref<IAsyncResult> close(bool force) = 0;
};

/// A quest has started. It isn't sent again when the game starts anew.
class NtfQuestActivated final : public Notice<IQuest&> {};
/// A quest was closed: first this, then the next. It counts as closed already.
class NtfQuestCompleted final : public Notice<IQuest&> {};
class NtfQuestClosed final : public Notice<IQuest&> {};

/// When an effect of the story has its turn among the tasks of a screen: its `order` is the task's
/// priority.
class QuestEventsOrder final : public Enum<QuestEventsOrder> {
public:
    static Constant BEFORE_CHAPTER_COMPLETE, ON_CHAPTER_COMPLETE, AFTER_CHAPTER_COMPLETE;
    static Constant BEFORE_QUEST_COMPLETE, ON_QUEST_COMPLETE, AFTER_QUEST_COMPLETE;
    static Constant BEFORE_QUEST_ACTIVATE, ON_QUEST_ACTIVATE, AFTER_QUEST_ACTIVATE;
    static Constant BEFORE_QUEST_REWARD, ON_QUEST_REWARD, AFTER_QUEST_REWARD;
    QuestEventsOrder(std::string name, int priority) : Enum(std::move(name), priority) {}
};
inline QuestEventsOrder::Constant QuestEventsOrder::BEFORE_CHAPTER_COMPLETE =
    define("beforeChapterComplete", 9);
inline QuestEventsOrder::Constant QuestEventsOrder::ON_CHAPTER_COMPLETE =
    define("onChapterComplete", 10);
inline QuestEventsOrder::Constant QuestEventsOrder::AFTER_CHAPTER_COMPLETE =
    define("afterChapterComplete", 11);
inline QuestEventsOrder::Constant QuestEventsOrder::BEFORE_QUEST_COMPLETE =
    define("beforeQuestComplete", 29);
inline QuestEventsOrder::Constant QuestEventsOrder::ON_QUEST_COMPLETE =
    define("onQuestComplete", 30);
inline QuestEventsOrder::Constant QuestEventsOrder::AFTER_QUEST_COMPLETE =
    define("afterQuestComplete", 31);
inline QuestEventsOrder::Constant QuestEventsOrder::BEFORE_QUEST_ACTIVATE =
    define("beforeQuestActivate", 59);
inline QuestEventsOrder::Constant QuestEventsOrder::ON_QUEST_ACTIVATE =
    define("onQuestActivate", 60);
inline QuestEventsOrder::Constant QuestEventsOrder::AFTER_QUEST_ACTIVATE =
    define("afterQuestActivate", 61);
inline QuestEventsOrder::Constant QuestEventsOrder::BEFORE_QUEST_REWARD =
    define("beforeQuestReward", 69);
inline QuestEventsOrder::Constant QuestEventsOrder::ON_QUEST_REWARD = define("onQuestReward", 70);
inline QuestEventsOrder::Constant QuestEventsOrder::AFTER_QUEST_REWARD =
    define("afterQuestReward", 71);

}  // namespace model::quests
