#pragma once

#include <string>
#include <vector>

#include "level/model/gameLevels/game_levels.h"
#include "services/model/timers/timer_views.h"
#include "story/model/quests/live_quest.h"
#include "story/model/quests/quest_bunch.h"

// Chapters that are played on some days of each year: the winter holidays, the summer fair.

namespace model::questsHolidays {

/// A chapter with its days.
class HolidayChapter final : public virtual Object {
public:
    HolidayChapter(Ref<questsChapters::QuestChapterAsset> asset,
                   const Ref<time::IServerTime>& serverTime);

    const std::string& id() const { return asset_->name(); }
    /// Runs from the first minute of the first day to the last one of the last day, by the server's
    /// clock.
    Ref<timers::ITimerView> timer() const { return timer_; }
    Ref<questsChapters::IChapter> chapter() const { return asset_->getInstance(); }

    // ---- Its banner.

    Ref<text::ITextItem> title() const { return chapter()->title(); }
    Ref<text::ITextItem> description() const { return asset_->holiday->bannerDescription(); }
    Ref<displayImage::IImage> bannerImage() const { return asset_->holiday->bannerImage(); }
    /// In which one it began, or the last one did.
    int year(const Date& now) const;

private:
    const Ref<questsChapters::QuestChapterAsset> asset_;
    const Ref<timers::DateRangeTimer> timer_;
};
using IHolidayChapter = HolidayChapter;

/// All holidays, in the order of the quest file.
class Holidays final : public virtual Object {
public:
    explicit Holidays(Inject in);

    ListOf<IHolidayChapter> listView() const { return list_; }
    std::vector<Ref<IHolidayChapter>> list() const { return listView().items(); }
    /// An error for a chapter of the story.
    Ref<IHolidayChapter> fromChapter(const questsChapters::QuestChapterAsset& chapter) const;

private:
    const Ref<ViewedArrayList> list_ = make<ViewedArrayList>();
};
using IHolidays = Holidays;

class HolidayQuest final : public quests::LiveQuest {
public:
    HolidayQuest(Inject in, const Ref<quests::QuestAsset>& asset,
                 const Ref<settings::ISettingsIO>& settings, const Ref<ITrigger>& mayStart,
                 Ref<IHolidayChapter> holiday)
        : LiveQuest(in, asset, settings, mayStart), holyday_(std::move(holiday)) {}

    /// The journals and the data know it by this spelling.
    const Ref<IHolidayChapter>& holyday() const { return holyday_; }

private:
    const Ref<IHolidayChapter> holyday_;
};
using IHolidayQuest = HolidayQuest;

using HolidaysQuestBunchAsset = quests::QuestBunchAsset;

/// "holidays": the quests of each holiday, one after another. With the holiday the running one
/// ends, too. If its tasks are done it is closed and paid. The next year all of them come again.
class HolidaysChain final : public quests::QuestBunch {
public:
    HolidaysChain(Inject in, const Ref<HolidaysQuestBunchAsset>& asset,
                  const Ref<settings::ISettingsIO>& settings)
        : QuestBunch(in, asset, settings),
          injector_(in.injector()),
          record_(asset),
          settings_(settings),
          storage_(in),
          closed_(in),
          holidays_(in),
          levels_(in),
          serverTime_(in) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    void begin(const Ref<IHolidayChapter>& holiday);
    /// Opens the next quest.
    void goOn(const Ref<IHolidayChapter>& holiday);
    void end(const Ref<IHolidayChapter>& holiday);
    /// Ends the quest that runs. What isn't done can still go on unless it is to be forgotten.
    void settle(const Ref<IHolidayChapter>& holiday, bool forget);
    void reopenQuests(const IHolidayChapter& holiday);

    /// The first one that isn't closed, or null.
    Ref<quests::QuestAsset> nextOf(const IHolidayChapter& holiday) const;
    Ref<HolidayQuest> open(const Ref<quests::QuestAsset>& quest,
                           const Ref<IHolidayChapter>& holiday);

    Injector& injector_;
    const Ref<HolidaysQuestBunchAsset> record_;
    const Ref<settings::ISettingsIO> settings_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<quests::IClosedQuestsList> closed_;
    Ref<IHolidays> holidays_;
    Ref<gameLevels::IGameLevels> levels_;
    Ref<time::IServerTime> serverTime_;
    /// Windows may still show those that are over.
    std::vector<Ref<HolidayQuest>> opened_;
};
using HolidaysChainFactory = quests::BunchFactory<HolidaysChain>;

}  // namespace model::questsHolidays
