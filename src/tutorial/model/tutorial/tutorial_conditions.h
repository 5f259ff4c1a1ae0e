#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "board/model/gameStatus/game_status.h"
#include "player/model/profile/property_scale.h"
#include "screens/view/application/application_view.h"
#include "tutorial/model/tutorial/tutorial_request.h"
#include "utils/binding/value_handle.h"

// When steps may begin.

namespace model::inventory {
class IInventoryItem;
}
namespace model::quests {
class IQuest;
class QuestAsset;
}  // namespace model::quests

namespace model::tutorial {

/// What all conditions have in common.
class TutorialCondition : public ITutorialCondition {
public:
    Signal<>& startSignal() final { return start_; }
    void remove() override;

protected:
    /// Keeps a handle or a listener until the condition is removed.
    void follow(const Ref<ISuspended>& handle) { handles_.push_back(handle); }
    void follow(const Slot& slot) { slots_.push_back(slot); }
    /// Sends the start signal whenever the trigger is true, now or later.
    void raiseWhen(const Ref<ITrigger>& trigger);
    void raise() { start_.dispatch(); }
    /// Sends the start signal right after what is just happening.
    void raiseSoon();

private:
    Signal<> start_;
    std::vector<Ref<ISuspended>> handles_;
    std::vector<Slot> slots_;
};

/// No window is open or waits.
class OnScreenWithoutWindows final : public TutorialCondition {
public:
    explicit OnScreenWithoutWindows(Inject in) : view_(in) {}
    void register_() override;
    bool check() override;

private:
    const Ref<view::IApplicationView> view_;
};

/// The player is past other steps.
class OnTutorialCompleted final : public TutorialCondition {
public:
    OnTutorialCompleted(Inject in, std::string name) : injector_(in.injector()), name_(name) {}
    void register_() override;
    bool check() override { return completed_->triggerValue(); }

private:
    Injector& injector_;
    const std::string name_;
    Ref<ITrigger> completed_;
};

/// He is on the board of a level of the main sequence.
class OnGameScreen final : public TutorialCondition {
public:
    OnGameScreen(Inject in, int level) : view_(in), status_(in), level_(level) {}
    void register_() override;
    bool check() override;

private:
    const Ref<view::IApplicationView> view_;
    const Ref<gameStatus::IGameStatus> status_;
    const int level_;
};

/// A window of this class is in front.
template <class Window>
class OnOpenWindow final : public TutorialCondition {
public:
    explicit OnOpenWindow(Inject in) : view_(in) {}
    void register_() override {
        raiseWhen(valuePasses(&view_->windowsQueue(), "topWindow",
                              [this](const Value&) { return check(); }));
    }
    bool check() override {
        return dynamic_cast<Window*>(view_->windowsQueue().topWindow()) != nullptr;
    }

private:
    const Ref<view::IApplicationView> view_;
};

/// He has reached the level that an item asks for.
class OnInventoryItemUnlocked final : public TutorialCondition {
public:
    OnInventoryItemUnlocked(Inject in, const std::string& item);
    void register_() override;
    bool check() override;

private:
    Ref<inventory::IInventoryItem> item_;
};

/// It may be tried so often in one run of the game.
class AndRepeatTutorial final : public TutorialCondition {
public:
    explicit AndRepeatTutorial(int times) : left_(times) {}
    void register_() override {}
    bool check() override { return left_ > 0; }
    void onStart() override { --left_; }

private:
    int left_;
};

using Predicate = std::function<bool(int)>;
inline Predicate equals(int n) {
    return [n](int value) { return value == n; };
}
inline Predicate atLeast(int n) {
    return [n](int value) { return value >= n; };
}

/// He is at a certain level.
class OnLevel final : public TutorialCondition {
public:
    OnLevel(Inject in, Predicate wanted) : level_(in.named("level")), wanted_(std::move(wanted)) {}
    void register_() override;
    bool check() override;

private:
    const Ref<profile::IProfilePropertyScale> level_;
    const Predicate wanted_;
};

/// What the conditions below have in common: they ask anew whenever something happens to the quest.
class QuestCondition : public TutorialCondition {
public:
    void register_() override;

protected:
    QuestCondition(Inject in, const std::string& quest);
    /// Null unless it runs.
    Ref<quests::IQuest> running() const;

    Injector& injector_;
    const Ref<quests::QuestAsset> quest_;
};

/// A quest runs, or is `completed` and waits to be closed, or is `closed`.
class OnQuestStatus final : public QuestCondition {
public:
    OnQuestStatus(Inject in, const std::string& quest, bool completed = false, bool closed = false)
        : QuestCondition(in, quest), completed_(completed), closed_(closed) {}
    bool check() override;

private:
    const bool completed_;
    const bool closed_;
};

/// A quest runs, and so many of its tasks are done.
class OnQuestProgress final : public QuestCondition {
public:
    OnQuestProgress(Inject in, const std::string& quest, Predicate wanted)
        : QuestCondition(in, quest), wanted_(std::move(wanted)) {}
    bool check() override;

private:
    const Predicate wanted_;
};

}  // namespace model::tutorial
