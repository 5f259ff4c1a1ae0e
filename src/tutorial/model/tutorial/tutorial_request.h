#pragma once

#include <string>
#include <utility>
#include <vector>

#include "screens/model/tutorial/tutorial.h"

namespace model::tutorial {

/// When a step may begin: the player is in a certain place, a window is open, a quest is done. It
/// watches between `register_` and `remove`, as often as its step is tried.
class ITutorialCondition : public virtual Object {
public:
    virtual void register_() = 0;
    virtual void remove() = 0;
    /// Sent when it has come true. What is sent within `register_` is lost.
    virtual Signal<>& startSignal() = 0;
    /// Whether it is true now.
    virtual bool check() = 0;
    virtual void onStart() {}
};

/// A step that the game knows by name, and that the player does once.
///
///     request.register_("show_game_button")
///         .on<OnTutorialCompleted>("event_1_half")
///         .on<OnScreenWithoutWindows>()
///         .execute<ShowGameButton>(true);
class TutorialItem final : public virtual Object {
public:
    explicit TutorialItem(std::string name) : name_(std::move(name)) {}

    // ---- Its declaration.

    /// It begins when all of its conditions are true, and one has just come true.
    template <class Condition, class... Arguments>
    TutorialItem& on(Arguments... arguments) {
        requireOpen();
        makers_.push_back([arguments...](Injector& injector) {
            return Ref<ITutorialCondition>(injector.create<Condition>(arguments...));
        });
        return *this;
    }
    template <class Step, class... Arguments>
    TutorialItem& execute(Arguments... arguments) {
        requireOpen();
        command_ = StepCommand::of<Step>(std::move(arguments)...);
        return *this;
    }
    /// An object that does its work for as long as the player is past this step.
    template <class Action, class... Arguments>
    TutorialItem& after(Arguments... arguments) {
        afterwards_.push_back([arguments...](Injector& injector) {
            return Ref<Object>(injector.create<Action>(arguments...));
        });
        return *this;
    }

    // ---- Its life, which the tutorial leads.

    const std::string& name() const { return name_; }
    const StepCommand& command() const { return command_; }
    /// It wants to begin.
    Signal<TutorialItem&> startSignal;

    void register_(Injector& injector);
    void remove();
    bool check() const;
    void onStart();
    /// The player is past it: lets the actions that follow it begin.
    void createAfter(Injector& injector);

    std::string toString() const override;

private:
    void requireOpen() const;

    const std::string name_;
    StepCommand command_;
    std::vector<std::function<Ref<ITutorialCondition>(Injector&)>> makers_;
    std::vector<Ref<ITutorialCondition>> conditions_;
    std::vector<std::function<Ref<Object>(Injector&)>> afterwards_;
    bool registered_ = false;
};

/// Takes the steps that the game knows, while it is being configured.
class TutorialRequest final : public virtual Object {
public:
    /// A name that is taken is an error.
    TutorialItem& register_(const std::string& name);
    /// In the order of registration.
    const std::vector<Ref<TutorialItem>>& items() const { return items_; }

private:
    std::vector<Ref<TutorialItem>> items_;
};
using ITutorialRequest = TutorialRequest;

}  // namespace model::tutorial
