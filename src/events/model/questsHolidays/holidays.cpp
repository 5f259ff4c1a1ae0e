#include "events/model/questsHolidays/holidays.h"

#include <algorithm>

#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::questsHolidays {
namespace {

/// Players' files have this key for each holiday: in which year the one began whose quests are in
/// the table of closed ones.
std::string yearKey(const IHolidayChapter& holiday) {
    return holiday.id() + ".year";
}

/// Is there from the end of a holiday until it comes again.
std::string overKey(const IHolidayChapter& holiday) {
    return holiday.id() + ".over";
}

}  // namespace

HolidayChapter::HolidayChapter(Ref<questsChapters::QuestChapterAsset> asset,
                               const Ref<time::IServerTime>& serverTime)
    : asset_(std::move(asset)),
      timer_(make<timers::DateRangeTimer>(serverTime, serverTime->readyStatus(),
                                          asset_->holiday->range)) {}

int HolidayChapter::year(const Date& now) const {
    const YearRange& range = asset_->holiday->range;
    const Date start = range.floor(now);
    return (range.contains(now) ? start : range.floor(start)).local().year;
}

Holidays::Holidays(Inject in) {
    const Ref<time::IServerTime> serverTime(in);
    for (const auto& each : in.get<questsChapters::QuestChapterAssetsList>()->list()) {
        if (each->holiday) list_->addItem(make<HolidayChapter>(each, serverTime));
    }
}

Ref<IHolidayChapter> Holidays::fromChapter(const questsChapters::QuestChapterAsset& chapter) const {
    for (const Ref<IHolidayChapter>& each : list()) {
        if (each->id() == chapter.name()) return each;
    }
    throw NoMatchError(chapter.toString());
}

void HolidaysChain::init() {
    onTriggered(this, serverTime_->readyStatus(), [this] {
        for (const Ref<IHolidayChapter>& each : holidays_->list()) {
            hold(make<ValueHandle>(each->timer(), "isRunning", [this, each](bool runs) {
                uncaught::guard([&] { runs ? begin(each) : end(each); });
            }));
        }
    });
}

void HolidaysChain::onDestroy() {
    for (const Ref<HolidayQuest>& each : std::exchange(opened_, {})) each->destroy();
    QuestBunch::onDestroy();
}

// The quests are opened again only when the holiday is there in a later year: whoever sets a clock
// right that was ahead, or behind, finds it as he left it.
void HolidaysChain::begin(const Ref<IHolidayChapter>& holiday) {
    const int year = holiday->year(Date(serverTime_->ms()));
    const int known = settings_->readIntDef(yearKey(*holiday), 0);
    {
        const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
        settings_->deleteKey(overKey(*holiday));
        if (known > 0 && known < year) {
            settle(holiday, true);
            reopenQuests(*holiday);
        }
        if (known < year) settings_->writeInt(yearKey(*holiday), year);
    }
    goOn(holiday);
}

void HolidaysChain::goOn(const Ref<IHolidayChapter>& holiday) {
    const Ref<quests::QuestAsset> quest = nextOf(*holiday);
    if (!quest || !holiday->timer()->isRunning()) return;
    // All of them need levels. One that has begun may be done already.
    if (!levels_->mainGoesOn()->triggerValue() && !settings_->hasKey(quest->questLocationPath()))
        return;
    onTriggered(this, open(quest, holiday)->closedStatus(), [this, holiday] { goOn(holiday); });
}

void HolidaysChain::end(const Ref<IHolidayChapter>& holiday) {
    if (settings_->readBoolDef(overKey(*holiday), false)) return;
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    // The clock may only be ahead for now.
    settle(holiday, false);
    settings_->writeBool(overKey(*holiday), true);
    const int year = holiday->year(Date(serverTime_->ms()));
    const int known = settings_->readIntDef(yearKey(*holiday), 0);
    // Whoever has no year yet has closed them in an earlier one.
    if (known == 0) reopenQuests(*holiday);
    // It was written down while the clock was a year ahead, and would keep the next holiday empty.
    if (known == year + 1) settings_->writeInt(yearKey(*holiday), year);
}

// The holiday may have passed while the game was closed: then what has begun is opened once more,
// to see how far it was.
void HolidaysChain::settle(const Ref<IHolidayChapter>& holiday, bool forget) {
    const Ref<quests::QuestAsset> asset = nextOf(*holiday);
    if (!asset) return;
    const auto last = std::find_if(opened_.rbegin(), opened_.rend(),
                                   [&](const auto& each) { return each->asset() == asset; });
    if (last == opened_.rend() && !settings_->hasKey(asset->questLocationPath())) return;
    const Ref<HolidayQuest> quest = last == opened_.rend() ? open(asset, holiday) : *last;
    if (quest->allTasksComplted()->triggerValue()) {
        quest->closeByItself();
    } else {
        quest->giveUp(forget);
    }
}

void HolidaysChain::reopenQuests(const IHolidayChapter& holiday) {
    std::vector<Ref<quests::QuestAsset>> own = record_->quests->list();
    std::erase_if(own, [&](const auto& each) {
        return !each->chapter || each->chapter->name() != holiday.id();
    });
    closed_->reopen(own);
}

Ref<quests::QuestAsset> HolidaysChain::nextOf(const IHolidayChapter& holiday) const {
    for (const Ref<quests::QuestAsset>& each : openQuests()) {
        if (each->chapter && each->chapter->name() == holiday.id()) return each;
    }
    return nullptr;
}

Ref<HolidayQuest> HolidaysChain::open(const Ref<quests::QuestAsset>& quest,
                                      const Ref<IHolidayChapter>& holiday) {
    const auto live = injector_.create<HolidayQuest>(quest, settings_, rulesHold(), holiday);
    opened_.push_back(live);
    return live;
}

}  // namespace model::questsHolidays
