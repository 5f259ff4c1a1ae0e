#include <sys/wait.h>

#include <cstdio>

#include "game.h"
#include "platform/system/folder_lock.h"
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
        const std::string command = "cd '" + folder_.path() + "' && env -i timeout 20 '" +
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
