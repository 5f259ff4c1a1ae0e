#pragma once

#include "datafiles/model/text/text_storage.h"
#include "events/model/questsTimedChain/timed_quests.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/model/windows/banner_window.h"
#include "services/model/settings/local_settings.h"

namespace model::questsTimedChain {

/// Says that a quest has come, or that its time has run out.
class TimedQuestBanner final : public virtual Object {
public:
    explicit TimedQuestBanner(Inject in) : banners_(in), texts_(in), assets_(in), levels_(in) {}

    Ref<view::IOfferHandle> displayStart(const TimedQuestAsset& quest);
    Ref<view::IOfferHandle> displayFault(const TimedQuestAsset& quest);

private:
    Ref<view::IOfferHandle> display(const TimedQuestAsset& quest, const Ref<text::ITextItem>& text,
                                    const char* picture, const char* sound);

    Ref<windows::IBannerWindow> banners_;
    Ref<text::ITextStorage> texts_;
    Ref<IGameAssets> assets_;
    Ref<gameLevels::IGameLevels> levels_;
};
using ITimedQuestBanner = TimedQuestBanner;

/// Catches up at home with what has happened to the timed quests meanwhile: one banner for each
/// that has come or was missed; then the tasks that are done pay, while the player sees their
/// panel.
class ShowTimedQuestsEvents final : public Command, public IAsyncQueueTask {
public:
    explicit ShowTimedQuestsEvents(Inject in)
        : request_(in), quests_(in), banners_(in), panels_(in), announced_(in) {}
    void execute() override;

    int priority() const override { return 55; }
    void start(const Ref<ISuspended>& done) override;

private:
    class Announcement;
    class CloseTimedQuest;

    void announce(const TimedQuestAsset& quest, const ITimedGroup& group, IAsyncQueue& queue);

    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<ITimedQuestsList> quests_;
    Ref<ITimedQuestBanner> banners_;
    Ref<ITimedQuestPanel> panels_;
    /// The quests of whose beginning this device has told.
    Ref<settings::ILocalSettings> announced_;
};

}  // namespace model::questsTimedChain
