#pragma once

#include "home/model/location/location_assets.h"
#include "platform/core/context.h"
#include "services/model/journal/event_context.h"

// The player asks for a place that isn't open yet: he pays for it, or for the time that it takes.

namespace model::location {

/// Unlocks a locked place for its price. For a place that waits for its time, offers to buy the
/// rest of the wait.
class NtfRequestLocationUnlock final : public Notice<const Ref<LocationAsset>&> {};

/// How a request for a place has ended.
class LocationPurchaseResult final : public Enum<LocationPurchaseResult> {
public:
    static Constant OK, CANCEL, LOCATION_IS_LOCKED, PREV_LOCATION_IS_LOCKED,
        NOT_ENOUGH_COMMON_CURRENCY, NOT_ENOUGH_SPECIAL_CURRENCY, LOCATION_IS_OPENED;

    explicit LocationPurchaseResult(std::string name, bool succeeded = false)
        : Enum(std::move(name)), success(succeeded) {}

    const bool success;
};
inline LocationPurchaseResult::Constant LocationPurchaseResult::OK = define("ok", true);
inline LocationPurchaseResult::Constant LocationPurchaseResult::CANCEL = define("cancel");
inline LocationPurchaseResult::Constant LocationPurchaseResult::LOCATION_IS_LOCKED =
    define("location_is_locked");
inline LocationPurchaseResult::Constant LocationPurchaseResult::PREV_LOCATION_IS_LOCKED =
    define("prev_location_is_locked");
inline LocationPurchaseResult::Constant LocationPurchaseResult::NOT_ENOUGH_COMMON_CURRENCY =
    define("not_enough_common_currency");
inline LocationPurchaseResult::Constant LocationPurchaseResult::NOT_ENOUGH_SPECIAL_CURRENCY =
    define("not_enough_special_currency");
inline LocationPurchaseResult::Constant LocationPurchaseResult::LOCATION_IS_OPENED =
    define("location_is_opened");

class LocationUnlockOpenOperation final : public virtual Object {
public:
    LocationUnlockOpenOperation(Ref<LocationAsset> location, LocationPurchaseResult* result)
        : location_(std::move(location)), result_(result) {}

    const Ref<LocationAsset>& location() const { return location_; }
    LocationPurchaseResult* result() const { return result_; }
    bool success() const { return result_->success; }

private:
    const Ref<LocationAsset> location_;
    LocationPurchaseResult* const result_;
};
using ILocationUnlockOpenOperation = LocationUnlockOpenOperation;

class NtfLocationUnlockOpenFailure final : public Notice<const Ref<ILocationUnlockOpenOperation>&> {
};

class UnlockLocationEventContext final : public journal::IEventContext {
public:
    explicit UnlockLocationEventContext(const LocationAsset& location)
        : IEventContext("unlock_location", {{"location", location.name()}}) {}
};

/// Answers the requests for places.
class LocationUnlockConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::location
