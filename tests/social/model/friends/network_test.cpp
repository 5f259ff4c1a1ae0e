/*
 * Checks login, friend lists and photos against a network whose replies the test writes itself.
 * The fixture puts the fake into the game's configuration in place of the real one, and each test
 * sets an answer or reply before the game asks for it. The fake calls back at once, but the game
 * needs waits to act on it. Logins are also counted at the test server, which shows whether the
 * game passed them on. The last test adds an HTTP server of its own for photos that fail, are huge
 * or come late.
 */
#include <httplib.h>

#include <future>
#include <thread>

#include "platform/controls/list.h"
#include "platform/core/encoding/json.h"
#include "platform/system/social_network.h"
#include "screens/assets/ui/atlas_image_loader.h"
#include "social/model/social/social_data.h"
#include "social/social_test.h"
#include "utils/workflow/finally.h"

namespace model::friends {
namespace {

/// A network whose answers the test gives.
class FakeNetwork final : public SocialNetwork {
public:
    void init(const std::string&, std::function<void()> ready) override { ready(); }
    std::optional<Token> currentToken() const override { return token; }
    // Each call counts as a dialog, whatever its outcome. The token is taken from the answer, so a
    // cancelled or failed login also clears an earlier one.
    void login(const Permissions&, std::function<void(const LoginAnswer&)> done) override {
        ++dialogs;
        token = answer.token;
        done(answer);
    }
    // The address is noted but doesn't influence the reply. The callback runs before this method
    // returns, so the caller must be ready for it by then.
    void graph(const std::string& address, const std::string&, const UrlVariables&,
               std::function<void(const std::string&)> done) override {
        asked.push_back(address);
        done(reply);
    }

    std::optional<Token> token;
    LoginAnswer answer{.token = Token{"s3cret", {"public_profile", "user_friends"}}};
    std::string reply = R"({"data": []})";
    int dialogs = 0;
    std::vector<std::string> asked;
};

class NetworkTest : public SocialTest {
protected:
    void TearDown() override {
        SocialTest::TearDown();
        // The member is static and would outlive the test. It is released after the base has taken
        // the game down, which may use the network until then.
        network_ = nullptr;
    }
    config::PlatformConfigurations platform() const override {
        // The fake has to exist before the configuration runs, because configure() maps whatever
        // network_ holds at that moment.
        network_ = make<FakeNetwork>();
        return config::desktopConfigurations().add<NetworkConfig>();
    }

    social::ISocialProxy& proxy() const { return *injector().get<social::ISocialProxy>("fb"); }
    bool login() {
        proxy().login();
        wait(3);
        return proxy().connectedStatus()->triggerValue();
    }
    std::vector<Ref<IFriend>> friends() {
        injector().get<IFriends>()->friendsView();
        wait(3);
        return injector().get<IFriends>()->friendsView().items();
    }
    /// How often the game server has heard of a login.
    int registrations() const {
        // The server notes requests that it then refuses too, so this counts attempts and not
        // successes. All three parts must be in the address.
        return static_cast<int>(
            std::ranges::count_if(server_->requests, [](const HttpRequest& each) {
                return each.url.find("/social/login") != std::string::npos &&
                       each.url.find("token=s3cret") != std::string::npos &&
                       each.url.find("social_key=fb") != std::string::npos;
            }));
    }

    // Static because platform() is const and because NetworkConfig, which has no pointer to the
    // fixture, reads it.
    static inline Ref<FakeNetwork> network_;

private:
    struct NetworkConfig final : Config {
        using Config::Config;
        void configure() override {
            // The desktop configuration comes first, so its mapping is taken away before the fake
            // gets its place.
            injector().unmap<SocialNetwork>();
            map<SocialNetwork>().toValue(network_);
        }
    };
};

TEST_F(NetworkTest, ALoginIsOneOnlyWhenTheNetworkSaysSoAndItsKeyStaysOutOfTheLog) {
    const auto agreed = network_->answer;
    // Fields that aren't named keep their defaults, so this answer has no token; the same holds
    // for the one with an error.
    network_->answer = {.cancelled = true};
    EXPECT_FALSE(login());
    network_->answer = {.error = "no"};
    EXPECT_FALSE(login());
    EXPECT_EQ(registrations(), 0);

    network_->answer = agreed;
    server_->weather = [] { return TestServer::Fault::DENIED; };
    // The game server refuses, yet the player counts as connected: the network's word decides. The
    // attempt is still counted, which makes one registration.
    EXPECT_TRUE(login());
    EXPECT_EQ(registrations(), 1);
    server_->weather = [] { return TestServer::Fault::NONE; };
    login();
    // The refused registration is repeated at the next login. Once it has succeeded, a further
    // login sends none.
    EXPECT_EQ(registrations(), 2) << "an error is no registration";
    login();
    EXPECT_EQ(registrations(), 2);
    // Cancelled, failed and agreed make three. The two logins after them find a token and open no
    // dialog.
    EXPECT_EQ(network_->dialogs, 3);
    for (const std::string& each : log_) EXPECT_EQ(each.find("s3cret"), std::string::npos) << each;
}

TEST_F(NetworkTest, NoReplyOfTheNetworkDoesHarm) {
    ASSERT_TRUE(login());
    // Text that is no JSON, values of the wrong type, an error and people without a usable id.
    // Each has to give an empty list and leave the game able to read the next reply.
    const char* const replies[] = {"",
                                   "{",
                                   "5",
                                   "[]",
                                   "{}",
                                   R"({"error": {"message": "no"}})",
                                   R"({"data": 7})",
                                   R"({"data": [null, 3, {}, {"id": {}}, {"name": "nobody"}]})"};
    for (const char* each : replies) {
        network_->reply = each;
        EXPECT_TRUE(friends().empty()) << each;
    }
    network_->reply =
        R"({"data": [{"id": 17, "name": "Ann", "picture": {"data": {"url": "file:///etc/passwd"}}},
                                   {"id": "18", "picture": 5}]})";
    // A number and a string both serve as id, and a malformed picture costs the photo but not the
    // friend. The address of a local file is dropped, so the photo stays empty.
    ASSERT_EQ(friends().size(), 2u);
    EXPECT_EQ(friends()[0]->friendID(), "fb:17");
    const Ref<IFriend> ann = friends()[0];
    EXPECT_EQ(ann->photo(), "");
    // The network may say more later.
    network_->reply = R"({"data": [{"id": 17, "name": "Anne",
                                    "picture": {"data": {"url": "https://photos.example/17"}}}]})";
    // The known friend is updated in place, so whoever holds the reference sees the new name and
    // photo.
    EXPECT_EQ(friends()[0], ann);
    EXPECT_EQ(ann->fullName(), "Anne");
    EXPECT_EQ(ann->photo(), "https://photos.example/17");
}

TEST_F(NetworkTest, APhotoThatIsKnownLateIsShownDuringTheVisit) {
    const auto all = injector().get<IFriends>();
    // The visit begins before the login, when nothing but the id is known.
    all->setCurrentFriend(all->getFriend("fb", "17"));
    wait(3);
    // This reference is kept across the login. The view on the stage has to load the photo itself,
    // as no new visit begins.
    const auto& photo =
        dynamic_cast<assets::AtlasImageLoader&>(*stage().findByName("#friend_photo"));
    EXPECT_EQ(photo.source(), "");
    network_->reply =
        R"({"data": [{"id": 17, "picture": {"data": {"url": "friend_miller.png"}}}]})";
    ASSERT_TRUE(login());
    friends();
    EXPECT_TRUE(photo.imageLoaded());
}

TEST_F(NetworkTest, FiveHundredFriendsShowThePhotosThatAreThere) {
    const std::string picture =
        File(File::installation().path() + "/asseets/images/1x/friend_miller.png").readText();
    httplib::Server photos;
    std::promise<void> late;
    // Shared, so that several requests for the slow photo could wait for the same signal.
    const std::shared_future<void> end = late.get_future().share();
    // Setting a promise twice throws. The flag lets both the test and the cleanup call this, in
    // whichever order the test ends.
    auto letGo = [&, gone = false]() mutable {
        if (!std::exchange(gone, true)) late.set_value();
    };
    photos.Get(R"(/(\d+))", [&](const httplib::Request& request, httplib::Response& response) {
        // The remainder picks the outcome: 5 is not found, 6 gets text that claims to be a
        // picture, 7 gets 3 MB of junk, while 8 and 9 get the real picture.
        switch (std::stoi(request.matches[1]) % 5) {
            case 0:
                response.status = 404;
                break;
            case 1:
                response.set_content("no picture", "image/png");
                break;
            case 2:
                response.set_content(std::string(3 << 20, 'x'), "image/png");
                break;
            default:
                response.set_content(picture, "image/png");
        }
    });
    photos.Get("/slow", [&](const httplib::Request&, httplib::Response& response) {
        end.wait();
        response.set_content(picture, "image/png");
    });
    const int port = photos.bind_to_any_port("127.0.0.1");
    std::thread serving([&] { photos.listen_after_bind(); });
    // The slow handler must be released first, or joining would wait for it forever. Declared
    // after the thread, this runs before the thread's destructor, which would end the program if
    // it were still joinable, even when an ASSERT leaves early.
    const Finally stop([&] {
        letGo();
        photos.stop();
        serving.join();
    });

    std::vector<Value> people;
    for (int i = 0; i < 500; ++i) {
        // Friend 1 asks for the slow photo, the others for their own number.
        const std::string name = i == 1 ? "slow" : std::to_string(i);
        const std::string url = "http://127.0.0.1:" + std::to_string(port) + "/" + name;
        people.push_back(Value::makeRecord(
            {{"id", i},
             {"name", "Friend " + std::to_string(i)},
             {"picture", Value::makeRecord({{"data", Value::makeRecord({{"url", url}})}})}}));
    }
    network_->reply = toJson(Value::makeRecord({{"data", Value::makeList(people)}}));
    ASSERT_TRUE(login());
    injector().get<NtfRequestFriendsWindow>()->call();
    wait(2);

    auto& list = find<List>("#scroll_container");
    const auto isLoaded = [](ListRow* row) {
        return dynamic_cast<assets::AtlasImageLoader&>(*row->findByName("#photo")).imageLoaded();
    };
    const auto loaded = [&] { return std::ranges::count_if(list.rows(), isLoaded); };
    // Each round lets both the HTTP side and the game move on. The limit of 2000 rounds turns a
    // photo that doesn't come into a failure and not into an endless test.
    const auto waitFor = [&](const std::function<bool()>& done) {
        for (int i = 0; i < 2000 && !done(); ++i) {
            Http::wait(5);
            wait(0.02);
        }
        return done();
    };
    EXPECT_TRUE(waitFor([&] { return loaded() >= 2; }));
    for (ListRow* row : list.rows()) {
        const auto& photo = dynamic_cast<assets::AtlasImageLoader&>(*row->findByName("#photo"));
        if (!photo.imageLoaded()) continue;
        EXPECT_GE(photo.contentRect().width, 347) << "it fills its frame";
    }
    EXPECT_LT(list.rows().size(), 30u) << "only what is in sight is made";

    const Value slow = injector().get<IFriends>()->getFriend("fb", "1");
    list.scrollToIndex(list.items()->getItemIndex(slow));
    wait(5);
    // The row is in sight, but its answer is still held back. Without this check the last one
    // could pass for a photo loaded earlier.
    ASSERT_FALSE(isLoaded(list.rowOf(slow)));
    letGo();
    // The row is looked up in each round, since the list may make its rows anew.
    EXPECT_TRUE(waitFor([&] { return isLoaded(list.rowOf(slow)); }));
}

}  // namespace
}  // namespace model::friends
