#include "events/model/questsHolidays/holidays.h"

#include <algorithm>

#include "utils/binding/value_handle.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"

namespace model::questsHolidays {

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

void HolidaysChain::begin(const Ref<IHolidayChapter>& holiday) {
    const Ref<quests::QuestAsset> quest = nextOf(*holiday);
    if (!quest || !holiday->timer()->isRunning()) return;
    onTriggered(this, open(quest, holiday)->closedStatus(), [this, holiday] { begin(holiday); });
}

// The holiday may have passed while the game was closed: then what has begun is opened once more,
// to see how far it was.
void HolidaysChain::end(const Ref<IHolidayChapter>& holiday) {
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
