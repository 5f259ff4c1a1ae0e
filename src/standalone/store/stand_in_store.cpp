/*
 * Offers the ids it was given at initialization, with the text of free_ as their price, and
 * answers each purchase with success. Both answers go through a timer without delay that belongs
 * to the store, rather than being called on the spot.
 */
#include "standalone/store/stand_in_store.h"

#include "platform/core/time.h"
#include "platform/system/machine.h"

namespace standalone {

void StandInStore::initialize(const std::string&, const std::vector<std::string>& ids,
                              std::function<void(int, std::string)> done) {
    ids_ = ids;
    Timers::once(this, 0, [done = std::move(done)] { done(1, ""); });
}

std::vector<StoreProduct> StandInStore::products() const {
    std::vector<StoreProduct> all;
    for (const std::string& id : ids_) all.push_back({id, "", "", free_(), ""});
    return all;
}

void StandInStore::purchase(const std::string&, const std::string& payload,
                            std::function<void(const Answer&)> done) {
    // A fresh id for each purchase.
    const std::string order = machine::uniqueId();
    const Answer answer{1, StorePurchase{order, 0, payload, 0, 0, order, ""}, ""};
    Timers::once(this, 0, [done = std::move(done), answer] { done(answer); });
}

}  // namespace standalone
