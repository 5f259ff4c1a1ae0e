#include "utils/fs_double_buffer.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>

#include "platform/system/file.h"
#include "utils/memory_logger.h"

namespace utils {
namespace {

using Lines = std::vector<std::string>;

class DoubleBufferTest : public testing::Test {
protected:
    ~DoubleBufferTest() override { folder_.remove(); }

    FsDoubleBuffer<File> open() const { return {buffer1_, buffer2_, marker_, logger_}; }

    static bool write(FsDoubleBuffer<File>& buffer, const std::string& text) {
        return buffer.write([&](BytesWriter& output) { output.writeText(text); });
    }
    static std::string read(const FsDoubleBuffer<File>& buffer) {
        std::string text = "nothing";
        buffer.read([&](BytesReader* input) {
            if (input) text = input->readText(input->left());
        });
        return text;
    }

    const File folder_ = File::makeTemporary();
    const File buffer1_ = folder_.at("a");
    const File buffer2_ = folder_.at("b");
    const File marker_ = folder_.at("marker");
    const Ref<MemoryLogger> logger_ = make<MemoryLogger>();
};

TEST_F(DoubleBufferTest, ReadsWhatWasWrittenLast) {
    FsDoubleBuffer buffer = open();
    EXPECT_EQ(read(buffer), "nothing");
    EXPECT_TRUE(write(buffer, "X"));
    EXPECT_TRUE(write(buffer, "Y"));
    EXPECT_EQ(read(buffer), "Y");
    EXPECT_EQ(read(open()), "Y");
    buffer.revertFile();
    EXPECT_EQ(read(buffer), "X");
    EXPECT_EQ(read(open()), "X");
    EXPECT_EQ(logger_->lines, Lines{});
}

TEST_F(DoubleBufferTest, AFailedWriteIsToldAndChangesNothing) {
    FsDoubleBuffer buffer = open();
    write(buffer, "X");
    write(buffer, "Y");
    EXPECT_FALSE(buffer.write([](BytesWriter& output) {
        output.writeText("half");
        throw Error("no more");
    }));
    EXPECT_EQ(read(buffer), "Y");
    EXPECT_EQ(logger_->lines, Lines{"IOError " + buffer2_.path() + ": no more"});

    // The same when the disk refuses.
    buffer2_.remove();
    buffer2_.at("in the way").makeFolder();
    EXPECT_FALSE(write(buffer, "Z"));
    EXPECT_EQ(read(open()), "Y");
}

TEST_F(DoubleBufferTest, FindsTheCurrentFileByTheMarker) {
    buffer1_.write("first");
    buffer2_.write("second");
    struct Case {
        Bytes marker;
        const char* content;
        Lines log;
    };
    EXPECT_EQ(read(open()), "first");
    for (const Case& each :
         {Case{{0}, "first", {}}, Case{{1}, "second", {}}, Case{{7}, "second", {}},
          Case{{0xFF}, "first", {}}, Case{{}, "first", {"No marker " + marker_.path()}}}) {
        marker_.write(each.marker);
        logger_->lines.clear();
        EXPECT_EQ(read(open()), each.content);
        EXPECT_EQ(logger_->lines, each.log);
    }
}

TEST_F(DoubleBufferTest, PassesReadingErrorsOnWithTheFile) {
    buffer1_.write("short");
    try {
        open().read([](BytesReader* input) {
            if (input) input->readBytes(6);
        });
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), "Error reading " + buffer1_.path() + " Unexpected end of data");
    }
    EXPECT_EQ(logger_->lines, Lines{"Unexpected end of data"});
}

TEST_F(DoubleBufferTest, SurvivesBeingKilledAtAnyMoment) {
    using Clock = std::chrono::steady_clock;
    // The writer tells here which state it has written completely.
    auto* complete = static_cast<volatile int*>(
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const auto state = [](int number) {
        return std::string(20000, static_cast<char>('a' + number % 26));
    };
    const auto writeOn = [&] {
        FsDoubleBuffer buffer = open();
        const int next = *complete + 1;
        if (!write(buffer, state(next))) _exit(1);
        *complete = next;
    };

    // How long a write takes depends on the disk and on who else is using it.
    const auto start = Clock::now();
    for (int i = 0; i < 10; ++i) writeOn();
    const auto duration = (Clock::now() - start) / std::chrono::microseconds(10);

    int rounds = 0;
    for (; rounds < 300 && Clock::now() - start < std::chrono::seconds(2); ++rounds) {
        const pid_t writer = fork();
        ASSERT_GE(writer, 0);
        while (writer == 0) writeOn();
        usleep(static_cast<useconds_t>(random() % (3 * duration)));
        kill(writer, SIGKILL);
        int status = 0;
        waitpid(writer, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "the writer failed";

        // Killed between the last step of a write and telling of it, it may be one further.
        const std::string content = read(open());
        if (content == state(*complete + 1)) *complete = *complete + 1;
        ASSERT_TRUE(content == state(*complete))
            << "round " << rounds << ": " << content.substr(0, 10) << "… of " << content.size();
    }
    EXPECT_GT(*complete, 10 + rounds / 10) << "the writer hardly ever got to work";
    munmap(const_cast<int*>(complete), sizeof(int));
}

}  // namespace
}  // namespace utils
