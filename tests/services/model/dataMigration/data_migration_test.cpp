/*
 * Checks which migration steps run when a stored game is opened by another build, and how
 * completed quests are carried over to a new chain. The first test restarts the storage with
 * several builds and records each step; the second calls migrateQuests() on a bare DataProxy.
 */
#include "services/model/stored_data.h"

namespace model::dataMigration {
namespace {

using dataStorage::DataProxy;
using dataStorage::UserCompletedQuestsRecord;

class DataMigrationTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        const auto migration = make<Migration>();
        for (const int build : {95, 100}) {
            migration->add(build, [this, build](int from, int to, DataProxy&) {
                // storage_ may still be null when a step runs, hence the check before asking for
                // its status.
                EXPECT_FALSE(storage_ && storage_->readyStatus()->triggerValue());
                steps_.push_back({build, from, to});
            });
        }
        context.injector().unmap<Migration>();
        context.injector().map<Migration>().toValue(migration);
    }

    std::vector<std::vector<int>> steps_;
};

TEST_F(DataMigrationTest, RunsEachStepOnceBeforeAnybodySeesTheData) {
    EXPECT_TRUE(storage_->readyStatus()->triggerValue());
    restart(96);
    restart(96);
    restart(94);
    restart(101);
    // A step runs when its build lies above the stored one and not above the new one. From 93 to
    // 96 only 95 runs, and the repeated 96 runs nothing. Going back to 94 runs nothing either but
    // is remembered, so 101 runs both 95 and 100.
    EXPECT_EQ(steps_, (std::vector<std::vector<int>>{{95, 93, 96}, {95, 94, 101}, {100, 94, 101}}));
}

TEST_F(DataMigrationTest, MovesCompletedQuestsOntoTheNewChain) {
    struct Case {
        std::string completed;
        std::string after;
    };
    // A completed old quest is replaced by the new chain up to the entry that names it: "A"
    // becomes "first" and "B", placed after "other". With "A C" the chain is filled up to "D",
    // without "last". A "B" that is already there keeps its place and isn't added twice, and "C2"
    // isn't mistaken for "C".
    for (const Case& each : {Case{"A other", "other first B"}, Case{"A C", "first B between D"},
                             Case{"other", "other"}, Case{"A B", "B first"}, Case{"C2", "C2"}}) {
        const auto proxy = make<DataProxy>();
        std::istringstream words(each.completed);
        for (std::string id; words >> id;) proxy->insert<UserCompletedQuestsRecord>(id);
        migrateQuests(
            R"({"from": ["A", "C"], "to": ["first", "B|A", "between", "D|C", "last|C|2"]})",
            *proxy);
        std::string after;
        for (const auto& row : proxy->list<UserCompletedQuestsRecord>().items()) {
            after += (after.empty() ? "" : " ") + row->quest_id.get();
        }
        EXPECT_EQ(after, each.after);
    }
}

}  // namespace
}  // namespace model::dataMigration
