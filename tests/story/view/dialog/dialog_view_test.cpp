#include "platform/core/time.h"
#include "story/dialogs.h"
#include "story/question.h"

namespace view {
namespace {

class DialogViewTest : public DialogsTest {
protected:
    Container& side(const std::string& name) const {
        return find<Container>("#" + name + "CharacterContainer");
    }
    DialogView& top() const { return dynamic_cast<DialogView&>(*windows().topWindow()); }
    void expectNothingLeft(const Ref<model::diary::IDialogController>& dialog) {
        wait(3);
        EXPECT_TRUE(dialog->completedStatus()->triggerValue());
        EXPECT_FALSE(isOpen());
        EXPECT_FALSE(stage().findByName("#linesContainer"));
        EXPECT_TRUE(canPlay());
    }
};

TEST_F(DialogViewTest, BarsComeFirstAndSpeakersTakeTurns) {
    welcome()->show();
    timeUntil([&] { return isOpen(); });
    EXPECT_NEAR(timeUntil([&] { return side("left").numChildren() > 0; }), 0.4, 0.05);
    const Ref<DisplayObject> fairy = side("left").childAt(0);
    EXPECT_LT(fairy->x(), -400);
    EXPECT_NEAR(timeUntil([&] { return fairy->x() == 0; }), 0.25, 0.04);

    tap("#next");
    EXPECT_EQ(fairy->scaleX(), 0.925);
    EXPECT_EQ(side("right").childAt(0)->scaleX(), 1);
    tapAt({320, 100});
    EXPECT_EQ(side("left").children().size(), 1) << "she only changes her pose";
    EXPECT_EQ(fairy->scaleX(), 1);

    top().dialog()->next();
    EXPECT_NEAR(timeUntil([&] { return !fairy->parent(); }), 0.25, 0.04);
    EXPECT_NEAR(timeUntil([&] { return !windows().topWindow(); }), 0.4, 0.05);
}

TEST_F(DialogViewTest, ItWaitsForItsScreen) {
    get<model::diary::DialogAssetsList>()
        .dialog("Item_power_hint", true)
        ->onScreen("travel")
        ->show();
    wait(1);
    EXPECT_FALSE(isOpen());
    travel();
    wait(3);
    EXPECT_EQ(openDialogs(), 1);
}

TEST_F(DialogViewTest, OnlyAnAnswerEndsAQuestion) {
    const auto question = injector().create<Question>("think");
    const auto window = get<model::diary::IDialogWindow>().display(question->asDialog());
    const auto dialog = top().dialog();
    wait(1);
    window->release();
    tapAt({320, 100});
    press(Key::Back);
    EXPECT_TRUE(find("#compactText").visible() && !find("#text").visible());
    tap(*find<Container>("#controllersContainer").childAt(1));
    EXPECT_EQ(question->answer, "success");
    expectNothingLeft(dialog);
}

TEST_F(DialogViewTest, HasteAndTheBackKeyLeaveNothingBehind) {
    std::map<std::string, int> before;
    for (const int ticks : {40, 1, 2, 7, 13, 25}) {
        SCOPED_TRACE(ticks);
        {
            const auto dialog = welcome()->show();
            timeUntil([&] { return isOpen(); });
            while (windows().topWindow()) {
                stage().touchBegan(1, {320, 100});
                stage().touchEnded(1, {320, 100});
                if (ticks % 2 != 0) application_->pressKey({Key::Back});
                wait(ticks * Application::tickSeconds);
            }
            expectNothingLeft(dialog);
        }
        wait(1);
        for (const auto& [name, count] : Object::living()) {
            if (ticks == 40) before[name] = count;
            EXPECT_LE(count, before[name]) << name;
        }
    }
}

TEST_F(DialogViewTest, ItGoesOnOverAnotherScreenOrEndsWithItsOwn) {
    const auto dialog = welcome()->show();
    wait(0.5);
    travel();
    wait(3);
    tap("#next");
    goHome();
    wait(3);
    EXPECT_EQ(side("right").childAt(0)->alpha(), 1);
    readToTheEnd();
    expectNothingLeft(dialog);

    const auto lost = welcome()->onLayout("screen")->show();
    wait(0.5);
    root().setScreen(make<PlainScreen>());
    goHome();
    expectNothingLeft(lost);
}

TEST_F(DialogViewTest, AnUncaughtErrorIsToldOnceAndThenTheGameSavesAndEnds) {
    welcome()->show();
    for (int i = 0; i < 2; ++i) {
        Timers::once(nullptr, 0, [] { throw Error("out of luck", 512); });
        wait(1);
    }
    EXPECT_EQ(errors().size(), 2);
    EXPECT_EQ(openDialogs(), 2) << "the story, and one apology above it";
    EXPECT_TRUE(textOf("#text").starts_with("Oh no"));
    EXPECT_FALSE(application_->ended());

    const auto diary = get<model::diary::IDiaryList>().user();
    diary->give(diary->asset()->pages()->list().front());
    tapAt({320, 100});
    EXPECT_TRUE(application_->ended());
    EXPECT_EQ(close(), 1) << "512 would read as success";
    arriveHome();
    EXPECT_EQ(get<model::diary::IDiaryList>().user()->pagesCount(), 1);
}

}  // namespace
}  // namespace view
