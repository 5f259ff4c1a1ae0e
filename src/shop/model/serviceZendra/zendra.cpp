/*
 * Connects the game to the publisher's kit through a native extension. The config maps the
 * extension as a singleton, starts it and then maps the mediator that reports whether the game is
 * active; events from the native side come back to the listener added in init.
 */
#include "shop/model/serviceZendra/zendra.h"

#include <iostream>

#include "platform/core/encoding/json.h"
#include "screens/view/application/application_view.h"

namespace model::serviceZendra {
namespace {

/// For engineers with the phone on a cable: the game's own log knows nothing of it.
void debug(const std::string& line) {
    std::clog << "[ZendraExtension] " << line << '\n';
}

}  // namespace

void ZendraExtension::init() {
    if (!native_) {
        throw Error(
            "Extension context is null. Please check if extension.xml is setup correctly.");
    }
    native_->status.add(this, [](const std::string& code, const std::string& level) {
        debug("received event: " + code);
        // For an error the second argument is the message itself, whatever its name says.
        if (code == "error") throw Error(level);
        debug(code == "debug" ? "debug: " + level : "unhandled event: " + code + " | " + level);
    });
}

void ZendraExtension::start(const std::string& appId, const std::string& appSecret) {
    native_->call("InitFunction", {appId, appSecret});
    initialized_ = true;
}

void ZendraExtension::sendPaymentInfo(StorePurchase purchase) {
    // The purchase was passed by value, so the caller's own keeps its payload.
    purchase.developerPayload.clear();
    native_->call("SendPaymentInfoFunction", {toJson(purchase.toRecord()), purchase.signature});
}

void ZendraConfig::configure() {
    context_->injector().map<ZendraExtension>().toSingleton();
    // Started before the mediator is mapped, so that the kit has its id and secret before the
    // first report of activity.
    context_->injector().get<ZendraExtension>()->start(appId_, appSecret_);
    context_->mediators().map<view::IApplicationView, ZendraMediator>();
}

}  // namespace model::serviceZendra
