#include <sys/wait.h>

#include <cstdio>
#include <cstdlib>

#include "app/config/mvc/start_failure.h"
#include "game.h"
#include "platform/system/folder_lock.h"
#include "rewards/model/chest/chest.h"
#include "screens/view/player.h"
#include "screens/view/windows/error_lines.h"
#include "services/model/dataStorage/data_storage.h"

namespace {

class DesktopTest : public PlayerTest {};

TEST_F(DesktopTest, TheProgramSaysWhyItEnds) {
    folder_.at("file").write("x");
    const FolderLock running(folder_.at("taken"));
    struct Case {
        const char* options;
        int exitCode;
        const char* says;
    };
    for (const Case& each : {
             Case{"--help", 0, "--developer"},
             Case{"--version", 0, "Pomki 1."},
             Case{"--fast", 2, "There is no option --fast"},
             Case{"--level", 2, "needs a value"},
             Case{"--data file", 1, "Not a directory"},
             Case{"--data taken", 1, "already running"},
             Case{"--developer --read-only --no-sound --data new", 1, "No display"},
         }) {
        const std::string command = "cd '" + folder_.path() + "' && env -i timeout 100 '" +
                                    File::installation().at("pomki").path() + "' " + each.options +
                                    " 2>&1";
        FILE* program = popen(command.c_str(), "r");
        std::string said(4096, '\0');
        said.resize(fread(said.data(), 1, said.size(), program));
        const int status = pclose(program);
        EXPECT_EQ(WEXITSTATUS(status), each.exitCode) << each.options;
        EXPECT_NE(said.find(each.says), said.npos) << said;
    }
}

TEST_F(DesktopTest, WhatStopsTheStartIsToldInThePlayersLanguage) {
    const File installed = File::installation();
    const Error unknown("no OpenGL");
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    EXPECT_EQ(config::startFailureText(config::AlreadyRunning("two games")),
              "Pomki ist schon offen.");
    EXPECT_EQ(config::startFailureText(FileError("no folder")),
              "Pomki kommt an eine seiner Dateien nicht heran.\n\nno folder");
    EXPECT_EQ(config::startFailureText(unknown), "Oje, da stimmt etwas nicht\n\nno OpenGL");
    File::setInstallation(folder_.path());
    EXPECT_EQ(config::startFailureText(unknown), "no OpenGL");
    File::setInstallation(installed.path());
    unsetenv("LC_ALL");
}

TEST_F(DesktopTest, EachModeOpensItsFirstScreen) {
    lessons_ = true;
    using config::ApplicationMode;
    for (const auto& [mode, screen] : {std::pair(ApplicationMode::NORMAL, "home"),
                                       std::pair(ApplicationMode::MATH3_TEST, "home"),
                                       std::pair(ApplicationMode::MATH3_EDITOR, "editor")}) {
        start(config::desktopEnvironment(mode), config::desktopConfigurations());
        wait(10);
        const view::IScreenView* opened = injector().get<view::IApplicationView>()->activeScreen();
        EXPECT_EQ(opened ? opened->screenName() : "none", screen);
        EXPECT_EQ(close(), 0);
    }
}

TEST_F(DesktopTest, ThePlayerHearsOnceThatNothingCanBeSaved) {
    const auto told = [this] {
        return dynamic_cast<view::ErrorLine*>(windows().topWindow()) != nullptr;
    };
    arriveHome();
    folder_.at("UserTimers.json2/in the way").makeFolder();
    injector()
        .get<model::dataStorage::IDataStorage>()
        ->proxy()
        .insert<model::dataStorage::UserTimersRecord>("a", nullptr, 1);
    wait(2);
    ASSERT_TRUE(told());
    tapAt({320, 240});
    wait(12);
    EXPECT_FALSE(told());
    EXPECT_NE(close(), 0);
}

TEST_F(DesktopTest, ThePlayerHearsOnceThatHisSaveWasDamaged) {
    arriveHome();
    close();
    for (const char* each : {"UserScale.json", "UserScale.json2"}) folder_.at(each).write("x");
    for (const bool damaged : {true, false}) {
        arriveHome();
        EXPECT_EQ(dynamic_cast<view::ErrorLine*>(windows().topWindow()) != nullptr, damaged);
        close();
    }
    EXPECT_EQ(folder_.at("damaged/UserScale.json").readText(), "x");
}

TEST_F(DesktopTest, ASaveThatCannotBeReadEndsTheStartAndIsLeftAlone) {
    arriveHome();
    speak(model::text::Language::parse("de"));
    close();
    const bool second = folder_.at("UserScale.marker").read().at(0);
    const File current = folder_.at(second ? "UserScale.json2" : "UserScale.json");
    const File away = folder_.at("away");
    current.moveTo(away);
    current.makeFolder();  // it is there, and nobody can read it

    start();
    wait(5);
    const auto shown = [this](const std::string& text) {
        bool found = false;
        forEachText(stage(), [&](const TextField& field) {
            found |= field.visible() && field.text().find(text) != std::string::npos;
        });
        return found;
    };
    EXPECT_TRUE(shown("Pomki kommt an eine seiner Dateien nicht heran."));
    EXPECT_TRUE(shown("Can't read " + current.path()));
    tap(*stage().findByName("#button_close"));
    EXPECT_NE(close(), 0);
    uncaught_.clear();

    current.remove();
    away.moveTo(current);
    EXPECT_FALSE(folder_.at("damaged").exists());
    arriveHome();
    EXPECT_EQ(windows().topWindow(), nullptr);
}

TEST_F(DesktopTest, NeitherItsTerminalNorItsReaderTakesTheGameAlong) {
    const auto exitCodeOf = [this](const std::string& script) {
        const std::string pomki = File::installation().at("pomki").path();
        return WEXITSTATUS(
            std::system(("cd '" + folder_.path() + "'; pomki='" + pomki + "'; " + script).c_str()));
    };
    folder_.at("file").write("x");
    EXPECT_EQ(exitCodeOf("{ sleep 0.2; $pomki --data file; echo $? > code; } 2>&1 | true;"
                         "exit $(cat code)"),
              1);
    EXPECT_EQ(exitCodeOf("timeout 100 $pomki --no-sound --data new & game=$!;"
                         "until [ -e new/settings ]; do sleep 0.1; done;"
                         "kill -HUP $game; wait $game"),
              0);
}

TEST_F(DesktopTest, AnOlderBuildLeavesWhatOnlyANewerOneKnows) {
    using namespace model::dataStorage;
    const auto proxy = [this]() -> DataProxy& { return injector().get<IDataStorage>()->proxy(); };
    arriveHome();
    proxy().insert<UserCompletedQuestsRecord>("events/of_tomorrow");
    proxy().insert<UserDecorRecord>("world_1_location_1", "decor_of_tomorrow", 0, 0);
    proxy().list<UserChestSlotRecord>()[0]->itemClass = "decor_of_tomorrow";
    // The badge of a quest that isn't there any more has damaged data as well.
    proxy().insert<UserNotifyRecord>("quests", "of_tomorrow", "{damaged");
    close();

    arriveHome();
    const auto knows = [&](const auto& rows) {
        return std::ranges::any_of(rows, [](const auto& row) {
            return row->toString().find("of_tomorrow") != std::string::npos;
        });
    };
    EXPECT_TRUE(knows(proxy().list<UserCompletedQuestsRecord>().items()));
    EXPECT_TRUE(knows(proxy().list<UserDecorRecord>().items()));
    EXPECT_TRUE(knows(proxy().list<UserChestSlotRecord>().items()));
    EXPECT_FALSE(knows(proxy().list<UserNotifyRecord>().items()));
    const auto chest = injector().get<model::chest::IChest>();
    EXPECT_TRUE(std::ranges::none_of(
        chest->slots(), [](const auto& slot) { return slot->itemClass() != nullptr; }));
}

TEST(DriveTest, TellsWhyTheGameCannotStart) {
    const std::string installed = File::installation().path();
    const File empty = File::makeTemporary();
    {
        Scenario scenario(playGame("normal"));
        File::setInstallation(empty.path());
        EXPECT_THROW(scenario.display(), Error);
    }
    File::setInstallation(installed);
    empty.remove();
}

}  // namespace
