#pragma once

#include <string>
#include <vector>

#include "services/model/service/service.h"

/// A server whose answers the test gives.
class StubService final : public model::service::IService {
public:
    Ref<model::service::IServiceResource> resource(const std::string& name) override {
        return make<Address>(*this, name);
    }
    void activate() override { ++activated; }

    /// Answers the oldest question with a "result".
    void answer(const Value& result) {
        take()->result("200", Value::makeRecord({{"result", result}}));
    }
    void fail() { take()->fault("500", "no answer"); }

    std::vector<std::string> asked;
    int activated = 0;

private:
    class Address final : public model::service::IServiceResource,
                          public model::service::IServiceQuery {
    public:
        Address(StubService& service, std::string path)
            : service_(&service), path_(std::move(path)) {}
        Ref<model::service::IServiceResource> resource(const std::string& name) override {
            return make<Address>(*service_, path_ + "/" + name);
        }
        Ref<model::service::IServiceQuery> get() override { return this; }
        Ref<model::service::IServiceQuery> post() override { return this; }
        Ref<model::service::IServiceQuery> forced() override {
            path_ += "!";
            return this;
        }
        void send(Ref<utils::IResponder> responder) override {
            service_->asked.push_back(path_);
            service_->waiting_.push_back(std::move(responder));
        }

    private:
        Ref<StubService> service_;
        std::string path_;
    };

    Ref<utils::IResponder> take() {
        const auto responder = waiting_.at(0);
        waiting_.erase(waiting_.begin());
        return responder;
    }

    std::vector<Ref<utils::IResponder>> waiting_;
};
