#include "editor/notify/editor/bot/bot_signals.h"
#include "editor/notify/editor/generatorPatterns/generator_patterns_signals.h"
#include "editor/view/match3Editor/helpers/generatorPatterns/generator_steps.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "match3/assets/xml/games/level_files.h"
#include "match3/bot/game_bot.h"
#include "platform/controls/input_field.h"
#include "platform/controls/picker_list.h"
#include "screens/view/player.h"

namespace view::match3Editor {
namespace {

/// The default pattern 7, with one more step.
Ref<XmlElement> patternWithStep(const std::string& type, const std::string& value) {
    const auto pattern = EditorGeneratorPatternsInfo::getDefaultGeneratorPattern(7);
    pattern->append(EditorGeneratorPatternsInfo::getDefaultGeneratorStep(false)).attributes = {
        {"step", value}, {"stepType", type}};
    return pattern;
}

TEST(GeneratorStepsTest, APatternIsSavedOnlyWithSoundSteps) {
    const struct {
        std::string type, value, fault;
    } cases[] = {{"step", "-3", ""},
                 {"progress", "0", ""},
                 {"step_pecent", "100", ""},
                 {"step", "01", "Для шага с ключом '1_step' (шаблон ID='7')"},
                 {"progress", "1", "Прогресс должен"},
                 {"step_pecent", "0", "Проценты должны"},
                 {"step_pecent", "101", "Проценты должны"}};
    for (const auto& [type, value, fault] : cases) {
        const std::string found = faultOfPattern(*patternWithStep(type, value)).value_or("");
        EXPECT_EQ(fault.empty() ? found : found.substr(0, fault.size()), fault) << type << value;
    }
    const auto pattern = patternWithStep("step", "5");
    XmlElement& step = *pattern->children.back();
    step.removeAll("CountProb");
    EXPECT_TRUE(faultOfPattern(*pattern).value_or("").ends_with("равняться нулю!"));
    step.children.resize(1);
    EXPECT_TRUE(faultOfPattern(*pattern).value_or("").ends_with("генерируемых фишек!"));
}

TEST(GeneratorStepsTest, TheyAreShownAsALevelMeetsThem) {
    const auto pattern = XmlElement::parse(R"(<Generator>
        <Probs step="0.5" stepType="progress"/><Probs step="-1"/><Probs step="-5"/>
        <Probs step="30" stepPercent="TRUE"/><Probs step="10"/><Probs step="0"/></Generator>)");
    std::string order;
    for (const auto& each : sortedStepsOf(*pattern)) order += attributeText(*each, "step") + " ";
    EXPECT_EQ(order, "0 10 30 -5 -1 0.5 ");
    EXPECT_EQ(nextStepOf(*pattern), 11);
}

class EditorWindowsTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        work_.makeFolder();
        start(config::desktopEnvironment(config::ApplicationMode::MATH3_EDITOR),
              config::desktopConfigurations());
        wait(5);
    }

    void chooseFolder() {
        find<InputField>("#browser_path").setFocus();
        find<InputField>("#browser_path").setText(work_.path());
        press(Key::Enter);
        tap("#button_confirm");
        wait(1);
    }
    void openPatterns(const std::string& text) {
        patternsFile().write(text);
        tap(*stage().findByName("#generator_patterns_button"));
        chooseFolder();
    }
    File patternsFile() const { return work_.at("generator_patterns.xml"); }
    Ref<XmlElement> saved() const { return XmlElement::parse(patternsFile().readText()); }
    void enter(const std::string& name, const std::string& text) {
        find<InputField>(name).setFocus();
        find<InputField>(name).setText(text);
        press(Key::Enter);
    }

    /// Lets the bot begin on shipped levels, with the shipped pattern 1.
    void startBot(const std::vector<int>& levels, int games) {
        injector().get<IEditorGeneratorPatternsInfo>()->loadFromXMLString(
            File(shippedBoardDataFolder()).at("generator_patterns.xml").readText());
        injector().get<notify::NtfBotStatisticsFileOperationRequest>()->call({});
        wait(1);
        chooseFolder();
        BotRequestParameters request{{.playCount = games}, {}, {1}};
        for (const int each : levels) request.levels.push_back(files_.fileOf(each));
        injector().get<notify::NtfBotAllCompleted>()->add(
            nullptr, [this](const BotSummaryStatistics& summary) { summary_ = summary; });
        injector().get<notify::NtfBotRunRequest>()->call(request);
    }

    const File work_ = folder_.at("work");
    const LevelFiles files_{shippedBoardDataFolder()};
    std::optional<BotSummaryStatistics> summary_;
};

const std::string ONE_STEP = R"(<data><Generator id="1"><Probs step="0.4" stepType="progress">
    <ItemProb item="item1" prob="2.5"/><ItemProb item="item2" prob="1"/><ItemProb item="item3" prob="1"/>
    <CountProb count="3" prob="9"/></Probs></Generator></data>)";

TEST_F(EditorWindowsTest, EachEditOfAStepIsUndoneByItself) {
    openPatterns(ONE_STEP);
    enter("#prob_text_input", "2.50");
    EXPECT_FALSE(find<Button>("#undo_button").enabled());

    tap("#check_box");
    EXPECT_EQ(find<InputField>("#prob_text_input").text(), "0");
    enter("#item_count_prob", "12");
    find<PickerList>("#condition_type_picker_list").setSelectedItem("шаг");
    EXPECT_EQ(find<InputField>("#step_count").text(), "0");
    tap("#undo_button");
    EXPECT_EQ(find<InputField>("#step_count").text(), "0.4");
    EXPECT_EQ(patternsFile().readText(), ONE_STEP);

    const auto weights = [this] {
        tap("#save_button");
        std::string all;
        for (const auto& each : saved()->children.at(0)->children.at(0)->all("ItemProb")) {
            all += attributeText(*each, "prob") + " ";
        }
        const auto step = saved()->children.at(0)->children.at(0);
        for (const auto& each : step->all("CountProb")) all += attributeText(*each, "prob") + ",";
        return all;
    };
    EXPECT_EQ(weights(), "0 1 1 9,12,0,0,0,0,0,");
    tap("#undo_button");
    EXPECT_EQ(weights(), "0 1 1 9,0,0,0,0,0,0,");
    tap("#undo_button");
    EXPECT_EQ(weights(), "2.5 1 1 9,0,0,0,0,0,0,");
}

TEST_F(EditorWindowsTest, ANewPatternTakesTheFirstFreeIdAndAFailedSaveKeepsIt) {
    openPatterns(R"(<data><Generator id="1"/><Generator id="02"/><Generator id="4"/></data>)");
    tap("#button_add_pattern");
    patternsFile().remove();
    patternsFile().at("in the way").write("");
    tap("#save_button");
    EXPECT_TRUE(textOf("#message").starts_with("Ошибка при сохранении"));
    press(Key::Back);
    patternsFile().remove();
    tap("#save_button");
    std::vector<int> ids;
    for (const auto& each : saved()->all("Generator")) ids.push_back(idOf(*each));
    EXPECT_EQ(ids, (std::vector{1, 2, 3, 4}));
}

TEST_F(EditorWindowsTest, AClickThatEndsTheWritingMeansWhatWasSeen) {
    openPatterns(R"(<data><Generator id="1"/><Generator id="2"/><Generator id="3"/></data>)");
    find<InputField>("#go_to_pattern_ID").setFocus();
    find<InputField>("#go_to_pattern_ID").setText("3");
    tap("#button_remove_pattern");
    tap("#save_button");
    EXPECT_EQ(idOf(*saved()->children.at(0)), 2);
}

TEST_F(EditorWindowsTest, BrokenPatternsAreToldOfAndLeftAlone) {
    openPatterns("<data><Generator></data>");
    EXPECT_TRUE(textOf("#message").starts_with("Ошибка при загрузке шаблонов генерации"));
    EXPECT_FALSE(injector().get<IEditorGeneratorPatternsInfo>()->isLoaded());
    EXPECT_EQ(patternsFile().readText(), "<data><Generator></data>");
}

TEST_F(EditorWindowsTest, TheBotPlaysAsTheToolDoesAndSkipsWhatItCannotRead) {
    startBot({9999, 12}, 3);
    wait(2);
    ASSERT_TRUE(summary_);
    ASSERT_EQ(summary_->ditailedStatistics.size(), 1u);
    EXPECT_EQ(summary_->ditailedStatistics[0].statistics(),
              GameBot().start(*files_.load(files_.fileOf(12), 1), {.playCount = 3}).statistics());
    EXPECT_TRUE(textOf("#message").starts_with("Пропущено запусков: 1"));
    ASSERT_EQ(work_.list().size(), 1u);
    EXPECT_TRUE(work_.list()[0].name().starts_with("level_0012_g_pattern_1_bot_statistics_"));
}

TEST_F(EditorWindowsTest, ABotThatIsStoppedTellsOfTheGamesThatAreOver) {
    startBot({12, 13}, 1000);
    wait(0.1);
    ASSERT_FALSE(summary_);
    injector().get<notify::NtfBotStopRequest>()->call();
    wait(0.1);
    ASSERT_TRUE(summary_);
    ASSERT_EQ(summary_->ditailedStatistics.size(), 1u);
    const size_t games = summary_->ditailedStatistics[0].statistics().size();
    EXPECT_GT(games, 0u);
    EXPECT_LT(games, 1000u);
    EXPECT_EQ(work_.list().size(), 1u);
}

/// Goes on by a millisecond whenever it is read, which the bot does before each move that it tries.
class HurriedTime final : public TimeSource {
public:
    double utcMs() const override { return before_->utcMs(); }
    int zoneOffsetMinutes(double) const override { return 0; }
    double uptimeMs() const override { return before_->uptimeMs() + ++reads_; }

    const Ref<TimeSource> before_{&TimeSource::current()};

private:
    mutable int reads_ = 0;
};

TEST_F(EditorWindowsTest, TheBotPausesForFramesInTheMiddleOfAGame) {
    startBot({12}, 1);
    const auto time = make<HurriedTime>();
    TimeSource::setCurrent(time);
    int turns = 0;
    for (; !summary_ && turns < 1000; ++turns) Timers::run();
    TimeSource::setCurrent(time->before_);
    ASSERT_TRUE(summary_);
    const int moves = summary_->ditailedStatistics.at(0).statistics().at(0).movesCount;
    ASSERT_GT(moves, 8);
    // One turn reads the level, and one ends the batch.
    EXPECT_GT(turns - 2, moves / 8);
}

}  // namespace
}  // namespace view::match3Editor
