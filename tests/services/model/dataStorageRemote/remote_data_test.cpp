/*
 * Runs a game that syncs its tables with a simulated server whose faults each test chooses.
 * Changes leave the game as patches after about a second. Each start logs in, pulls the server's
 * tables and merges them with the local ones, and asks the player only when another device's work
 * is at stake. Most tests change one or both sides, start again and expect `difference()` to be
 * empty, which means that both sides agree. Settings such as `readonly_` or `overHttp_` take
 * effect at the next start. The last test mixes random changes, faults and kills.
 */
#include <chrono>
#include <filesystem>
#include <random>
#include <thread>

#include "platform/core/encoding/json.h"
#include "server/test_server.h"
#include "services/config/build_settings.h"
#include "services/model/dataStorageRemote/data_merge.h"
#include "services/model/dataStorageRemote/remote_data_storage_config.h"
#include "services/model/dataStorageRemote/remote_data_storage_connection.h"
#include "services/model/stored_data.h"

namespace model::dataStorageRemote {
namespace {

using namespace dataStorage;
using Fault = TestServer::Fault;

/// Somebody who answers the windows of the start.
struct AskedPlayer final : IDataMergeWindow, ILicenseWindowProducer {
    Ref<IAsyncResult> display(Ref<DataProxy>, Ref<DataProxy>) override { return ask(); }
    Ref<IAsyncResult> produceLicenseWindow(Injector&) override { return ask(); }
    std::string licenseAcceptKey() const override { return "accepted"; }
    LicenseAcceptMode acceptMode() const override { return LicenseAcceptMode::ONCE; }
    UserLocation* targetLocation() const override { return UserLocation::EUROPE; }

    // Keeps the promise open so that the test decides when, and whether, the player answers. Both
    // windows share the one question, and a new one replaces the old.
    Ref<IAsyncResult> ask() { return question = make<PromiseResult>(); }
    Ref<PromiseResult> question;
};

class RemoteDataTest : public StoredDataTest {
protected:
    void SetUp() override {
        StoredDataTest::SetUp();
        pass(20);
    }
    void configure(Context& context) override {
        // With `overHttp_` the requests go through a real local socket. Otherwise the server
        // object itself is the transport and the address is never contacted.
        const std::string root = overHttp_ ? server_->listen() : "https://game.example";
        context.addConfigHandler<config::ConfigEnvironment>(
            [root](config::ConfigEnvironment& env) { env.setServicesRoot(root); });
        if (!overHttp_) context.injector().map<service::ITransport>().toValue(server_);
        context.injector().map<IDataMergeWindow>().toValue(player_);
        context.configure<RemoteDataStorageConfigDevice>();
        // Each start begins without a question, so one left open by an earlier run can't be
        // mistaken for a new one.
        player_->question = nullptr;
        if (!asksForConsent_) return;
        config::BuildSettings build;
        if (knowsGeolocation_) build.geolocation = server_->listen() + "/geo";
        context.injector().map<config::BuildSettings>().toValue(build);
        context.configure(
            make<RemoteDataStorageConfigWithLicenseAgreement>()->registerLicense(player_));
    }

    bool ready() const { return storage_->readyStatus()->triggerValue(); }
    /// Tells whether the player was asked.
    bool startAgain(MergeResult* choice = MergeResult::LOCAL) {
        // The game may already be closed, since some tests change its files between two runs.
        if (context_) close();
        start();
        // Waits for at most 50 seconds of game time, and stops early when the game is ready or a
        // question is open.
        for (int i = 0; i < 1000 && !ready() && !player_->question; ++i) pass(50);
        // Taking the question out keeps a later call from answering it again.
        const Ref<PromiseResult> question = std::exchange(player_->question, nullptr);
        if (question) question->complete(choice);
        EXPECT_TRUE(ready());
        return bool(question);
    }
    /// Nothing that the game would do at its end reaches the files or the server.
    void kill() {
        const File left = utils::makeMemoryFolder();
        // Writes still under way must finish before the copy, or it would hold files torn in a way
        // no kill would leave them.
        Jobs::finish();
        std::filesystem::copy(folder_.path(), left.path(),
                              std::filesystem::copy_options::recursive);
        // Closing makes the game save and post as usual. The posts fail in this weather, and the
        // saves land in a folder that is thrown away below.
        const auto weather = std::exchange(server_->weather, [] { return Fault::UNREACHABLE; });
        close();
        server_->weather = weather;
        // The folder has to be gone first, because a rename can't replace one that still has files
        // in it.
        folder_.remove();
        std::filesystem::rename(left.path(), folder_.path());
    }
    static Ref<UserCoinsRecord> coins(DataProxy& tables, const std::string& currency = "common") {
        return tables.selectFirst<UserCoinsRecord>(
            [&](const UserCoinsRecord& each) { return each.currency == currency; });
    }
    Ref<UserCoinsRecord> syncedCoins(const char* currency = "common") {
        const auto row = proxy().insert<UserCoinsRecord>(currency, 100);
        // Longer than the second a patch waits, so on a working connection the row is on the
        // server afterwards.
        pass(1200);
        return row;
    }
    std::vector<std::string> patches() const { return server_->postedTo("table"); }
    // Gives the last changes time to be sent, retries included. An empty text means that both
    // sides are equal.
    std::string difference() {
        pass(3200);
        return server_->differenceTo(proxy());
    }

    const Ref<TestServer> server_ = make<TestServer>();
    const Ref<AskedPlayer> player_ = make<AskedPlayer>();
    bool overHttp_ = false;
    bool asksForConsent_ = false;
    bool knowsGeolocation_ = true;
};

TEST_F(RemoteDataTest, ChangesLeaveAsPatches) {
    const std::string head = R"({"tables":{"UserCoins":{"schema":[{"name":"currency","type":)"
                             R"("String"},{"name":"amount","type":"int"}],)";
    const auto row = proxy().insert<UserCoinsRecord>("common", 1);
    row->amount = 100;
    // A row that comes and goes before the patch leaves is never mentioned to the server. The
    // changed amount of the other row travels inside its insert as 100, not as a separate update.
    proxy().remove(proxy().insert<UserCoinsRecord>("brief", 1));
    pass(900);
    EXPECT_TRUE(patches().empty());
    pass(5000);
    row->amount = 90;
    pass(1200);
    proxy().remove(row);
    pass(1200);
    // The removed row comes back as an insert without its old ID "1", as if it were new.
    proxy().add(row);
    pass(1200);
    EXPECT_EQ(patches(), (std::vector{head + R"("insert":[["common",100]]}}})",
                                      head + R"("update":[["1","common",90]]}}})",
                                      head + R"("remove":["1"]}}})",
                                      head + R"("insert":[["common",90]]}}})"}));
}

TEST_F(RemoteDataTest, NoPatchHoldsAPartOfATransaction) {
    const auto row = syncedCoins();
    row->amount = 50;
    // The first attempt fails, so the patch with 50 is repeated while the transaction is open. The
    // repeat must not pick up the 7.
    server_->faults = {Fault::CUT};
    const auto transaction = storage_->beginTransaction(nullptr);
    row->amount = 7;
    pass(5000);
    EXPECT_EQ(coins(server_->tables())->amount.get(), 50);
    transaction->release();
    EXPECT_EQ(difference(), "");
}

TEST_F(RemoteDataTest, AfterFourFaultsTheNextStartCatchesUp) {
    // The first patch is tried four times and then the connection gives up. The "special" row is
    // therefore never posted in this run.
    server_->faults = {Fault::UNREACHABLE, Fault::DENIED, Fault::CRASHED, Fault::CRASHED};
    syncedCoins();
    syncedCoins("special");
    EXPECT_EQ(patches().size(), 4u);
    EXPECT_FALSE(context_->injector().get<IDataConnection>()->ready()->triggerValue());
    EXPECT_TRUE(logged("Error 500 for request"));
    // The log must name the failure, but neither the password sent with the first request nor the
    // contents of a patch.
    EXPECT_FALSE(logged(standalone::ServerRequest(server_->requests[0]).param("x-password")));
    EXPECT_FALSE(logged("s3ss"));
    EXPECT_FALSE(logged("special")) << "what a patch says is logged";

    EXPECT_FALSE(startAgain());
    // The next start logs in with the account it already had and sends what was missed.
    EXPECT_FALSE(context_->injector().get<IDataConnection>()->isNewUser());
    EXPECT_EQ(difference(), "");
}

TEST_F(RemoteDataTest, ThePlayerIsAskedOnlyAboutWhatAnotherDeviceDid) {
    // The order matters: from OTHER_ID on, the server's own row is removed first.
    enum Change { AMOUNT, NEW_ROW, OTHER_ID, SAME_UNDER_OTHER_ID, GONE };
    struct Case {
        Change change;
        double afterLastPatchMs;
        bool asked;
    };
    for (MergeResult* choice : {MergeResult::LOCAL, MergeResult::REMOTE}) {
        // A changed row, or one replaced under another ID, raises the question only when it is
        // more than 1000 ms newer than the last patch. A row with a new key does so from the first
        // millisecond. An equal row under another ID, or a missing row, never does.
        for (const Case& each :
             {Case{AMOUNT, 1000, false}, Case{AMOUNT, 1001, true}, Case{NEW_ROW, 0, false},
              Case{NEW_ROW, 1, true}, Case{OTHER_ID, 1000, false}, Case{OTHER_ID, 1001, true},
              Case{SAME_UNDER_OTHER_ID, 1001, false}, Case{GONE, 0, false}}) {
            SCOPED_TRACE(choice->name() + " " + std::to_string(each.change));
            for (const auto& row : proxy().list<UserCoinsRecord>().items()) proxy().remove(row);
            syncedCoins();
            DataProxy& there = server_->tables();
            const double last = coins(there)->getMetadata(MetaField::UPDATED).toNumber();
            if (each.change >= OTHER_ID) there.remove(coins(there));
            if (each.change != GONE) {
                const auto row = each.change == AMOUNT ? coins(there)
                                                       : there.insert<UserCoinsRecord>("common", 0);
                if (each.change == NEW_ROW) row->currency = "special";
                row->amount = each.change == SAME_UNDER_OTHER_ID ? 100 : 5;
                // The stamp is passed as a distance from now. With the last patch at 10000, the
                // clock at 10900 and a case of 1001, it is 101, which gives 11001.
                server_->touch(*row, last + each.afterLastPatchMs - time_->utcMs());
            }
            // Taken before the restart, because the merge changes both sides. The server's tables
            // win only if the player was asked and chose them.
            const std::string winner =
                toJson((each.asked && choice == MergeResult::REMOTE ? there : proxy()).toObject());

            EXPECT_EQ(startAgain(choice), each.asked);
            EXPECT_EQ(toJson(proxy().toObject()), winner);
            EXPECT_EQ(difference(), "");
            EXPECT_EQ(server_->strayUpdates, 0);
        }
    }
}

TEST_F(RemoteDataTest, AServerWhoseClockWasAheadDoesntHideWhatAnotherDeviceDid) {
    constexpr double YEAR = 365 * 24 * 3600e3;
    syncedCoins();
    for (const bool patchedSince : {false, true}) {
        // The patch gets a stamp a year ahead, and then the clock goes back. A plain comparison
        // with the newest known stamp would hide every other change for a year.
        time_->setUtcMs(time_->utcMs() + YEAR);
        coins(proxy())->amount = coins(proxy())->amount + 1;
        pass(1200);
        time_->setUtcMs(time_->utcMs() - YEAR);
        // The second round adds a patch with a correct stamp after the wrong one, so both orders
        // are covered.
        if (patchedSince) syncedCoins("special");
        pass(5000);
        const auto there = coins(server_->tables());
        there->amount = 5;
        server_->touch(*there);
        EXPECT_TRUE(startAgain());
        EXPECT_EQ(difference(), "");
    }
}

TEST_F(RemoteDataTest, NothingIsSentOrChangedBeforeAWholePullAndAChoice) {
    syncedCoins();
    server_->touch(*server_->tables().insert<UserCoinsRecord>("special", 5));
    for (const Fault fault : {Fault::DENIED, Fault::HOLLOW, Fault::CUT}) {
        // The first request of the start succeeds and the second one, the pull, fails. The game
        // must then run without the server, without asking and without sending anything.
        server_->faults = {Fault::NONE, fault};
        EXPECT_FALSE(startAgain());
        coins(proxy())->amount = coins(proxy())->amount + 1;
        pass(2000);
    }
    restart();
    pass(100);
    ASSERT_TRUE(player_->question);
    // Not even a finished transaction may push changes out while the question is open.
    storage_->beginTransaction(nullptr)->release();
    pass(2000);
    EXPECT_FALSE(ready());
    EXPECT_EQ(patches().size(), 1u);
    // One was added in each of the three failed starts, 100 + 3. The only patch is still the one
    // from the beginning.
    EXPECT_EQ(coins(proxy())->amount.get(), 103);
}

TEST_F(RemoteDataTest, ADamagedTableTakesTheServersRowsEvenStartsLater) {
    syncedCoins();
    syncedCoins("special");
    proxy().insert<UserLocationRecord>("meadow", true);
    // REMOTE has to come first: it leaves 100 on both sides, while LOCAL carries the 700 to the
    // server.
    for (MergeResult* choice : {MergeResult::REMOTE, MergeResult::LOCAL}) {
        EXPECT_EQ(difference(), "");
        close();
        // With both copies unreadable there is no older save to fall back on.
        for (const char* name : {"UserCoins.json", "UserCoins.json2"})
            folder_.at(name).write("junk");
        // The first start after the damage can't reach the server, so the need for its rows must
        // be remembered until a later start.
        server_->faults = {Fault::UNREACHABLE};
        startAgain();
        proxy().insert<UserCoinsRecord>("common", 700);

        EXPECT_TRUE(startAgain(choice)) << "what was earned meanwhile isn't dropped unasked";
        EXPECT_EQ(difference(), "");
        EXPECT_EQ(coins(proxy())->amount.get(), choice == MergeResult::LOCAL ? 700 : 100);
        // The server's other rows return with either choice. An empty damaged table doesn't mean
        // that the player removed them.
        EXPECT_TRUE(coins(proxy(), "special"));
    }
    coins(proxy())->amount = 20;
    EXPECT_FALSE(startAgain());
    EXPECT_EQ(coins(proxy())->amount.get(), 20) << "it is repaired";
}

TEST_F(RemoteDataTest, TheSaveBeforeADamagedOneYieldsUnlessItMayBeAheadOfTheServer) {
    syncedCoins();
    for (const bool alone : {true, false}) {
        if (alone) server_->faults = {Fault::UNREACHABLE};
        startAgain();
        for (const int amount : {200, 300}) {
            // `alone` adds 1, so the offline round uses 201 and 301 and the connected one 200 and
            // 300.
            coins(proxy())->amount = amount + alone;
            pass(1200);
        }
        close();
        // Read after closing, as the end of the game may save once more. A 1 means that `.json2`
        // is the current copy, and that is the one to damage.
        const bool second = folder_.at("UserCoins.marker").read().at(0);
        folder_.at(second ? "UserCoins.json2" : "UserCoins.json").write("junk");

        // Offline, the older save with 201 may hold work the server has never seen, so the player
        // is asked and keeps it. Connected, the server already has 300, which replaces the older
        // 200 without a question.
        EXPECT_EQ(startAgain(), alone);
        EXPECT_EQ(coins(proxy())->amount.get(), alone ? 201 : 300);
        EXPECT_EQ(difference(), "");
    }
}

TEST_F(RemoteDataTest, NoFrameWaitsForASlowServer) {
    for (int i = 0; i < 500; ++i) proxy().insert<UserCoinsRecord>(std::to_string(i), i);
    EXPECT_EQ(difference(), "");
    overHttp_ = true;
    restart();
    server_->latencyMs = 1000;

    // Through the login, the pull, the merge and a patch. The server answers between two frames, so
    // one that waited for it would never end.
    Ref<UserCoinsRecord> row;
    // A text ID on the row shows that the server has accepted its insert. The limit of 2000 frames
    // of 16 ms allows 32 seconds.
    for (int frame = 0; frame < 2000 && !(row && row->getMetadata(MetaField::ID).isText());
         ++frame) {
        if (ready() && !row) row = proxy().insert<UserCoinsRecord>("common", 1);
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
        // The game's clock keeps pace with the real one here, because the server's delay is real
        // time.
        time_->advance(16);
        Jobs::deliver();
        Http::run();
        Timers::run();
    }
    EXPECT_TRUE(coins(server_->tables()));
}

TEST_F(RemoteDataTest, WithoutAWayToTellTheRegionEverybodyIsAsked) {
    asksForConsent_ = true;
    knowsGeolocation_ = false;
    server_->requests.clear();
    restart();
    pass(100);
    EXPECT_TRUE(player_->question);
    // Nothing at all may be sent before the answer, not even a login.
    EXPECT_TRUE(server_->requests.empty());
}

TEST_F(RemoteDataTest, AReadOnlyGamePostsNothing) {
    readonly_ = true;
    startAgain();
    syncedCoins();
    EXPECT_TRUE(logged("FAKE PATCH: "));
    EXPECT_TRUE(patches().empty());
}

TEST_F(RemoteDataTest, InEuropeTheLoginWaitsForConsent) {
    struct Case {
        const char* country;
        Fault lookup;
        bool asked;
        bool accepts = false;
    };
    asksForConsent_ = true;
    // The order counts. An unreadable lookup lets the first "DE" through, but the later "DE" is
    // still asked, so that pass isn't remembered. A reply that comes too late gets even "CA"
    // asked. Its consent is kept, which is why the last "DE" isn't asked again.
    for (const Case& each :
         {Case{"DE", Fault::NOT_JSON, false}, Case{"US", Fault::NONE, false},
          Case{"GB", Fault::NONE, true}, Case{"", Fault::NONE, true},
          Case{"CA", Fault::NONE, false}, Case{"DE", Fault::NONE, true},
          Case{"CA", Fault::LATE_REPLY, true, true}, Case{"DE", Fault::NONE, false}}) {
        SCOPED_TRACE(each.country);
        server_->country = each.country;
        server_->faults = {each.lookup};
        server_->requests.clear();
        restart();
        // Waits up to 5.2 seconds of game time, enough for the late lookup to be given up.
        for (int i = 0; i < 520 && !ready() && !player_->question; ++i) pass(10);
        ASSERT_EQ(bool(player_->question), each.asked);
        EXPECT_EQ(server_->postedTo("login").empty(), each.asked);
        if (each.accepts) player_->question->complete();
        pass(50);
        EXPECT_EQ(ready(), !each.asked || each.accepts);
    }
}

TEST_F(RemoteDataTest, NoWeatherLosesWhatThePlayerDid) {
    // A fixed seed makes every run take the same random decisions, so a failure can be repeated.
    std::mt19937 chance(19);
    const auto change = [&] {
        const std::string name = std::to_string(chance() % 12);
        const int amount = static_cast<int>(chance() % 1000);
        auto& table = proxy().tables()[std::array{1, 3, 7}[chance() % 3]];
        const auto rows = ListOf<TableRecord>(table.rows).items();
        if (!rows.empty() && chance() % 3 == 0) return proxy().remove(rows[chance() % rows.size()]);
        const Ref<TableRecord> made = table.create();
        // The same name goes into both columns because the chosen tables don't share one key
        // column.
        made->fill(*Value::makeRecord({{"name", name}, {"currency", name}}).record());
        const auto old = std::ranges::find(rows, made->key(), &TableRecord::key);
        // Reuses the row with the same key if there is one. Otherwise a table with 12 rows gives
        // up its first row for the change, and a smaller one gets the new row.
        const Ref<TableRecord> row = old != rows.end() ? *old : rows.size() > 11 ? rows[0] : made;
        row->fill(*Value::makeRecord({{"amount", amount},
                                      {"start_time", amount * 5000},
                                      {"interval_value", amount / 8.0},
                                      {"x", amount},
                                      {"y", -amount}})
                       .record());
        if (row == made) proxy().add(row);
    };
    // When each state of a table was last seen in this run.
    std::map<std::string, double> seenMs;
    // One text per table, because tables may be saved at different moments and a kill can set them
    // back by different amounts.
    const auto states = [&] {
        std::vector<std::string> all;
        const Value tables = proxy().toObject();
        for (const auto& [name, rows] : tables.record()->fields())
            all.push_back(name + toJson(rows));
        return all;
    };
    const auto look = [&] {
        for (const std::string& each : states()) seenMs[each] = time_->utcMs();
    };
    int kills = 0, crossings = 0;
    // Every table must come back in a state that was seen in the last run. After a normal end that
    // is the final state. After a kill at 100000 ms, one last seen at 96900 or later will do.
    const auto restartKeepsAll = [&](bool killed = false) {
        look();
        // A kill may take the changes that were still waiting for their save.
        const double sinceMs = time_->utcMs() - (killed ? 3100 : 0);
        const auto seen = std::exchange(seenMs, {});
        if (killed) kill();
        kills += killed;
        crossings += !server_->underWay.empty();
        startAgain();
        return std::ranges::all_of(states(), [&](const std::string& each) {
            return seen.contains(each) && seen.at(each) >= sinceMs;
        });
    };

    for (int round = 0; round < 20; ++round) {
        // The share of faulty requests grows from 10 percent in the first round to 48 in the last.
        server_->weather = [&, share = 10u + round * 2] {
            return chance() % 100 < share ? Fault(1 + chance() % TestServer::FAULTS) : Fault::NONE;
        };
        for (int i = 0; i < 150; ++i) {
            const auto transaction = chance() % 8 ? nullptr : storage_->beginTransaction(nullptr);
            if (chance() % 100 == 0)
                server_->faults.assign(4, chance() % 2 ? Fault::CUT : Fault::DENIED);
            // Stamps the current state just before it is replaced, so its time is the last moment
            // at which it was valid.
            look();
            change();
            pass(chance() % 20 ? chance() % 500 : 15'000);
            if (transaction) transaction->release();
            pass(0);
            // A game that has given up on the server meets no more faults.
            const bool connected =
                context_->injector().get<IDataConnection>()->ready()->triggerValue();
            // The chance of a restart rises from 1 in 40 to 1 in 5 without a connection, so that
            // most of the steps still meet the server.
            if (chance() % (connected ? 40 : 5) == 0) {
                ASSERT_TRUE(restartKeepsAll(chance() % 2)) << round;
            }
        }
        server_->faults.clear();
        server_->weather = [] { return Fault::NONE; };
        // A stale patch may still arrive after a merge. The next one undoes it.
        ASSERT_TRUE(restartKeepsAll(round % 2)) << round;
        // Gives requests from an earlier game time to arrive, so that the restart below can undo
        // what they changed.
        if (!server_->underWay.empty()) pass(31'000);
        ASSERT_TRUE(restartKeepsAll()) << round;
        ASSERT_EQ(difference(), "") << round;
    }
    RecordProperty("kills", kills);
    RecordProperty("crossings", crossings);
    // These limits guard the test itself: with too few late requests or patches, the rounds above
    // would pass without proving much.
    EXPECT_GT(crossings, 5) << "late requests outlived their game";
    EXPECT_GT(patches().size(), 300u) << "the server had its share";
    EXPECT_TRUE(logged("for request")) << "patches were lost for good";
}

}  // namespace
}  // namespace model::dataStorageRemote
