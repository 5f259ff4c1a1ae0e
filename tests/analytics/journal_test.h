/*
 * Runs the game against a local test server and reads back what it posted. The constructor starts
 * the server and names its address in environment variables; tests then play and call `records()`
 * to compare what came in.
 */
#pragma once

#include <cstdlib>

#include "board/level_test.h"
#include "platform/core/encoding/json.h"
#include "player/model/profile/profile.h"
#include "server/test_server.h"

/// Tests in which the game tells a server over real HTTP what happens.
class JournalTest : public view::games::LevelTest {
protected:
    struct Record {
        std::string event;
        Ref<ValueRecord> body;
    };

    JournalTest() {
        server_->country = "US";
        const std::string address = server_->listen();
        setenv("POMKI_GAME_SERVER", address.c_str(), 1);
        setenv("POMKI_GEOLOCATION", (address + "/geo").c_str(), 1);
    }
    // The program ends before the variables go, so it never runs on without the addresses it was
    // given.
    ~JournalTest() override {
        scenario.endProgram();
        for (const char* each : {"POMKI_GAME_SERVER", "POMKI_GEOLOCATION"}) unsetenv(each);
    }

    /// What has arrived, in its order.
    std::vector<Record> records() const {
        // One post can carry several events under "items"; they are flattened, so tests needn't
        // care how events were batched.
        std::vector<Record> all;
        for (const std::string& each : server_->postedTo("log")) {
            const Value body = parseJson(each);
            for (const Value& item : body.record()->get("items").list()->items) {
                all.push_back(
                    {item.record()->get("event").text(), item.record()->get("body").record()});
            }
        }
        return all;
    }

    void giveNuts(int amount, const std::string& why) {
        using namespace model;
        get<profile::IProfile>()
            .coins(profile::Currency::COMMON)
            ->give(amount, make<journal::IEventContext>(why));
    }

    const Ref<TestServer> server_ = make<TestServer>();
};
