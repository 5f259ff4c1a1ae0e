#include "editor/view/match3Editor/fieldView/editor_game_field_view.h"
#include "editor/view/match3Editor/helpers/editor_state.h"
#include "editor/view/match3Editor/panels/cell_editing.h"
#include "editor/view/match3Editor/panels/palette_actions.h"
#include "editor/view/match3Editor/panels/palette_panels.h"
#include "match3/assets/xml/games/level_elements.h"
#include "match3/assets/xml/games/level_files.h"
#include "match3/boards.h"
#include "optimized.h"
#include "platform/core/random.h"
#include "screens/view/player.h"

namespace view::match3Editor {
namespace {

using model::gameLevels::LevelId;
using notify::LevelFileOperationType;

/// A designer before the editor, with a folder of his own.
class EditorTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        levels_.makeFolder();
        startEditor();
    }
    void startEditor() {
        start(config::desktopEnvironment(config::ApplicationMode::MATH3_EDITOR),
              config::desktopConfigurations());
        wait(5);
    }

    EditorState& state() const { return *injector().get<IEditorState>(); }
    template <class T = DisplayObject>
    T& control(const std::string& name) const {
        return dynamic_cast<T&>(*stage().findByName(name));
    }
    template <class T>
    T& inside(const std::string& name) const {
        return dynamic_cast<T&>(*control<Container>(name).childAt(0));
    }
    EditorGameFieldView& board() const {
        return inside<EditorGameFieldView>("#game_editor_container");
    }
    std::string levelName() const { return control<TextField>("#level_name").text(); }
    std::string levelText() const {
        state().updateCurrentLevelInfo();
        return state().currentLevel()->getLevelXMLString();
    }

    void click(const std::string& name) { tap(control(name)); }
    void clickCell(int row, int column) {
        tapAt(board().localToGlobal(board().getCellPos(row, column) + Point{40, 100}));
    }
    void choose(const std::string& id) {
        List& palette = inside<List>("#palette_panel");
        for (const Value& each : palette.items()->toArray()) {
            if (each.object<ListPanelItem>() && each.toText() == id) palette.setSelectedItem(each);
        }
    }
    void write(InputField& field, const std::string& text) {
        field.setFocus();
        field.setText(text);
    }

    File fileOf(int index) const { return levels_.at(make<LevelId>(index)->fileName()); }
    void ship(int index) const {
        fileOf(index).write(
            File(make<LevelId>(index, shippedLevelsFolder())->fileFullName()).read());
    }
    void openFile(const std::string& name) {
        click("#open_button");
        find<InputField>("#browser_path").setText(levels_.path());
        find<InputField>("#browser_name").setText(name);
        tap("#button_confirm");
    }
    void openEmptyBoard() {
        const auto level = injector().create<EditorLevelInfo>(make<LevelId>(1, levels_.path()));
        level->generateField();
        state().setCurrentLevel(level);
        wait(0.1);
    }
    /// Closes it, too.
    std::string warning() {
        const std::string text = textOf("#message");
        tap("#button_close");
        return text;
    }

    const File levels_ = folder_.at("levels");
};

/// The board after each of some moves that depend on nothing but the level.
std::string gameOf(const Ref<LevelAsset>& level) {
    test::Board game(level);
    std::string story;
    for (int move = 0; move < 3; ++move) {
        for (GameCell& cell : game.field.gameCells()) {
            GameCell* below = cell.getNeighborCell(DirectionType::BOTTOM);
            if (!below || !cell.canSwapWith(*below)) continue;
            game.field.swap(cell, *below);
            break;
        }
        story += getXMLData(game.field)->toString();
    }
    return story;
}

TEST_F(EditorTest, EveryShippedLevelIsSavedAsItPlays) {
    const LevelFiles game(shippedBoardDataFolder());
    std::vector<Ref<LevelId>> shipped;
    for (const File& road : File(shippedBoardDataFolder()).list()) {
        if (!road.isFolder()) continue;
        const auto files = make<LevelFilesInfo>(road.path());
        shipped.insert(shipped.end(), files->levels().begin(), files->levels().end());
    }
    ASSERT_GE(shipped.size(), 500u);
    const auto withoutRows = [](const std::string& text) {
        const Ref<XmlElement> level = XmlElement::parse(text);
        level->removeAll("Row");
        return text.substr(0, text.find("<Level")) + level->toString();
    };
    for (const auto& each : shipped) {
        if (!optimized && each->index() % 50 != 0) continue;
        SCOPED_TRACE(each->fileFullName());
        const std::string before = File(each->fileFullName()).readText();
        const File copy = fileOf(each->index());
        copy.write(before);
        state().setCurrentLevel(
            injector().create<EditorLevelInfo>(make<LevelId>(each->index(), levels_.path())));
        wait(0.02);
        state().saveUndo();
        copy.remove();
        control<Button>("#save_button").clicked.dispatch(control<Button>("#save_button"));
        EXPECT_EQ(withoutRows(copy.readText()), withoutRows(before));
        EXPECT_EQ(gameOf(game.load(copy.path())), gameOf(game.load(each->fileFullName())));
    }
}

TEST_F(EditorTest, EveryRandomChangeIsUndoneAndRedoneToTheLetter) {
    std::vector<Ref<ListPanelItem>> entries;
    for (const Value& each : inside<List>("#palette_panel").items()->toArray()) {
        if (auto* entry = each.object<ListPanelItem>()) entries.emplace_back(entry);
    }
    List& content = inside<List>("#cell_content_panel");
    Random random(7);
    for (int changes = 0; changes < (optimized ? 2000 : 100);) {
        openEmptyBoard();
        // Few cells, so that things meet; the corner has edges for portals and exits.
        const int side = 2 + random.below(5);
        std::vector<std::string> history = {levelText()};
        for (int tries = 0; tries < 1000 && history.size() <= 60; ++tries) {
            const Turn turn;
            GameCell& cell = board().gameField().getCell(random.below(side), random.below(side));
            const ListPanelItem* entry = entries[size_t(random.below(int(entries.size())))].get();
            const bool deleting = random.below(8) == 0;
            if (deleting) {
                dynamic_cast<CellContentPanel&>(content).showContentForCell(&cell);
                if (content.items()->length() == 0) continue;
                entry = content.items()
                            ->getItemAt(random.below(content.items()->length()))
                            .object<ListPanelItem>();
            }
            const PaletteCellAction* action = deleting ? nullptr : findPaletteAction(*entry, cell);
            if (deleting ? !canDeleteFromCell(cell, *entry) : !action) continue;
            SCOPED_TRACE(entry->text() + (deleting ? " off " : " on ") +
                         getXMLData(cell)->toString());
            state().saveUndo();
            deleting ? deleteFromCell(cell, *entry) : action->apply(*entry, cell);
            ASSERT_NO_THROW(history.push_back(levelText()));
            ++changes;
            if (random.below(4) > 0) continue;
            state().undo();
            state().redo();
            ASSERT_TRUE(levelText() == history.back());
        }
        for (history.pop_back(); !history.empty(); history.pop_back()) {
            state().undo();
            ASSERT_TRUE(levelText() == history.back());
        }
        EXPECT_FALSE(state().canUndo());
    }
}

TEST_F(EditorTest, RemembersAHundredChangesOfAnyKind) {
    openEmptyBoard();
    for (int moves = 26; moves <= 127; ++moves) state().currentLevel()->setMovesLimit(moves);
    while (state().canUndo()) state().undo();
    // The 102nd change made it forget the first 50.
    EXPECT_EQ(state().currentLevel()->movesLimit(), 75);
    state().currentLevel()->setMovesLimit(5);
    EXPECT_FALSE(state().canRedo());
}

TEST_F(EditorTest, WalksThroughTheFolderAndComesBackToTheLastLevel) {
    for (const int each : {1, 2, 5}) ship(each);
    levels_.at("level_0002.bak").write("");
    levels_.at("level_3.xml").write("");
    openFile("level_3.xml");
    EXPECT_EQ(warning(), "Выбран не файл уровня!");
    click("#open_button");
    find<InputField>("#browser_path").setText(fileOf(5).path());
    tap("#button_confirm");
    EXPECT_EQ(levelName(), "level_0005");
    openFile("2");
    for (int i = 0; i < 2; ++i) click("#next_level_button");
    EXPECT_EQ(levelName(), "level_0005");

    const std::string fifth = levelText();
    click("#clone_button");
    EXPECT_EQ(textOf("#level_file_name"), "level_0003.xml");
    EXPECT_EQ(find<InputField>("#level_rows_count").text(),
              std::to_string(board().gameField().rowCount()));
    for (const auto& [index, mistake] :
         {std::pair("0", "Введите номер уровня!"),
          std::pair("2", "Файл уровня с таким индексом уже существует!")}) {
        write(find<InputField>("#level_index"), index);
        tap("#button_confirm");
        EXPECT_EQ(warning(), mistake);
        EXPECT_TRUE(find<InputField>("#level_index").focused());
    }
    write(find<InputField>("#level_index"), "12");
    tap("#button_confirm");
    EXPECT_EQ(fileOf(12).readText(), fifth + "\n");

    close();
    startEditor();
    EXPECT_EQ(levelName(), "level_0012");
}

TEST_F(EditorTest, LosesNoChangeUnasked) {
    for (const int each : {1, 2}) ship(each);
    openFile("level_0001.xml");
    const std::string before = fileOf(1).readText();
    state().currentLevel()->setMovesLimit(77);
    click("#next_level_button");
    EXPECT_EQ(warning(), "Сохранить изменения в текущем файле?");
    EXPECT_EQ(levelName(), "*level_0001");

    // A folder where the new text would be written first.
    levels_.at("level_0001.xml.new/x").makeFolder();
    click("#next_level_button");
    tap("#button_confirm");
    EXPECT_TRUE(warning().starts_with("Уровень не сохранён"));
    EXPECT_EQ(levelName(), "*level_0001");
    EXPECT_EQ(fileOf(1).readText(), before);

    levels_.at("level_0001.xml.new").remove();
    click("#next_level_button");
    tap("#button_confirm");
    EXPECT_EQ(levelName(), "level_0002");
    EXPECT_NE(fileOf(1).readText().find("movesLimit=\"77\""), std::string::npos);

    const std::string second = fileOf(2).readText();
    state().currentLevel()->setMovesLimit(78);
    click("#previous_level_button");
    tap("#button_discard");
    EXPECT_EQ(levelName(), "level_0001");
    EXPECT_EQ(fileOf(2).readText(), second);

    // Nor when the program's window is closed, however often.
    const auto closeWindow = [this] {
        SDL_Event closed{.type = SDL_QUIT};
        SDL_PushEvent(&closed);
        window_->handleEvents(*application_, 0);
        wait(1);
    };
    // A number that is still being written is a change, too.
    state().currentLevel()->setMovesLimit(79);
    choose("portal_disappear");
    clickCell(5, 3);
    click("#save_button");
    GameCell& changed = board().gameField().getCell(5, 3);
    write(board().editorCellView(changed).getPortalIdTextInput("portal_disappear"), "4");
    closeWindow();
    closeWindow();
    EXPECT_EQ(warning(), "Сохранить изменения в текущем файле?");
    EXPECT_EQ(windows().topWindow(), nullptr);
    EXPECT_FALSE(application_->ended());
    closeWindow();
    tap("#button_confirm");
    EXPECT_TRUE(application_->ended());
    EXPECT_NE(fileOf(1).readText().find("movesLimit=\"79\""), std::string::npos);
}

TEST_F(EditorTest, ShowsNeitherALateLevelNorABrokenOne) {
    ship(2);
    state().setCurrentLevel(injector().create<EditorLevelInfo>(make<LevelId>(2, levels_.path())));
    openEmptyBoard();
    EXPECT_EQ(levelText().find("item1"), std::string::npos);
    EXPECT_EQ(board().gameField().columnCount(), 11);

    for (const char* broken :
         {"<Level><Row>", "<Level/>",
          "<Level><Row><Cell><GameComponent name='chest'/></Cell></Row></Level>"}) {
        fileOf(3).write(broken);
        openFile("level_0003.xml");
        EXPECT_TRUE(warning().starts_with("Ошибка при загрузке уровня")) << broken;
        EXPECT_EQ(levelName(), "");
    }

    levels_.remove();
    int answers = 0;
    injector().get<notify::NtfLevelFileOperationResult>()->addOnce(nullptr, [&] { ++answers; });
    injector().get<notify::NtfLevelFileOperationRequest>()->call(
        LevelFileOperationType::LOAD_LEVELS_FILE_LIST);
    wait(1);
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(warning().starts_with("Каталог не прочитан"));
}

TEST_F(EditorTest, TakesNumbersOfPortalsAndStagesAndDeletesWholeObjects) {
    openEmptyBoard();
    const auto objectAt = [&](int row, int column) {
        return board().gameField().getCell(row, column).getTopComponent();
    };
    const auto portalInput = [&]() -> InputField& {
        return board()
            .editorCellView(board().gameField().getCell(8, 0))
            .getPortalIdTextInput("portal_disappear");
    };
    choose("portal_disappear");
    clickCell(8, 0);
    // The click that ends the writing also builds the board anew.
    write(portalInput(), "4");
    choose("chest");
    clickCell(2, 2);
    EXPECT_EQ(objectAt(8, 0)->params().portalID, 4);
    write(portalInput(), "");
    press(Key::Enter);
    EXPECT_EQ(portalInput().text(), "4");

    InputField& stages = control<InputField>("#component_stage_count");
    write(stages, "7");
    press(Key::Enter);
    write(stages, "0");
    press(Key::Enter);
    EXPECT_EQ(warning(), "Число стадий уничтожения компонента должно быть положительным");
    EXPECT_EQ(stages.text(), "7");
    EXPECT_EQ(objectAt(4, 4)->destroyStagesCount(), 7);

    clickCell(4, 3);
    click("#delete_from_cell_button");
    EXPECT_EQ(levelText().find("chest"), std::string::npos);
    click("#undo_button");
    EXPECT_EQ(stages.text(), "7");
}

TEST_F(EditorTest, ItsWindowsAndLevelsLeaveNothingBehind) {
    ship(1);
    const auto lookAround = [&] {
        openFile("level_0001.xml");
        for (const char* each : {"#settings_button", "#create_button", "#open_button"}) {
            click(each);
            EXPECT_NE(windows().topWindow(), nullptr) << each;
            press(Key::Back);
            EXPECT_EQ(windows().topWindow(), nullptr) << each;
        }
        std::map<std::string, int> living = Object::living();
        // The board's edges look different each time, and their pictures wait in pools.
        std::erase_if(living, [](const auto& each) { return each.first.ends_with("BoardImage"); });
        return living;
    };
    lookAround();
    const auto before = lookAround();
    for (const auto& [name, count] : lookAround()) EXPECT_EQ(count, before.at(name)) << name;
}

}  // namespace
}  // namespace view::match3Editor
