#pragma once

#include <functional>

#include "services/model/variables/variables.h"
#include "story/model/quests/home_queue.h"
#include "story/model/quests/quest_assets.h"

namespace model::quests {

/// Plays the cut scenes with which quests start and end, at home, in their turn among all else that
/// is shown there. A player who leaves before a scene is over gets it the next time.
class QuestScenes final : public virtual Object {
public:
    explicit QuestScenes(Inject in)
        : injector_(in.injector()), queue_(in), unseen_(in.named("quest")) {}

    /// Takes the player to his own home, there to a place if it is open, and goes on when he sees
    /// it, unless `owner` has ended.
    void showPlace(Object* owner, const Ref<location::LocationAsset>& place,
                   std::function<void()> then);

    /// It is left out when it is no longer `wanted` by then.
    void playStart(const Ref<diary::IDialog>& dialog, Ref<ITrigger> wanted,
                   std::function<void()> onSeen);
    /// Call it in the transaction that closes the quest.
    void playEnd(const QuestAsset& quest);
    /// For the next start of the game: goes to the place where the quest has ended, and plays what
    /// the player hasn't seen of it.
    void playMissedEnd(const Ref<QuestAsset>& quest);
    /// The quest is closed, and its last scene hasn't been seen to its end.
    bool isEndMissed(const QuestAsset& quest) const;

private:
    class Way;
    class Scene;

    Injector& injector_;
    Ref<HomeQueue> queue_;
    Ref<variables::IVariables> unseen_;
};

}  // namespace model::quests
