/*
 * Drives the offline save on a simulated clock and then inspects the files it leaves. Each table
 * has two copies, `.json` and `.json2`, and a one-byte marker that names the current one: 0 for
 * `.json`, 1 for `.json2`. The first save fills both copies and later saves take turns, so the
 * state before the last save survives as a fallback. The tests change rows through the proxy, let
 * time pass or close the game, damage or block files, and load them again. Transactions hold a
 * save back until they are released, and the last test kills real processes while they write.
 */
#include <filesystem>
#include <set>

#include "services/model/dataStorageOffline/table_file.h"
#include "services/model/stored_data.h"
#include "utils/io/io.h"
#include "utils/killed_worker.h"

namespace model::dataStorageOffline {
namespace {

using dataStorage::DataProxy;
using dataStorage::UserCoinsRecord;
using dataStorage::UserGameLevelsRecord;
using dataStorage::UserInventoryRecord;
using dataStorage::UserNotifyRecord;
using dataStorage::UserTimersRecord;

class OfflineDataTest : public StoredDataTest {
protected:
    // Looks the row up afresh, so after a restart it gives the loaded row and not one kept from
    // the earlier run. The result is null when no row has this currency.
    Ref<UserCoinsRecord> coins(const std::string& currency = "common") const {
        return proxy().selectFirst<UserCoinsRecord>(
            [&](const UserCoinsRecord& row) { return row.currency == currency; });
    }
    File file(const std::string& name) const { return folder_.at(name); }
    bool broken() const { return proxy().table(classOf<UserCoinsRecord>()).broken; }
};

TEST_F(OfflineDataTest, SavesEachTableInTurnsASecondAfterItsLastChange) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 100);
    pass(300);
    // The second counts from this change at 300 ms, not from the insert at 0. At 1299 ms there is
    // still no file, and at 1300 ms there is.
    row->amount = 101;
    pass(999);
    EXPECT_FALSE(file("UserCoins.json2").exists());
    pass(1);
    EXPECT_TRUE(file("UserCoins.json2").exists());
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{1});
    EXPECT_EQ(file("UserCoins.json").read(), file("UserCoins.json2").read())
        << "the first save fills both";
    EXPECT_FALSE(file("UserTimers.marker").exists());

    row->amount = 102;
    pass(1000);
    // The first save set the marker to 1, so this one goes to `.json` and turns it to 0.
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{0});
    // The header is a four-byte length 3, the text OTS and a four-byte 2, eleven bytes in all. The
    // explicit length is needed because the literal contains zero bytes.
    EXPECT_EQ(textOf(file("UserCoins.json").read()).substr(0, 11),
              std::string("\0\0\0\3OTS\0\0\0\2", 11));
    restart();
    EXPECT_EQ(coins()->amount, 102);

    // Changes 500 ms apart never leave a quiet second, so waiting for silence alone would save
    // nothing here. The marker was last seen as 0 and must still move to 1.
    for (int i = 0; i < 10; ++i) {
        coins()->amount = i;
        pass(500);
    }
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{1}) << "it changes all the time";
}

TEST_F(OfflineDataTest, AChangeRightBeforeTheEndIsSaved) {
    proxy().insert<UserCoinsRecord>("common", 100);
    const auto cached = proxy().insert<UserCoinsRecord>("special", 1);
    // The listener changes the row while it is being flushed. Loading 2 instead of 1 shows that
    // listeners run before the row is written.
    cached->onFlush.add(nullptr, [&](dataStorage::TableRecord&) { cached->amount = 2; });
    restart();
    EXPECT_EQ(coins()->amount, 100);
    EXPECT_EQ(coins("special")->amount, 2);
}

TEST_F(OfflineDataTest, RowsKeepTheirValuesNotesAndOrder) {
    const auto timer = proxy().insert<UserTimersRecord>("bush:1", Date(1234567890123.0), 0.5);
    timer->setMetadata("rdc:id", "17");
    proxy().insert<UserTimersRecord>("куст:2 🌳", nullptr, NAN);
    const auto notify = proxy().insert<UserNotifyRecord>("g", "n", nullptr);
    const std::string before = Value(proxy().toObject()).toText() + notify->key();
    // Rows are compared as text because one of them holds NAN, which is unequal even to itself.
    std::vector<std::string> rows;
    for (const DataProxy::Table& table : proxy().tables()) {
        for (const Value& row : table.rows->toArray()) rows.push_back(row.toText());
    }
    restart();
    size_t i = 0;
    for (const DataProxy::Table& table : proxy().tables()) {
        for (const Value& row : table.rows->toArray()) EXPECT_EQ(row.toText(), rows.at(i++));
    }
    // Without this count the loop above would also pass if nothing had been loaded.
    EXPECT_EQ(i, 3u);
}

TEST_F(OfflineDataTest, ADamagedByteIsNoticed) {
    proxy().insert<UserCoinsRecord>("common", 1)->setMetadata("rdc:id", "17");
    const DataProxy::Table& table = proxy().table(classOf<UserCoinsRecord>());
    BytesWriter output;
    writeTable(output, table);
    Bytes bytes = output.take();
    for (size_t i = 0; i < bytes.size(); ++i) {
        // Besides each single bit, 0x03 and 0xFF flip several bits of a byte at once. The second
        // XOR restores the byte, so exactly one byte is wrong at a time.
        for (const uint8_t flip : {0x01, 0x02, 0x03, 0x04, 0x08, 0x10, 0x20, 0x40, 0x80, 0xFF}) {
            bytes[i] ^= flip;
            BytesReader input(bytes);
            EXPECT_THROW(readTable(input, table), DataError) << "byte " << i << " ^ " << int(flip);
            bytes[i] ^= flip;
        }
    }
    // Reading the restored bytes shows that the errors came from the damage and not from a reader
    // that refuses everything.
    BytesReader input(bytes);
    EXPECT_EQ(readTable(input, table).size(), 1u);
}

TEST_F(OfflineDataTest, TheDigestIsOfTheRowsAlone) {
    proxy().insert<UserCoinsRecord>("я", 7);
    close();
    const Bytes bytes = file("UserCoins.json2").read();
    // The length prefix is 15 although the text takes 16 bytes, because it counts characters and
    // "я" is two bytes in UTF-8. The MD5 in the last 16 bytes covers this prefix and the rows, but
    // not the header or the column names.
    const std::string signedText = std::string("\0\0\0\x0F", 4) + R"([[7,"я",[],[]]])";
    EXPECT_EQ(Bytes(bytes.end() - 16, bytes.end()), ::md5(bytesOf(signedText)));
}

TEST_F(OfflineDataTest, BuildsMayDifferInAColumn) {
    const DataProxy::Table& table = proxy().table(classOf<UserCoinsRecord>());
    // A file may lack a known column or bring an unknown one, but not both at once. "amounu" is
    // "amount" with one bit flipped, so it looks like a missing column plus a new one and is
    // refused as damage. A repeated name is refused too.
    for (const auto& [names, fine] : {std::pair(Value::makeList({"currency"}), true),
                                      {Value::makeList({"amount", "currency", "new"}), true},
                                      {Value::makeList({"amounu", "currency"}), false},
                                      {Value::makeList({"currency", "currency"}), false}}) {
        BytesWriter output;
        IO::STRING.write(output, "OTS");
        output.writeInt(2);
        IO::OBJECT.write(output, names);
        output.writeInt(0);
        IO::OBJECT_WITH_SIGNATURE.write(output, Value::makeList());
        BytesReader input(output.bytes());
        bool read = true;
        try {
            readTable(input, table);
        } catch (const DataError&) {
            // Only a DataError counts as a refusal. Any other exception leaves the loop and fails
            // the test.
            read = false;
        }
        EXPECT_EQ(read, fine) << names.toText();
    }
}

TEST_F(OfflineDataTest, ADamagedFileIsPutAsideAndLeavesTheOther) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    row->amount = 2;
    close();
    Bytes damaged = file("UserCoins.json").read();
    const Bytes good = file("UserCoins.json2").read();
    // The marker is 0 after the second save, so the damage hits the current copy, which holds 2.
    // The older `.json2` still holds 1.
    damaged[damaged.size() / 2] ^= 1;
    file("UserCoins.json").write(damaged);
    start();
    EXPECT_EQ(coins()->amount, 1);
    EXPECT_TRUE(broken());
    // Loading turns the marker back to the copy that was actually used, so the next save won't
    // overwrite the only good one.
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{1});
    EXPECT_EQ(file("damaged/UserCoins.json").read(), damaged);
    EXPECT_EQ(file("UserCoins.json2").read(), good);
    pass(1000);
    EXPECT_TRUE(file("UserCoins.json").exists()) << "soon there are two again";
}

TEST_F(OfflineDataTest, WithoutAMarkerTheNewerFileCounts) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    // The saves put 1 in both files, then 2 in `.json`, and closing puts 3 in `.json2`.
    for (const int amount : {2, 3}) {
        pass(1000);
        row->amount = amount;
    }
    close();
    // Files written in quick succession may carry equal times, so one is moved back by an hour to
    // make the order certain.
    const auto makeOlder = [this](const char* name) {
        const std::string path = file(name).path();
        std::filesystem::last_write_time(
            path, std::filesystem::last_write_time(path) - std::chrono::hours(1));
    };
    makeOlder("UserCoins.json");
    file("UserCoins.marker").remove();
    start();
    EXPECT_EQ(coins()->amount, 3);
    EXPECT_FALSE(broken());

    coins()->amount = 4;
    close();
    makeOlder("UserCoins.json2");
    // An empty marker must be treated like a missing one. The amount 4 went to `.json`, which is
    // now the newer file.
    file("UserCoins.marker").write("");
    start();
    EXPECT_EQ(coins()->amount, 4);
    EXPECT_FALSE(broken());
}

TEST_F(OfflineDataTest, ATableWithASingleFileGetsAnother) {
    proxy().insert<UserCoinsRecord>("common", 1);
    close();
    // The marker names `.json2`, so losing the other copy isn't damage. It is written again after
    // a second without any change to the table.
    file("UserCoins.json").remove();
    start();
    EXPECT_FALSE(broken());
    pass(1000);
    EXPECT_TRUE(file("UserCoins.json").exists());
}

TEST_F(OfflineDataTest, WhoWaitsForTheDiskIsCalledWhenItHasEverything) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    int saved = 0, refused = 0;
    const auto save = [&] {
        context_->injector().get<dataStorage::NtfRequestSave>()->thenDo(
            nullptr, [&] { ++saved; }, [&] { ++refused; });
    };
    save();
    // The answer comes through the job queue, never inside the request itself, so time has to move
    // on, if only by 0 ms.
    EXPECT_EQ(saved, 0);
    pass(0);
    EXPECT_EQ(saved, 1);
    EXPECT_TRUE(file("UserCoins.marker").exists());

    const Ref<ISuspended> step = storage_->beginTransaction(row.get());
    row->amount = 2;
    save();
    // The request has to wait for the open transaction, however long that lasts. It is neither
    // answered early nor refused.
    pass(5000);
    EXPECT_EQ(saved, 1);
    step->release();
    pass(0);
    EXPECT_EQ(saved, 2);

    file("UserCoins.json2").remove();
    // The two earlier saves went to `.json2` and `.json`, so the third wants `.json2` again. A
    // folder with something in it can't be replaced by a file, which makes that save fail.
    file("UserCoins.json2").at("in the way").makeFolder();
    row->amount = 3;
    int told = 0;
    context_->injector().get<NtfSavingFailed>()->add(nullptr, [&] { ++told; });
    // Every request gets its own refusal, while the general failure notice has come once more by
    // the end of each 20 seconds.
    for (const int times : {1, 2}) {
        save();
        pass(0);
        EXPECT_EQ(refused, times);
        pass(20'000);
        EXPECT_EQ(told, times);
    }
    EXPECT_EQ(saved, 2);
    file("UserCoins.json2").remove();
    save();
    pass(0);
    EXPECT_EQ(saved, 3);
    EXPECT_EQ(refused, 2);
}

TEST_F(OfflineDataTest, AMissingOrDamagedFileLeavesTheOther) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    row->amount = 2;
    close();
    // The marker is 0 and names the file removed here, so the load falls back to `.json2` with the
    // previous amount, 1, and reports the table as broken.
    file("UserCoins.json").remove();
    start();
    EXPECT_EQ(coins()->amount, 1);
    EXPECT_TRUE(broken());

    coins()->amount = 3;
    // A save after the fallback gives the table a valid current copy, which clears the broken
    // state at the next load.
    restart();
    EXPECT_EQ(coins()->amount, 3);
    EXPECT_FALSE(broken());

    close();
    file("UserCoins.json").write("x");
    file("UserCoins.json2").write("x");
    start();
    EXPECT_EQ(coins(), nullptr);
    EXPECT_TRUE(broken());
    EXPECT_TRUE(logged("UserCoins Broken"));
}

TEST_F(OfflineDataTest, ReadsFilesOfTheFirstVersionAndDropsDuplicates) {
    // The running game is closed first, so that its own save can't replace the file made by hand.
    close();
    BytesWriter output;
    IO::STRING.write(output, "OTS");
    output.writeInt(1);
    IO::OBJECT.write(output, Value::makeList({"amount", "currency", "gone"}));
    output.writeInt(3);
    const auto row = [](int amount, const char* currency) {
        return Value::makeList({amount, currency, "?"});
    };
    // Two rows share the key "common", with 1 and 3. The later one wins, which leaves two rows,
    // and the unknown column "gone" is skipped.
    IO::OBJECT_WITH_SIGNATURE.write(
        output, Value::makeList({row(1, "common"), row(2, "special"), row(3, "common")}));
    file("UserCoins.json").write(output.bytes());
    start();
    EXPECT_EQ(proxy().list<UserCoinsRecord>().length(), 2);
    EXPECT_EQ(coins()->amount, 3);
    EXPECT_TRUE(logged("UserCoins Duplicate record common"));
    EXPECT_FALSE(broken());
}

TEST_F(OfflineDataTest, AStepOfSeveralChangesIsSavedWholeOrNotAtAll) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    const Ref<ISuspended> first = storage_->beginTransaction(row.get());
    const Ref<ISuspended> second = storage_->beginTransaction(row.get());
    row->amount = 2;
    pass(5000);
    first->release();
    // Releasing the same handle twice must count once. If it counted twice, the second transaction
    // would be treated as finished and the half-done step would be saved.
    first->release();
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{1});
    second->release();
    pass(0);
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{0});

    (void)storage_->beginTransaction(row.get());
    // The handle was dropped without a release, and that doesn't end the transaction. The 3 must
    // be lost while the 2 from the finished step stays.
    row->amount = 3;
    restart();
    EXPECT_EQ(coins()->amount, 2) << "the game ended in the middle of a step";
}

TEST_F(OfflineDataTest, WhatWasFinishedBeforeATransactionOutlivesIt) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 100);
    pass(1000);
    // This change has waited only 500 ms of its second when the transaction opens. It was complete
    // by itself, so 500 must reach the disk although 900 never may.
    row->amount = 500;
    pass(500);
    (void)storage_->beginTransaction(row.get());
    row->amount = 900;
    pass(5000);
    restart();
    EXPECT_EQ(coins()->amount, 500);
}

TEST_F(OfflineDataTest, TheTablesOfATransactionAreSavedTogetherOrNotAtAll) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 100);
    pass(1000);
    // The blocked inventory file makes half of the purchase impossible to save.
    file("UserInventory.json2").at("in the way").makeFolder();
    const Ref<ISuspended> purchase = storage_->beginTransaction(row.get());
    row->amount = 0;
    pass(700);
    // The tables change 700 ms apart, so each by its own timer would be due at a different moment.
    // The transaction has to bind them into one save.
    proxy().insert<UserInventoryRecord>();
    purchase->release();
    pass(2000);
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{1}) << "paid for nothing";

    file("UserInventory.json2").remove();
    pass(5000);
    // Both markers move once the obstacle is gone: coins from 1 to 0, and the inventory to 1 with
    // its first save.
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{0});
    EXPECT_EQ(file("UserInventory.marker").read(), Bytes{1});
}

TEST_F(OfflineDataTest, AFirstSaveThatWasNeverDecidedDoesNotCount) {
    file("UserInventory.json2").at("in the way").makeFolder();
    const Ref<ISuspended> step = storage_->beginTransaction(nullptr);
    proxy().insert<UserCoinsRecord>("common", 100);
    proxy().insert<UserInventoryRecord>();
    step->release();
    close();
    file("UserInventory.json2").remove();
    // The case needs a coins file that was written while the save as a whole failed. Without one,
    // the loop below would prove nothing.
    ASSERT_TRUE(file("UserCoins.json2").exists());
    // The leftover must be ignored by a run that writes nothing, by one that saves other tables,
    // and by the start after that.
    for (const bool readonly : {true, false, false}) {
        readonly_ = readonly;
        start();
        EXPECT_EQ(coins(), nullptr);
        EXPECT_FALSE(broken());
        proxy().insert<UserNotifyRecord>("another", "save", nullptr);
        close();
    }
}

TEST_F(OfflineDataTest, ADecidedSaveCountsThoughItsMarkersAreNotInPlace) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    row->amount = 2;
    close();
    // This is the state after a kill between deciding a save and moving its markers: the new
    // marker, 0, lies in `markers/` and the old one, 1, is still in place. The load must follow
    // the new one.
    file("UserCoins.marker").moveTo(file("markers/UserCoins.marker"));
    file("UserCoins.marker").write(Bytes{1});
    readonly_ = true;
    start();
    EXPECT_EQ(coins()->amount, 2);
    EXPECT_TRUE(file("markers/UserCoins.marker").exists());
}

TEST_F(OfflineDataTest, TheSaveAfterADecidedOneNeverWritesOverIt) {
    // A folder at the marker's path lets the save be decided but keeps its marker from reaching
    // its place.
    file("UserCoins.marker").at("in the way").makeFolder();
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    const Bytes decided = file("UserCoins.json2").read();
    file("UserCoins.marker").remove();
    row->amount = 2;
    pass(1000);
    // The second save has to know that `.json2` is current although no marker in place says so.
    // Otherwise it could overwrite the only decided copy.
    EXPECT_EQ(file("UserCoins.json2").read(), decided);
    restart();
    EXPECT_EQ(coins()->amount, 2);
}

TEST_F(OfflineDataTest, ARowThatThrowsKeepsNothingFromBeingSaved) {
    proxy().insert<UserCoinsRecord>("common", 100);
    proxy()
        .insert<UserTimersRecord>("a", nullptr, 1)
        ->onFlush.add(nullptr, [](dataStorage::TableRecord&) { throw Error("no value"); });
    bool reported = false;
    const auto before = uncaught::setHandler([&](std::exception_ptr) { reported = true; });
    close();
    // The handler refers to the local `reported`, so it must be replaced before the test returns.
    uncaught::setHandler(before);
    EXPECT_TRUE(reported);
    start();
    ASSERT_NE(coins(), nullptr);
    // Even the row whose listener threw is saved.
    EXPECT_EQ(proxy().list<UserTimersRecord>().length(), 1);
}

TEST_F(OfflineDataTest, ARowBeforeTheLoadIsAnError) {
    proxy().insert<UserCoinsRecord>("common", 100);
    close();
    // A row added before the load could collide with the stored one, so the insert throws and the
    // stored 100 stays.
    beforeLoad_ = [this] { EXPECT_THROW(proxy().insert<UserCoinsRecord>("common", 0), Error); };
    start();
    EXPECT_EQ(proxy().list<UserCoinsRecord>().length(), 1);
    EXPECT_EQ(coins()->amount, 100);
}

TEST_F(OfflineDataTest, AMinimisedGameSavesItsChangesAtOnceAndThenAllTables) {
    proxy().insert<UserCoinsRecord>("common", 1);
    application_->setActive(false);
    // No second of waiting here: losing focus makes the pending change due at once.
    pass(0);
    EXPECT_TRUE(file("UserCoins.marker").exists());
    pass(1000);
    pass(0);  // the others follow when the first is written
    for (const DataProxy::Table& each : proxy().tables()) {
        EXPECT_TRUE(file(each.name + ".marker").exists()) << each.name;
    }
}

TEST_F(OfflineDataTest, AReadOnlyRunWritesNothing) {
    proxy().insert<UserCoinsRecord>("common", 1);
    close();
    const Bytes before = file("UserCoins.json2").read();
    readonly_ = true;
    start();
    coins()->amount = 2;
    pass(1000);
    coins()->amount = 3;
    close();
    EXPECT_EQ(file("UserCoins.json2").read(), before);
    // Both copies can be compared with the same bytes because the first save filled both.
    EXPECT_EQ(file("UserCoins.json").read(), before);
}

TEST_F(OfflineDataTest, AReadOnlyRunLeavesTheMarkerOfADamagedFile) {
    proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    coins()->amount = 2;
    close();
    file("UserCoins.json").write("x");
    readonly_ = true;
    start();
    EXPECT_EQ(coins()->amount, 1);
    // A run that may write would set the marker to 1 after this fallback. A read-only one uses the
    // older copy and leaves the marker at 0.
    EXPECT_EQ(file("UserCoins.marker").read(), Bytes{0});
}

TEST_F(OfflineDataTest, AFullDiskLosesNothingThatWasSaved) {
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    pass(1000);
    file("UserCoins.json").remove();
    file("UserCoins.json").at("in the way").makeFolder();
    row->amount = 2;
    pass(1000);
    EXPECT_TRUE(logged("IOError"));
    file("UserCoins.json").remove();
    restart();
    EXPECT_EQ(coins()->amount, 2) << "the end of the game tries again";
}

/// Two tables as they are in the files. All their rows hold the same number.
class NumberedTables final : public virtual Object {
public:
    static constexpr int ROWS = 5;

    void write(int number) {
        if (proxy_->list<UserCoinsRecord>().length() == 0) {
            for (int i = 0; i < ROWS; ++i) {
                proxy_->insert<UserCoinsRecord>(std::to_string(i), number);
                proxy_->insert<UserGameLevelsRecord>("main", i, number);
            }
        }
        // After the first call the rows exist and are only updated, so every save rewrites both
        // tables with one number.
        for (const auto& row : proxy_->list<UserCoinsRecord>().items()) row->amount = number;
        for (const auto& row : proxy_->list<UserGameLevelsRecord>().items()) row->rank = number;
        tables_->finish();
    }

    /// The number of each table; "mixed" or "cut" when it isn't whole.
    std::vector<std::string> read() const {
        return {numberOf<UserCoinsRecord>("amount"), numberOf<UserGameLevelsRecord>("rank")};
    }

private:
    template <class Record>
    std::string numberOf(const char* column) const {
        std::set<std::string> numbers;
        const auto rows = proxy_->list<Record>().items();
        for (const auto& row : rows) numbers.insert(row->getProperty(column).toText());
        // This check comes first because it also covers an empty table, for which the set has no
        // first element to return.
        if (rows.size() != ROWS) return "cut";
        return numbers.size() == 1 ? *numbers.begin() : "mixed";
    }

    // Has to be declared before `tables_`, whose initializer uses it.
    const Ref<DataProxy> proxy_ = make<DataProxy>();
    const Ref<OfflineTables> tables_ =
        make<OfflineTables>(proxy_, StaticTrigger::TRUE, make<MemoryLogger>(), false);
};

TEST_F(OfflineDataTest, SurvivesBeingKilledAtAnyMoment) {
    // In a process of its own, which has no other threads yet: only such a one can be doubled.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto killGames = [] {
        Ref<NumberedTables> game;
        killAgainAndAgain(
            [&](int number) {
                if (!game) game = make<NumberedTables>();
                game->write(number);
            },
            [](int number) {
                // A new instance sees only what the files hold, nothing from the memory of the
                // killed game.
                const std::vector<std::string> numbers = make<NumberedTables>()->read();
                EXPECT_EQ(numbers[0], numbers[1]) << "they were saved together";
                for (const std::string& each : numbers) {
                    // A kill may fall after the next save took effect but before it was reported,
                    // so number + 1 is as good as number. Anything lower would be a lost save.
                    EXPECT_TRUE(each == std::to_string(number) ||
                                each == std::to_string(number + 1))
                        << each << " instead of " << number;
                }
            });
        // Failed expectations in the child process reach the parent only through this exit code.
        _exit(HasFailure());
    };
    EXPECT_EXIT(killGames(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace model::dataStorageOffline
