/*
 * Checks who appears among the player's friends, what becomes known of each and when a visit
 * counts. Friends come from an offline story and from a network login, and asking for the list
 * makes them load over game time. A friend object can be had before anything is known of it, and
 * the same object is filled in later. The tests therefore hold on to one reference while server,
 * clock, language or tables change around it.
 */
#include "social/model/friends/friends.h"

#include "home/model/decor/decor.h"
#include "services/model/dataStorage/data_storage.h"
#include "social/model/friends/friends_feature.h"
#include "social/model/social/social_data.h"
#include "social/model/socialOffline/offline_friends.h"
#include "social/social_test.h"

namespace model::friends {
namespace {

class FriendsTest : public SocialTest {
protected:
    IFriends& friends() const { return *injector().get<IFriends>(); }
    /// Asks for them, and gives them time to come.
    std::vector<Ref<IFriend>> all() {
        // The result of this first look is dropped, as the friends may still be on their way; the
        // list is read anew after the wait.
        friends().friendsView();
        wait(3);
        return friends().friendsView().items();
    }
    Ref<social::ISocialProxy> network(const std::string& key) const {
        return injector().get<social::ISocialProxy>(key);
    }
    Lines names() {
        Lines result;
        for (const Ref<IFriend>& each : all()) result.push_back(each->fullName());
        return result;
    }
};

TEST_F(FriendsTest, TwoComeWithTheStoryAndThreeWithALoginWithoutADialog) {
    EXPECT_EQ(names(), Lines{});
    const auto feature = injector().get<IFriendsFeature>();
    const auto story = injector().get<socialOffline::IOfflineFriendsFeature>()->request(nullptr);
    EXPECT_EQ(names(), (Lines{"The Old Fisher", "The Baker"}));
    // Friends of the story alone leave the feature off.
    EXPECT_FALSE(feature->active()->triggerValue());

    network("fb")->login();
    wait(1);
    EXPECT_TRUE(feature->active()->triggerValue()) << "friends of a network bring the button";
    // Two of the story and three of the network.
    EXPECT_EQ(names().size(), 5u);
    for (const Ref<IFriend>& each : all()) {
        EXPECT_GT(each->level(), 0) << each->friendID();
        EXPECT_GT(each->decorList().length(), 20) << each->friendID();
        EXPECT_EQ(each->isVirtual(), each->socialNetworkKey() == "offline");
        EXPECT_FALSE(each->photo().empty());
    }

    speak(text::Language::DE);
    // The same five in the same order: a change of language replaces the names and nothing else.
    EXPECT_EQ(names(), (Lines{"Der alte Fischer", "Der Bäcker", "Der Förster", "Der Müller",
                              "Die Bäuerin"}));
    speak(text::Language::EN);

    startAgain();
    EXPECT_TRUE(network("fb")->connectedStatus()->triggerValue()) << "the device remembers it";
    // The restarted game has had no request for the story, so the two offline friends are missing,
    // while the three others come without a new login.
    EXPECT_EQ(names(), (Lines{"The Forester", "The Miller", "The Farmer"}));
}

TEST_F(FriendsTest, AHomeWhoseFirstAnswerWasLostIsFurnishedLater) {
    server_->weather = [] { return TestServer::Fault::CRASHED; };
    const Ref<IFriend> miller = friends().getFriend("fb", "friend_miller");
    wait(3);
    EXPECT_EQ(miller->decorList().length(), 0);
    server_->weather = [] { return TestServer::Fault::NONE; };
    // The test doesn't ask again, so the second attempt has to come by itself during this wait.
    wait(90);
    EXPECT_GT(miller->decorList().length(), 20);
    EXPECT_GT(miller->level(), 0);
}

TEST_F(FriendsTest, AVisitCountsOnceADayAndAStrangerGetsHisNameLater) {
    int visits = 0;
    injector().get<NtfFriendVisited>()->add(nullptr, [&] { ++visits; });
    const Ref<IFriend> baker = friends().getFriend("offline", "friend_baker");
    EXPECT_EQ(baker->fullName(), "???");
    // One key gives one object, which is why the name can reach this reference at the end.
    EXPECT_EQ(friends().getFriend("offline", "friend_baker"), baker);
    EXPECT_FALSE(baker->visited());

    // Passing nullptr ends the visit, so the second round is a new arrival and not a repeated call
    // for the current friend.
    const auto callTwice = [&] {
        for (int i = 0; i < 2; ++i) {
            friends().setCurrentFriend(baker);
            friends().setCurrentFriend(nullptr);
        }
    };
    callTwice();
    EXPECT_EQ(visits, 1);
    EXPECT_TRUE(baker->visited());
    // Merged tables bring their own rows.
    auto& table = tables();
    const auto row = table.list<dataStorage::UserFriendsRecord>()[0];
    // The date is copied before the row goes. The new row carries the same friend and date, so the
    // next visits must still count as a repetition, even for code that had kept the old row.
    const Date visited = row->last_visited;
    table.remove(row);
    table.insert<dataStorage::UserFriendsRecord>(baker->friendID(), visited, visited, 0);
    callTwice();
    EXPECT_EQ(visits, 1);
    const int junks = baker->numJunks();
    moveClock(24 * 60 * MINUTE);
    EXPECT_TRUE(baker->visited()) << "exactly a day";
    // The limit belongs to the old visit; the smallest step beyond it makes the next one count.
    moveClock(1);
    callTwice();
    EXPECT_EQ(visits, 2);
    EXPECT_GE(baker->numJunks(), junks);
    EXPECT_EQ(tables().list<dataStorage::UserFriendsRecord>().length(), 1);
    // The last visit now lies in the future. Waiting for the clock to catch up would block visits
    // for days, so such a date counts as expired.
    moveClock(-13 * 24 * 60 * MINUTE);
    callTwice();
    EXPECT_EQ(visits, 3) << "the clock was ahead";

    const auto story = injector().get<socialOffline::IOfflineFriendsFeature>()->request(nullptr);
    all();
    EXPECT_EQ(baker->fullName(), "The Baker");
    EXPECT_EQ(baker->friendID(), "offline:friend_baker");
}

}  // namespace
}  // namespace model::friends
