/*
 * Checks stored rows on their own and then inside a DataProxy. Rows convert what they are given to
 * the type of the column, report changes through a signal, and offer a key and a tolerant
 * comparison. The proxy passes on the changes of the rows it holds and adds signals for insertion
 * and removal. A handle builds on that to follow the row that meets a condition.
 */
#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "services/model/dataStorage/table_record_handle.h"

namespace model::dataStorage {
namespace {

using Lines = std::vector<std::string>;

TEST(TableRecordTest, TellsOfRealChangesOnly) {
    const auto row = make<UserLocationRecord>();
    Lines told;
    row->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view column, const Value& value) {
            EXPECT_TRUE(row->hasProperty(column)) << column;
            told.push_back(std::string(column) + "=" + value.toText());
        });
    row->location_id = "meadow";
    row->location_id = "meadow";
    row->opened = true;
    row->opened = true;
    row->location_id = nullptr;
    row->setMetadata("rdc:id", "17");
    row->setMetadata("rdc:id", "17");
    row->setMetadata("rdc:id", nullptr);
    row->setMetadata("rdc:id", nullptr);
    // Nine assignments give five reports, since setting the same value again is silent. Changed
    // metadata is reported under the column "metadata" with a null value, whichever entry was set.
    EXPECT_EQ(told, (Lines{"location_id=meadow", "opened=true", "location_id=null", "metadata=null",
                           "metadata=null"}));
}

TEST(TableRecordTest, TakesWhateverFilesAndServersGive) {
    struct Case {
        Value given;
        Value text, integer, real, boolean;
    };
    // Each value is put into a text, an integer, a real and a boolean column. Integers drop the
    // fraction and wrap at 32 bits: 4294967299 is 2^32 + 3 and becomes 3. Text that is no number
    // gives 0 as an integer but NaN as a real. Any text but the empty one is true, even "false".
    for (const Case& each :
         {Case{"7.9", "7.9", 7, 7.9, true}, Case{"x", "x", 0, NAN, true}, Case{"", "", 0, 0, false},
          Case{4294967299.0, "4294967299", 3, 4294967299.0, true}, Case{true, "true", 1, 1, true},
          Case{"false", "false", 0, NAN, true}, Case{nullptr, nullptr, 0, 0, false}}) {
        const auto level = make<UserGameLevelsRecord>();
        const auto item = make<UserInventoryRecord>();
        const auto location = make<UserLocationRecord>();
        level->setProperty("statictics", each.given);
        level->setProperty("rank", each.given);
        item->setProperty("amount", each.given);
        location->setProperty("opened", each.given);
        EXPECT_EQ(level->getProperty("statictics"), each.text) << each.given.toText();
        EXPECT_EQ(level->getProperty("rank"), each.integer) << each.given.toText();
        // Compared as text because NaN is never equal to itself.
        EXPECT_EQ(item->getProperty("amount").toText(), each.real.toText());
        EXPECT_EQ(location->getProperty("opened"), each.boolean) << each.given.toText();
    }
}

TEST(TableRecordTest, IsKnownByItsKey) {
    const auto level = make<UserGameLevelsRecord>();
    level->levels_sequence = "main";
    level->level_index = 3;
    EXPECT_EQ(level->key(), "main::3");
    level->levels_sequence = nullptr;
    // A null part leaves its place in the key empty, and the separator stays.
    EXPECT_EQ(level->key(), "::3");

    const auto decor = make<UserDecorRecord>();
    // This row gets its id on creation, without any assignment, and two new rows differ.
    EXPECT_EQ(decor->key().size(), 36u);
    EXPECT_EQ(decor->key(), decor->toObject()->get("id").toText());
    EXPECT_NE(decor->key(), make<UserDecorRecord>()->key());
}

TEST(TableRecordTest, AgreesWithWhatWentThroughAServer) {
    const auto a = make<UserTimersRecord>();
    const auto b = make<UserTimersRecord>();
    // Two rows whose interval was never set don't count as equal, even though nothing tells them
    // apart.
    EXPECT_FALSE(a->equals(*b)) << "an interval that was never set";
    a->interval_value = 5;
    // Small differences are accepted: 0.0005 in the interval, and up to and including 1000 between
    // the start times. 1001 is too much, and so is a start time that only one row has.
    b->interval_value = 5.0005;
    EXPECT_TRUE(a->equals(*b));
    a->start_time = Date(0);
    EXPECT_FALSE(a->equals(*b)) << "one has no start";
    b->start_time = Date(1000);
    EXPECT_TRUE(a->equals(*b));
    b->start_time = Date(1001);
    EXPECT_FALSE(a->equals(*b));
}

TEST(DataProxyTest, TellsOfRowsThatComeChangeAndGo) {
    const auto proxy = make<DataProxy>();
    Lines told;
    proxy->rowInserted.add(nullptr, [&](DataProxy::Table& table, TableRecord& row) {
        told.push_back("+" + table.name + row.toObject()->get("amount").toText());
    });
    proxy->rowUpdated.add(nullptr, [&](DataProxy::Table&, TableRecord&, std::string_view column) {
        told.emplace_back(column);
    });
    proxy->rowDeleted.add(
        nullptr, [&](DataProxy::Table& table, TableRecord&) { told.push_back("-" + table.name); });
    const auto row = proxy->insert<UserCoinsRecord>("common", 5);
    row->amount = row->amount + 1;
    row->setMetadata("rdc:id", "1");
    proxy->remove(row);
    // The row can still be changed after its removal, but the proxy no longer reports it.
    row->amount = 9;
    EXPECT_EQ(told, (Lines{"+UserCoins5", "amount", "metadata", "-UserCoins"}));
    // Misuse throws: removing a row twice, passing more values than the row has columns, or asking
    // for the table of a class that is no record.
    EXPECT_THROW(proxy->remove(row), Error);
    EXPECT_THROW(proxy->insert<UserCoinsRecord>("common", 5, 6), Error);
    EXPECT_THROW(proxy->table(classOf<DataProxy>()), Error);
}

TEST(DataProxyTest, AHandleFollowsTheRowThatPasses) {
    const auto proxy = make<DataProxy>();
    Lines told;
    const auto handle = make<TableRecordHandle<UserCoinsRecord>>(
        *proxy, [](const UserCoinsRecord& row) { return row.currency == "gold"; },
        [&](UserCoinsRecord* row) { told.push_back(row ? numberToText(row->amount) : "none"); });
    EXPECT_FALSE(handle->triggerValue());
    proxy->insert<UserCoinsRecord>("common", 1);
    const auto first = proxy->insert<UserCoinsRecord>("gold", 2);
    const auto second = proxy->insert<UserCoinsRecord>("gold", 3);
    EXPECT_EQ(handle->record(), first.get());
    proxy->remove(first);
    EXPECT_EQ(handle->record(), second.get());
    proxy->remove(second);
    handle->release();
    proxy->insert<UserCoinsRecord>("gold", 4);
    // The handler first hears "none", as no row passes yet. The "common" row is ignored, and the
    // second gold row changes nothing while the first is followed. Removing the first moves the
    // handle on to the 3, and after release() the new gold row goes unreported.
    EXPECT_EQ(told, (Lines{"none", "2", "3", "none"}));
}

}  // namespace
}  // namespace model::dataStorage
