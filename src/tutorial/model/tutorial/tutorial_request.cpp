/*
 * Keeps the declared steps and leads each through its tries. register_() starts the conditions,
 * any of their signals makes the step check them all, and only if all hold does it send its own
 * startSignal. remove() ends the try, and register_() may follow again.
 */
#include "tutorial/model/tutorial/tutorial_request.h"

#include <algorithm>

#include "utils/text/format.h"

namespace model::tutorial {

void TutorialItem::requireOpen() const {
    if (command_.make) throw Error("Already register");
}

void TutorialItem::register_(Injector& injector) {
    // Conditions are made only once: they keep what they have counted while the step is tried
    // again.
    if (conditions_.empty()) {
        for (const auto& make : makers_) conditions_.push_back(make(injector));
    }
    for (const Ref<ITutorialCondition>& each : conditions_) {
        each->startSignal().add(this, [this] {
            if (check()) startSignal.dispatch(*this);
        });
        each->register_();
    }
    // Set last: check() fails until every condition is registered, so a signal sent during the
    // loop starts nothing.
    registered_ = true;
}

void TutorialItem::remove() {
    registered_ = false;
    for (const Ref<ITutorialCondition>& each : conditions_) {
        each->remove();
        // register_() adds a listener on each try; without this they would pile up on the
        // conditions, which are kept.
        each->startSignal().removeAll();
    }
}

bool TutorialItem::check() const {
    return registered_ &&
           std::ranges::all_of(conditions_, [](const auto& each) { return each->check(); });
}

void TutorialItem::onStart() {
    for (const Ref<ITutorialCondition>& each : conditions_) each->onStart();
}

void TutorialItem::createAfter(Injector& injector) {
    for (const auto& make : afterwards_) hold(make(injector));
}

std::string TutorialItem::toString() const {
    std::string conditions;
    for (const Ref<ITutorialCondition>& each : conditions_) {
        conditions += (conditions.empty() ? "" : ",") + each->toString();
    }
    return format("[run %s %s on %s]", name_, command_.type, conditions);
}

TutorialItem& TutorialRequest::register_(const std::string& name) {
    if (std::ranges::any_of(items_, [&](const auto& each) { return each->name() == name; })) {
        throw Error(format("Tutorial %s already register", name));
    }
    // The reference stays good when the vector grows, since it holds Refs and the item itself
    // doesn't move.
    return *items_.emplace_back(make<TutorialItem>(name));
}

}  // namespace model::tutorial
