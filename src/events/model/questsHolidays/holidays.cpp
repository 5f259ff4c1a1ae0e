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

}  // namespace

HolidayChapter::HolidayChapter(Ref<questsChapters::QuestChapterAsset> asset,
                               const Ref<time::IServerTime>& serverTime)
    : asset_(std::move(asset)),
      timer_(make<timers::DateRangeTimer>(serverTime, serverTime->readyStatus(),
                                          asset_->holiday->range)) {}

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
// right that was ahead finds it as he left it.
void HolidaysChain::begin(const Ref<IHolidayChapter>& holiday) {
    const int year = Date(holiday->timer()->startTime()).local().year;
    {
        const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
        if (settings_->readIntDef(yearKey(*holiday), year) < year) {
            settle(holiday);
            reopenQuests(*holiday);
        }
        settings_->writeInt(yearKey(*holiday), year);
    }
    goOn(holiday);
}

void HolidaysChain::goOn(const Ref<IHolidayChapter>& holiday) {
    const Ref<quests::QuestAsset> quest = nextOf(*holiday);
    if (!quest || !holiday->timer()->isRunning()) return;
    onTriggered(this, open(quest, holiday)->closedStatus(), [this, holiday] { goOn(holiday); });
}

void HolidaysChain::end(const Ref<IHolidayChapter>& holiday) {
    settle(holiday);
    // Whoever has no year yet has closed them in an earlier one.
    if (!settings_->hasKey(yearKey(*holiday))) reopenQuests(*holiday);
}

// The holiday may have passed while the game was closed: then what has begun is opened once more,
// to see how far it was.
void HolidaysChain::settle(const Ref<IHolidayChapter>& holiday) {
    const Ref<quests::QuestAsset> asset = nextOf(*holiday);
    if (!asset) return;
    const auto last = std::find_if(opened_.rbegin(), opened_.rend(),
                                   [&](const auto& each) { return each->asset() == asset; });
    if (last == opened_.rend() && !settings_->hasKey(asset->questLocationPath())) return;
    const Ref<HolidayQuest> quest = last == opened_.rend() ? open(asset, holiday) : *last;
    if (quest->allTasksComplted()->triggerValue()) {
        quest->closeByItself();
    } else {
        quest->giveUp();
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
