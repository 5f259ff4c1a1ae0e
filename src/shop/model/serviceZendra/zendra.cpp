#include "shop/model/serviceZendra/zendra.h"

#include "platform/core/encoding/json.h"
#include "screens/view/application/application_view.h"

namespace model::serviceZendra {

void ZendraExtension::init() {
    if (!native_) {
        throw Error(
            "Extension context is null. Please check if extension.xml is setup correctly.");
    }
    native_->status.add(this, [](const std::string& code, const std::string& level) {
        if (code == "error") throw Error(level);
    });
}

void ZendraExtension::start(const std::string& appId, const std::string& appSecret) {
    native_->call("InitFunction", {appId, appSecret});
    initialized_ = true;
}

void ZendraExtension::sendPaymentInfo(StorePurchase purchase) {
    purchase.developerPayload.clear();
    native_->call("SendPaymentInfoFunction", {toJson(purchase.toRecord()), purchase.signature});
}

void ZendraConfig::configure() {
    context_->injector().map<ZendraExtension>().toSingleton();
    context_->injector().get<ZendraExtension>()->start(appId_, appSecret_);
    context_->mediators().map<view::IApplicationView, ZendraMediator>();
}

}  // namespace model::serviceZendra
