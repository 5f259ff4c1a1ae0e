/*
 * Declares the window that hands out a chapter's crystals, and the service that brings it to the
 * screen at once or as a task. Inside the view, result_ and stays_ work as a pair: init() suspends
 * the result and the end of the flight releases it, so whoever watches windowResult() hears of the
 * end only after the landing.
 */
#pragma once

#include "player/model/profile/profile.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/view/windows/window_roles.h"
#include "story/model/questsChapters/chapter.h"
#include "utils/flags/conditional_object_value.h"

namespace ui {
// Naming the class is enough here, as it is held by Ref; the .cpp includes its full header.
class chapter_reward_window;
}

namespace view::questsChapters {

/// Nova cheers beside a basket of crystals. A touch anywhere sends them to their counter, and the
/// window stays until they have landed.
class ChapterRewardWindowView final : public IWindowWithButtonBack,
                                      public IWindowFromCustomLayout,
                                      public IWindowWithColoredBackground,
                                      public IWindowWithPresentationSound,
                                      public IWindowWithFlags,
                                      public IWindowWithTouchOut {
public:
    ChapterRewardWindowView(Inject in, int crystals);
    void init() override;

    DisplayObject* windowRoot() override;
    ObservableValue<Value>& windowResult() override { return *result_; }
    void destroyWindow() override { destroy(); }

    std::string customLayoutName() const override { return "application"; }
    // Fully clear, as display() queues a backdrop of its own with this window.
    double coloredBackgroundAlpha() const override { return 0; }
    std::string windowPresentationSoundName() const override { return "chapter_reward_window"; }
    Ref<ISet> windowFlags() override { return flags_; }
    // Goes through collect() rather than straight to close(), so the crystals fly in this case
    // too.
    void touchOutOfWindow() override { collect(); }
    bool backButtonClicked() override;

private:
    void collect();

    const Ref<ui::chapter_reward_window> clip_;
    const int crystals_;
    Ref<model::profile::IProfile> profile_;
    Ref<model::displayAnimation::IDisplayAnimationsFactory> animations_;
    Ref<module::display::flyaway::IFlyAway> flyAway_;
    Ref<model::sound::ISoundSystem> sound_;

    // Filled once by the constructor; windowFlags() hands out this same set on each call.
    const Ref<ISet> flags_;
    const Ref<SuspendedObjectValue> result_ = make<SuspendedObjectValue>(Value());
    /// Null once the crystals are on their way.
    Ref<ISuspended> stays_;
};

// Keeps nothing between calls but the injector, so each display() builds a view of its own.
class ChapterRewardWindow final : public model::questsChapters::IChapterRewardWindow {
public:
    explicit ChapterRewardWindow(Inject in) : injector_(in.injector()) {}

    Ref<IOfferHandle> display(const Ref<model::questsChapters::IChapter>& chapter) override;
    // The chapter's crystals are held back from this call until the task starts.
    Ref<IAsyncQueueTask> displayAsTask(const Ref<model::questsChapters::IChapter>& chapter,
                                       int priority) override;

private:
    // Not owned: the injector has to outlive this object and its tasks.
    Injector& injector_;
};

}  // namespace view::questsChapters
