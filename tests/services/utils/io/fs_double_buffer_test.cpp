/*
 * Checks a store that keeps its content in two files and a marker that tells which one is current.
 * Writes take turns between the files, so the last good content stays untouched while a new one is
 * written. The tests read through a second buffer on the same files to see what the next start of
 * the program would find. They cover reverting, failed writes, odd or unreadable markers, and a
 * process that is killed while writing.
 */
#include "services/utils/io/fs_double_buffer.h"

#include <filesystem>

#include "platform/system/file.h"
#include "utils/killed_worker.h"
#include "utils/memory_folder.h"
#include "utils/memory_logger.h"

namespace utils {
namespace {

using Lines = std::vector<std::string>;

class DoubleBufferTest : public testing::Test {
protected:
    ~DoubleBufferTest() override { folder_.remove(); }

    // A new buffer each time, which knows only what the files say. The logger is shared, so lines
    // collects the messages of all of them.
    FsDoubleBuffer open() const { return {buffer1_, buffer2_, marker_, logger_}; }

    static bool write(FsDoubleBuffer& buffer, const std::string& text) {
        return buffer.write([&](BytesWriter& output) { output.writeText(text); });
    }
    static std::string read(const FsDoubleBuffer& buffer) {
        // Stays when the reader is null, which is how the buffer says that there is no content
        // yet. Content that is empty would give an empty text instead.
        std::string text = "nothing";
        buffer.read([&](BytesReader* input) {
            if (input) text = input->readText(input->left());
        });
        return text;
    }

    // Has to stay ahead of the three files: members are initialised in the order of their
    // declaration, and these are made from it.
    const File folder_ = makeMemoryFolder();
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
    // Goes back to the content before the last write, and the files say so too: a newly opened
    // buffer also reads "X".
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
    // "X" went to the second file and "Y" to the first, so the third write fails on the second
    // file, where only the older content is lost.
    EXPECT_EQ(logger_->lines, Lines{"IOError " + buffer2_.path() + ": no more"});

    // The same when the disk refuses.
    buffer2_.remove();
    // A folder that isn't empty takes the file's place, so it can't be opened for writing or
    // simply replaced.
    buffer2_.at("in the way").makeFolder();
    EXPECT_FALSE(write(buffer, "Z"));
    EXPECT_EQ(read(open()), "Y");
}

TEST_F(DoubleBufferTest, FindsTheCurrentFileByTheMarker) {
    buffer1_.write("first");
    buffer2_.write("second");
    // Two writes in a row may get the same time, so the first file is made clearly older.
    std::filesystem::last_write_time(
        buffer1_.path(), std::filesystem::last_write_time(buffer2_.path()) - std::chrono::hours(1));
    struct Case {
        Bytes marker;
        const char* content;
        Lines log;
    };
    EXPECT_EQ(read(open()), "second") << "the newer one";
    // Without a marker, or with an empty one, the newer file counts. Otherwise the byte decides: 0
    // and 0xFF choose the first file, 1 and 7 the second, as if it were signed and anything above
    // zero meant the second.
    for (const Case& each :
         {Case{{0}, "first", {}}, Case{{1}, "second", {}}, Case{{7}, "second", {}},
          Case{{0xFF}, "first", {}}, Case{{}, "second", {"No marker " + marker_.path()}}}) {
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
            // Asks for 6 bytes of the 5 in "short". The log gets the bare message, while the
            // thrown error also names the file.
            if (input) input->readBytes(6);
        });
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), "Error reading " + buffer1_.path() + " Unexpected end of data");
    }
    EXPECT_EQ(logger_->lines, Lines{"Unexpected end of data"});
}

TEST_F(DoubleBufferTest, WithAMarkerThatCantBeReadNeitherFileCounts) {
    buffer1_.write("old");
    marker_.makeFolder();
    // Choosing by age here might bring back old content, so an unreadable marker is an error,
    // unlike a missing one.
    EXPECT_THROW(read(open()), FileError);
}

TEST_F(DoubleBufferTest, SurvivesBeingKilledAtAnyMoment) {
    const auto state = [](int number) {
        // Long enough for a kill to fall in the middle of a write, and all of one letter, so that
        // a cut or mixed content is noticed. Neighbouring states differ in their letter.
        return std::string(20000, static_cast<char>('a' + number % 26));
    };
    killAgainAndAgain(
        [&](int number) {
            FsDoubleBuffer buffer = open();
            // _exit() ends the process without running destructors, so the folder isn't removed
            // under the test.
            if (!write(buffer, state(number))) _exit(1);
        },
        [&](int number) {
            const std::string content = read(open());
            // The kill may come before or after the switch to the new file, so the old and the new
            // state are both right, and nothing in between is.
            EXPECT_TRUE(content == state(number) || content == state(number + 1))
                << content.substr(0, 10) << "… of " << content.size();
        });
}

}  // namespace
}  // namespace utils
