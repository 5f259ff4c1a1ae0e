#pragma once

#include <deque>
#include <string>
#include <vector>

#include "platform/core/logger.h"
#include "screens/view/developer/developer_panel.h"
#include "tutorial/model/tutorial/completed_tutorial.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorial/tutorial_request.h"

namespace model::tutorial {

/// Leads the player through the steps that he doesn't know yet, one at a time. A step whose
/// conditions come true joins a queue; when its turn comes and they are still true, its command
/// runs and has the say over all views until it ends. Then the step is never seen again.
///
/// No step may keep the game from the player: one that fails, or leaves him nothing to touch, ends.
class Tutorial final : public ITutorial,
                       public ObservableObject,
                       public view::IDeveloperPanelProvider {
public:
    explicit Tutorial(Inject in);
    void init() override;

    bool active() const override { return running_ != nullptr; }
    ITutorialLock* currentTutorial() const override;
    Ref<ISet> tutorialFlags() const override { return flags_; }
    Ref<ISuspended> suspend(Object* owner) override { return holds_->suspend(owner); }

    /// A line that tells of the lock.
    Ref<DisplayObject> createDeveloperPanelItem(Injector& injector) override;

    const PropertyTable* properties() const override;

protected:
    bool runStep(const StepCommand& command) override;
    void queueStep(const StepCommand& command) override;
    void onDestroy() override;

private:
    class Handle;

    /// A step that is to run: one that has a name, or just a command.
    struct Step {
        Ref<TutorialItem> item;
        StepCommand command;
    };
    enum class End { COMPLETED, ABORTED, BROKEN_OFF };

    void registerSteps();
    void watch(TutorialItem& item);
    void settle(TutorialItem& item);
    void enqueue(TutorialItem& item);

    void updateQueue();
    void start(const Step& step);
    void end(Handle& handle, End how);
    void breakOff();
    void noteError();
    static std::string nameOf(const Step& step);

    Injector& injector_;
    const Ref<ILogger> logger_;
    const Ref<NtfTutorialCompleted> completed_;
    const Ref<ITutorialRequest> request_;
    /// There once the profile is.
    Ref<ICompletedTutorial> record_;
    std::vector<TutorialItem*> watched_;

    std::deque<Step> waiting_;
    Ref<Handle> running_;
    bool starting_ = false;
    const Ref<SuspendedTrigger> holds_ = make<SuspendedTrigger>();
    const Ref<AndSet> flags_ = make<AndSet>();
};

}  // namespace model::tutorial
