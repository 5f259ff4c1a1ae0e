/*
 * Lets the game talk to a TestServer over real HTTP, by a transport that puts the server's root
 * before the address of a request and sends it on. The game takes its transport from a config that
 * it is given as a type, so the object waits in a static, which must be set before start(). A test
 * may fill `holdsBack_` to keep replies in `held_` and deliver them later.
 */
#pragma once

#include "rewards/rewards_test.h"
#include "server/test_server.h"
#include "social/model/friends/friends.h"

/// Tests in which the game talks to a server over real HTTP.
class SocialTest : public RewardsTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        startAgain();
    }
    void TearDown() override {
        PlayerTest::TearDown();
        // Statics outlive the fixture, so a reply or a condition left here would reach the next
        // test.
        transport_ = nullptr;
        holdsBack_ = nullptr;
        held_.clear();
    }

    /// Closes the game, if it runs, and starts it again.
    void startAgain() {
        if (game_) close();
        transport_ = make<OverHttp>(server_->listen());
        start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
              platform().add<TransportConfig>());
        arriveHome();
    }
    virtual config::PlatformConfigurations platform() const {
        return config::desktopConfigurations();
    }

    const Ref<TestServer> server_ = make<TestServer>();
    /// Whether the reply to that address stays on its way until `held_` is called.
    static inline std::function<bool(const std::string& url)> holdsBack_;
    static inline std::vector<std::function<void()>> held_;

private:
    class OverHttp final : public model::service::ITransport {
    public:
        explicit OverHttp(std::string root) : root_(std::move(root)) {}
        void send(HttpRequest request, Object* owner, Http::Done done) override {
            // Asked before the root is added, so the condition sees the address as the game wrote
            // it.
            if (holdsBack_ && holdsBack_(request.url)) {
                done = [done](const HttpReply& reply) {
                    held_.push_back([done, reply] { done(reply); });
                };
            }
            request.url = root_ + request.url;
            Http::send(std::move(request), owner, std::move(done));
        }

    private:
        const std::string root_;
    };
    struct TransportConfig final : Config {
        using Config::Config;
        void configure() override {
            injector().unmap<model::service::ITransport>();
            map<model::service::ITransport>().toValue(transport_);
        }
    };

    static inline Ref<model::service::ITransport> transport_;
};
