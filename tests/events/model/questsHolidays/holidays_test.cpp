/*
 * Plays the three winter quests against a clock that the tests push forwards and back, and checks
 * what is paid, what comes again and what is remembered. The fixture sets the player to level 45,
 * and running() then looks up the holiday quest of the moment. A test moves a quest on with
 * forceProgress() and ends it with close(), or lets time pass with comeBackAfterDays(). Some tests
 * edit the "quest" variables directly to set up a remembered state. running() is asked anew after
 * a close or a return, because another quest may have taken the place.
 */
#include "events/model/questsHolidays/holidays.h"

#include "events/view/questsHolidays/holiday_icons.h"
#include "player/model/profile/profile_test.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"

namespace model::questsHolidays {
namespace {

constexpr double DAY = 24 * 3'600'000;

/// It is the first of January, in the middle of the winter holidays.
class HolidaysTest : public profile::ProfileTest {
protected:
    void SetUp() override {
        ProfileTest::SetUp();
        scale("level").setValue(45);
        // Timers look at the clock once a second, so a little more than a second lets them run
        // before a test begins.
        wait(1.1);
    }
    // Gives null when no holiday quest runs, which is how the tests see that a holiday is over or
    // finished.
    Ref<HolidayQuest> running() const {
        const auto quests = injector().get<quests::IQuestsList>()->questsByCategory(
            quests::QuestCategoryType::HOLIDAYS);
        return quests.length() > 0 ? cast<HolidayQuest>(Ref(quests[0])) : nullptr;
    }
    void comeBackAfterDays(double days) {
        comeBackAfter(days * DAY);
        wait(1.1);
    }
};

TEST_F(HolidaysTest, WhatIsDoneInTimeIsPaidHoweverLateThePlayerComesBack) {
    running()->tasks()[0]->forceProgress();
    const int before = nuts().amount();
    // Forty days from 1 January lead to 10 February, after the holiday. The quest was done but not
    // closed, so its 60 nuts are paid on the return, and a second return must not add another 60.
    comeBackAfterDays(40);
    EXPECT_FALSE(running());
    EXPECT_EQ(nuts().amount(), before + 60);
    comeBackAfterDays(1);
    EXPECT_EQ(nuts().amount(), before + 60);
}

TEST_F(HolidaysTest, EveryQuestComesAgainTheNextYearAndNotBefore) {
    // ASSERT_TRUE leaves just this lambda, which therefore must return void; the test itself goes
    // on after such a failure.
    const auto finishAll = [this] {
        const int before = nuts().amount();
        for (const char* each : {"winter_1", "winter_2", "winter_3"}) {
            ASSERT_TRUE(running());
            EXPECT_EQ(running()->name(), each);
            running()->tasks()[0]->forceProgress();
            running()->close(false);
        }
        EXPECT_FALSE(running());
        EXPECT_EQ(nuts().amount(), before + 60 + 60 + 100);
    };
    finishAll();
    comeBackAfterDays(2);
    EXPECT_FALSE(running());

    // The clock is ahead for a moment.
    comeBackAfterDays(20);
    // Two days and then twenty led to 23 January, out of the winter. Back on 3 January, the
    // finished quests must not start again.
    comeBackAfterDays(-20);
    EXPECT_FALSE(running());

    // He comes back in the middle of the next winter, or is there when it begins.
    comeBackAfterDays(365);
    finishAll();
    // 200 + 165 days make one year, with a stop in late July, outside the winter.
    comeBackAfterDays(200);
    comeBackAfterDays(165);
    finishAll();
}

TEST_F(HolidaysTest, AWrongClockNeitherPaysTwiceNorForgetsWhatWasDone) {
    running()->tasks()[0]->forceProgress();
    running()->close(false);
    // Stores a progress of 5 for winter_2, the quest that runs now, so that a loss of it would
    // show below.
    make<settings::SettingsFromSettingsKey>(injector().get<variables::IVariables>("quest"),
                                            running()->fullName(),
                                            settings::SettingsFromSettingsKey::AT_ONCE)
        ->writeInt("bombs.P", 5);
    comeBackAfterDays(0);
    const int before = nuts().amount();
    for (const double away : {-365.0, 20.0, 365.0}) {
        comeBackAfterDays(away);
        comeBackAfterDays(-away);
        // The jump of a year is made both ways, but the checks are skipped: a new winter has begun
        // there, so winter_2 and its 5 can't be expected afterwards.
        if (away == 365) break;
        ASSERT_TRUE(running()) << away;
        EXPECT_EQ(running()->name(), "winter_2") << away;
        EXPECT_EQ(running()->tasks()[0]->progress(), 5) << away;
        EXPECT_EQ(nuts().amount(), before) << away;
    }
    // A year ahead, the next winter has begun. It begins once more when it really comes.
    comeBackAfterDays(100);
    comeBackAfterDays(265);
    EXPECT_EQ(running()->name(), "winter_1");
}

TEST_F(HolidaysTest, WhoeverClosedQuestsBeforeTheirYearWasWrittenDownHasThemAgainToo) {
    running()->tasks()[0]->forceProgress();
    running()->close(false);
    const auto forgetYear = [this] {
        injector().get<variables::IVariables>("quest")->deleteKey("winter.year");
    };
    forgetYear();
    comeBackAfterDays(1);
    EXPECT_EQ(running()->name(), "winter_2") << "it is still the same winter";
    forgetYear();
    comeBackAfterDays(100);
    // 1 + 100 + 264 days make a full year, with a stop in April when no winter runs.
    comeBackAfterDays(264);
    EXPECT_EQ(running()->name(), "winter_1");
}

TEST_F(HolidaysTest, WhatIsNotDoneBeginsAnewTheNextYear) {
    const int before = nuts().amount();
    EXPECT_EQ(running()->name(), "winter_1");
    // Time passes while the game stays open, so the local clock and the server time must move by
    // the same 12 days. It is then 13 January, and the 353 days below complete the year.
    moveClock(12 * DAY);
    injector().get<time::IServerTime>()->appendMs(12 * DAY);
    wait(1.1);
    EXPECT_FALSE(running());
    comeBackAfterDays(353);
    EXPECT_EQ(running()->name(), "winter_1");
    EXPECT_EQ(nuts().amount(), before);
}

TEST_F(HolidaysTest, TheSignCountsFromNothingEachYear) {
    const Ref<questTasks::IQuestTask> task = running()->tasks()[0];
    const Ref<settings::ISettingsIO> seen = injector().get<variables::IVariables>("quest");
    // The 6 remembered from an earlier time is more than the new task has. The sign must show +0
    // and not a negative gain, and later the whole progress instead of what exceeds 6.
    seen->writeInt(task->globalId() + "changedValue", 6);
    const auto sign = make<view::questsHolidays::EventProgressNotifyImage>(
        injector(), task, displayImage::NoImage::INSTANCE, seen);
    const auto place = make<Container>();
    const auto gained = [&] {
        const auto shown = sign->display(place.get());
        const std::string text = dynamic_cast<TextField&>(*place->findByName("#infoText")).text();
        shown->release();
        return text;
    };
    EXPECT_EQ(gained(), "+0");
    task->forceProgress();
    EXPECT_EQ(gained(), "+" + std::to_string(task->progress()));
}

TEST_F(HolidaysTest, AChapterOfTheStoryIsNone) {
    const auto chapters = injector().get<questsChapters::QuestChapterAssetsList>();
    const auto holidays = injector().get<IHolidays>();
    EXPECT_EQ(holidays->fromChapter(*chapters->getAsset("winter"))->id(), "winter");
    // Story chapters and holidays come from the same list of chapters, so a chapter that is no
    // holiday is refused with an exception.
    EXPECT_THROW(holidays->fromChapter(*chapters->getAsset("chapter_1")), NoMatchError);
}

}  // namespace
}  // namespace model::questsHolidays
