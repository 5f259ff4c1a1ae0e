#pragma once

#include "home/model/location/location_assets.h"
#include "platform/core/signal.h"

namespace view::home {
class ILocationView;
}

namespace model::location {

// What everybody can hear about places.

/// The player has begun to open it; its time runs.
class NtfLocationUnlocked final : public Notice<const Ref<LocationAsset>&> {};
/// The player may go there.
class NtfLocationOpened final : public Notice<const Ref<LocationAsset>&> {};
/// It is now the current one.
class NtfLocationChanged final : public Notice<const Ref<LocationAsset>&> {};

/// Its scene has come to the screen, with all that lives in it; it has left again.
class NtfLocationWorldViewOpened final : public Notice<const view::home::ILocationView&> {};
class NtfLocationWorldViewClosed final : public Notice<const view::home::ILocationView&> {};

}  // namespace model::location
