#pragma once

#include "platform/system/file.h"
#include "platform/system/settings.h"
#include "utils/memory_folder.h"
#include "utils/virtual_time.h"

/// Tests with a folder of their own for the player's files, and time that moves only when they say
/// so.
class StoredFilesTest : public utils::VirtualTimeTest {
protected:
    void SetUp() override {
        VirtualTimeTest::SetUp();
        File::setStorage(folder_.path());
    }
    void TearDown() override {
        Settings::closeAll();
        folder_.remove();
        VirtualTimeTest::TearDown();
    }

    /// The program ends and starts again, as far as settings go.
    static void restart() {
        Timers::run();
        Settings::saveAll();
        Settings::closeAll();
    }

    /// Everything that lies in the folder, one file after another.
    std::string allFiles() const { return allFiles(folder_); }

    const File folder_ = utils::makeMemoryFolder();

private:
    static std::string allFiles(const File& folder) {
        std::string content;
        for (const File& each : folder.list()) {
            content += each.isFolder() ? allFiles(each) : each.readText();
        }
        return content;
    }
};
