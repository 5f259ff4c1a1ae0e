#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "services/model/dataStorage/data_storage.h"
#include "story/model/quests/quest.h"
#include "utils/collections/viewed_array_list.h"

namespace model::quests {

class QuestBunchAssetsList;

/// Quests in the order in which they came: all of them, and those of each category.
class QuestsByCategory : public virtual Object {
public:
    ListOf<IQuest> questsList() const { return all_; }
    ListOf<IQuest> questsByCategory(const QuestCategoryType* category) const {
        return byCategory_.at(category);
    }

protected:
    QuestsByCategory();
    void append(const Ref<IQuest>& quest);
    void remove(const Ref<IQuest>& quest);

private:
    const Ref<ViewedArrayList> all_ = make<ViewedArrayList>();
    std::map<const QuestCategoryType*, Ref<ViewedArrayList>> byCategory_;
};

/// The quests that the player has closed. The player's table is the truth; the lists are filled
/// from it at the start and follow each change of this device. Don't ask before the tables are
/// loaded.
class ClosedQuestsList final : public QuestsByCategory {
public:
    explicit ClosedQuestsList(Inject in);
    void init() override;

    bool isClosed(const Ref<QuestAsset>& quest) const;
    /// A new trigger, which follows the table for as long as somebody holds it.
    Ref<ITrigger> closedQuestsTrigger(const Ref<QuestAsset>& quest);
    /// Those that the table has now, in its order.
    std::vector<Ref<IQuest>> closedQuests() const;

    /// Quests that come again can be closed again, too.
    void reopen(const std::vector<Ref<QuestAsset>>& quests);

private:
    using Row = dataStorage::UserCompletedQuestsRecord;

    void readTable();

    Ref<dataStorage::IDataStorage> storage_;
    Ref<QuestBunchAssetsList> assets_;
    Ref<NtfQuestCompleted> completed_;
    std::set<std::string> paths_;
    std::vector<std::pair<std::string, Weak<Trigger>>> triggers_;
};
using IClosedQuestsList = ClosedQuestsList;

/// The quests that run.
class QuestsList final : public QuestsByCategory {
public:
    explicit QuestsList(Inject in) : closed_(in) {}

    std::vector<Ref<IQuest>> quests() const { return questsList().items(); }
    /// The quest of a record when it is closed or runs, else null.
    Ref<IQuest> getQuest(const Ref<QuestAsset>& asset) const;

    /// While the handle is held, the quest is in the lists whenever it is active.
    [[nodiscard]] Ref<ISuspended> put(const Ref<IQuest>& quest);

private:
    Later<IClosedQuestsList> closed_;
};
using IQuestsList = QuestsList;
using IQuestInListFactory = QuestsList;

}  // namespace model::quests
