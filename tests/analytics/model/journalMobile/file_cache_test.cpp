/*
 * Checks that the list of unsent journal items survives closing, interrupted writes and damaged
 * files. Each test opens a cache on the same stored file, adds numbered items, and opens it again
 * to see what was kept. Writing takes place in timers and jobs, which the tests run by hand, so
 * they can stop at a chosen point of a write.
 */
#include "analytics/model/journalMobile/file_cache.h"

#include "platform/system/jobs.h"
#include "services/model/stored_files.h"
#include "utils/memory_logger.h"

namespace model::journalMobile {
namespace {

class FileCacheTest : public StoredFilesTest {
protected:
    Ref<FileCache> open() const {
        return make<FileCache>("journal.data", *assets::PlatformConnectionType::DESKTOP, log_);
    }
    // The number is the size of the cache at that moment, so numbers can be out of order or repeat
    // once items have been removed.
    static void add(FileCache& cache, int count) {
        for (int i = 0; i < count; ++i) {
            cache.push("event", Value::makeRecord({{"number", cache.size()},
                                                   {"text", "ä"},
                                                   {"nothing", nullptr},
                                                   {"more", Value::makeRecord({{"yes", true}})}})
                                    .record());
        }
    }
    // Goes round three times, because a delivered job may set off further steps of the write.
    static void letWrite() {
        for (int i = 0; i < 3; ++i) {
            Timers::run();
            Jobs::finish();
            Jobs::deliver();
        }
    }
    static std::vector<int> numbers(const JournalItems& items) {
        std::vector<int> all;
        for (const auto& each : items) all.push_back(each->body->get("number").toInt());
        return all;
    }
    File file(const std::string& name) const { return folder_.at("desktop/" + name); }

    const Ref<utils::MemoryLogger> log_ = make<utils::MemoryLogger>();
};

TEST_F(FileCacheTest, HasTheSameListAfterEveryEnd) {
    auto cache = open();
    add(*cache, 3);
    cache = nullptr;  // it ends in the same turn
    cache = open();
    EXPECT_EQ(numbers(cache->recieve()), (std::vector{0, 1, 2}));
    const ValueRecord& body = *cache->recieve()[0]->body;
    EXPECT_EQ(body.get("text").text(), "ä");
    EXPECT_TRUE(body.get("nothing").isNull());
    EXPECT_TRUE(body.get("more").record()->get("yes").toBool());

    JournalItems slice = cache->recieve();
    slice.pop_back();
    letWrite();
    cache->remove(slice);
    // Only the timers run, so the write that has begun doesn't hold the item added next. Of 0, 1,
    // 2 only 2 is left, and the new item gets the size, 1, as its number: hence 2, 1 after
    // closing.
    Timers::run();  // a write is under way, and things have changed since
    add(*cache, 1);
    cache = nullptr;
    EXPECT_EQ(numbers(open()->recieve()), (std::vector{2, 1}));
    EXPECT_TRUE(log_->lines.empty());
}

TEST_F(FileCacheTest, OneThatIsAlwaysRefusedKeepsNoOtherBack) {
    const auto cache = open();
    add(*cache, 120);
    size_t arrived = 0;
    // The bound ends the loop if the cache never empties. Each batch with item 70 is refused
    // whole, yet the other 119 must arrive, so the cache has to single out 70 and drop it, with
    // one line in the log.
    for (int i = 0; i < 200 && cache->size() > 0; ++i) {
        const JournalItems slice = cache->recieve();
        if (std::ranges::count(numbers(slice), 70) > 0) {
            cache->refuse(slice);
        } else {
            arrived += slice.size();
            cache->remove(slice);
        }
    }
    EXPECT_EQ(cache->size(), 0);
    EXPECT_EQ(arrived, 119u);
    EXPECT_EQ(log_->lines.size(), 1u);
}

TEST_F(FileCacheTest, AnInterruptedWriteLeavesTheListBefore) {
    auto cache = open();
    add(*cache, 1);
    letWrite();
    const Bytes marker = file("journal.data.marker").read();
    add(*cache, 1);
    letWrite();
    // Putting the old marker back looks like a write that stopped before its last step. The list
    // of one item must still be there, so the second write may not have overwritten it.
    file("journal.data.marker").write(marker);
    EXPECT_EQ(open()->size(), 1);
}

TEST_F(FileCacheTest, ADamagedFileIsToldAndReplaced) {
    const std::string damages[] = {"", std::string("\0\0\0\1\4\1", 6),
                                   std::string("\0\0\0\1\x09\x7f", 6)};
    for (const std::string& damage : damages) {
        auto cache = open();
        add(*cache, 1);
        letWrite();
        // The first byte of the marker tells which of the two files is in use. The damage must go
        // into that one, or the reopened cache wouldn't read it.
        const int current = file("journal.data.marker").read().at(0);
        file(current == 0 ? "journal.data" : "journal.data2").write(damage);
        log_->lines.clear();
        cache = nullptr;
        cache = open();
        EXPECT_EQ(cache->size(), 0);
        ASSERT_FALSE(log_->lines.empty());
        EXPECT_TRUE(log_->lines.back().starts_with("Read file error"));
        // After the error the cache has to be usable again: two new items are written and found on
        // reopening.
        add(*cache, 2);
        letWrite();
        EXPECT_EQ(open()->size(), 2);
    }
}

}  // namespace
}  // namespace model::journalMobile
