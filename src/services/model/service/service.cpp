#include "services/model/service/service.h"

#include "platform/core/time.h"

namespace model::service {
namespace {

/// Every resource and every query of a server that isn't there.
class Nothing final : public IServiceResource, public IServiceQuery {
public:
    Ref<IServiceResource> resource(const std::string&) override { return this; }
    Ref<IServiceQuery> get() override { return this; }
    Ref<IServiceQuery> post() override { return this; }
    Ref<IServiceQuery> forced() override { return this; }
    void send(Ref<IResponder> responder) override {
        if (!responder) return;
        Timers::once(nullptr, 0, [responder] { responder->fault(nullptr, "no internet status"); });
    }
};

}  // namespace

Ref<IServiceResource> NoService::resource(const std::string&) {
    return make<Nothing>();
}

}  // namespace model::service
