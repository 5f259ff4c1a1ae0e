/*
 * Checks what the program learns from the Linux machine it runs on and what it asks of it. Tests
 * that depend on the environment set the variables they need, and the one for links puts a script
 * in place of the system's opener. Those for the clock and the network run in a child process with
 * namespaces of its own, where a failed expectation wouldn't reach the parent, so they answer with
 * exit codes; a negative result skips the test.
 */
#include "platform/system/machine.h"

#include <net/if.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <sys/stat.h>

#include <cstring>
#include <regex>
#include <set>

#include "fixture.h"
#include "platform/system/network.h"
#include "private_world.h"

namespace {

using MachineTest = SystemTest;

TEST_F(MachineTest, TellsWhatItIs) {
    EXPECT_GT(machine::memoryInUse(), 1);
    EXPECT_GT(machine::totalMemory(), machine::memoryInUse());
    EXPECT_TRUE(std::regex_match(machine::operatingSystem(), std::regex("Linux \\d+\\..*")));
}

TEST_F(MachineTest, ListsThePlayersLanguagesTheDearestFirst) {
    using Languages = std::vector<std::string>;
    // LC_MESSAGES would take precedence over LANG.
    unsetenv("LC_MESSAGES");
    setenv("LANG", "en_US.UTF-8", 1);
    // The list in LANGUAGE comes first and LANG after it; "pt_BR" becomes "pt-BR" and the encoding
    // is dropped.
    setenv("LANGUAGE", "pt_BR:ru", 1);
    EXPECT_EQ(machine::preferredLanguages(), (Languages{"pt-BR", "ru", "en-US"}));
    // LC_ALL outranks LANG, and the C locale also switches LANGUAGE off, so nothing is left.
    setenv("LC_ALL", "C.UTF-8", 1);
    EXPECT_EQ(machine::preferredLanguages(), Languages{});
    unsetenv("LANGUAGE");
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    EXPECT_EQ(machine::preferredLanguages(), Languages{"de-DE"});
    unsetenv("LC_ALL");
}

TEST_F(MachineTest, MakesIdsThatNeverRepeat) {
    // The fixed 4 and the 8, 9, A or B after it are the version and variant marks of a random
    // UUID.
    const std::regex form("[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}");
    std::set<std::string> ids;
    for (int i = 0; i < 1000; ++i) {
        const std::string id = machine::uniqueId();
        EXPECT_TRUE(std::regex_match(id, form)) << id;
        ids.insert(id);
    }
    EXPECT_EQ(ids.size(), 1000u);
}

TEST_F(MachineTest, OpensWebPagesAndNothingElse) {
    // Stands in for the system's opener and writes down what it gets.
    const File opener = folder_.at("xdg-open");
    // Each argument is written with a "|" behind it, so the mark shows both that the writing is
    // done and how many arguments came.
    opener.write("#!/bin/sh\nprintf '%s|' \"$@\" > \"$(dirname \"$0\")/opened\"\n");
    chmod(opener.path().c_str(), 0700);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder_.path() + ":" + path).c_str(), 1);
    for (const char* refused : {"file:///etc/passwd", "/bin/sh", "--help", "javascript:x", ""}) {
        EXPECT_FALSE(machine::openLink(refused)) << refused;
    }
    // Had a shell read this, it would have run the command or split the text; it must arrive as
    // one argument.
    const std::string address = "https://example.org/?a=$(touch x);b=\"c d\"&e";
    EXPECT_TRUE(machine::openLink(address));
    const File opened = folder_.at("opened");
    const auto isWritten = [&] { return opened.exists() && opened.readText().ends_with("|"); };
    // The opener runs on its own, so this waits in real time, 20 seconds at most.
    for (int i = 0; i < 2000 && !isWritten(); ++i) usleep(10000);
    EXPECT_EQ(opened.readText(), address + "|");
    setenv("PATH", path.c_str(), 1);
}

TEST_F(MachineTest, ItsClockGoesOnWhileItSleeps) {
    TimeSource::setCurrent(nullptr);
    const double before = TimeSource::current().uptimeMs();
    const int result = inPrivateWorld(CLONE_NEWTIME, [before] {
        // As after an hour of sleep, for the processes that begin now.
        std::ofstream("/proc/self/timens_offsets") << "boottime 3600 0";
        const pid_t awake = fork();
        // A new time namespace holds only for children begun after it, never for the process that
        // made it, hence this second fork.
        if (awake == 0) _exit(TimeSource::current().uptimeMs() - before > 3'600'000 ? 0 : 1);
        int status = 0;
        waitpid(awake, &status, 0);
        return WEXITSTATUS(status);
    });
    if (result < 0) GTEST_SKIP() << "This machine lets nobody have a time of his own";
    EXPECT_EQ(result, 0);
}

TEST_F(MachineTest, NoticesNewConnections) {
    const int result = inPrivateWorld(CLONE_NEWNET, [this] {
        int changes = 0;
        const auto network = make<Network>();
        network->changed.add(nullptr, [&] { ++changes; });
        // The state found at the beginning must not count as a change.
        pass(10000);
        if (changes != 0) return 1;
        ifreq device{};
        std::strcpy(device.ifr_name, "lo");
        device.ifr_flags = IFF_UP;
        if (ioctl(socket(AF_INET, SOCK_DGRAM, 0), SIOCSIFFLAGS, &device) != 0) return 2;
        pass(10000);
        return changes == 1 ? 0 : 3;
    });
    if (result < 0) GTEST_SKIP() << "This machine lets nobody have a network of his own";
    EXPECT_EQ(result, 0);
}

}  // namespace
