/*
 * Plays the connection to the game's server: each query is noted in asked, and its responder waits
 * until the test answers or fails it. The status triggers are constant and say connected and
 * logged in, so no test has to go through a login.
 */
#pragma once

#include <string>
#include <vector>

#include "services/model/service/service.h"

/// A server whose answers the test gives.
class StubService final : public model::service::IService {
public:
    void connect(const std::string&, const std::string&) override {}
    void activate() override { ++activated; }
    Ref<utils::ITrigger> connectionStatus() const override { return utils::StaticTrigger::TRUE; }
    Ref<utils::ITrigger> loginError() const override { return utils::StaticTrigger::FALSE; }
    Ref<utils::ITrigger> loginSuccess() const override { return utils::StaticTrigger::TRUE; }

    /// Answers the oldest question with a "result".
    void answer(const Value& result) {
        take()->result("200", Value::makeRecord({{"result", result}}));
    }
    void fail() { take()->fault("500", "no answer"); }

    /// Forced ones end in "!".
    std::vector<std::string> asked;
    int activated = 0;

private:
    void enqueue(Ref<model::service::Query> query, Ref<utils::IResponder> responder) override {
        asked.push_back(query->urlLocation() + (query->isForced() ? "!" : ""));
        waiting_.push_back(std::move(responder));
    }

    // Oldest first. With nothing waiting, at() throws, so an answer nobody asked for fails the
    // test. The responder leaves the queue before it is called, so a query sent from its callback
    // lines up behind the others.
    Ref<utils::IResponder> take() {
        const auto responder = waiting_.at(0);
        waiting_.erase(waiting_.begin());
        return responder;
    }

    std::vector<Ref<utils::IResponder>> waiting_;
};
