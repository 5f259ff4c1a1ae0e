#pragma once

#include "utils/enum.h"

namespace assets {

/// The kinds of platform that data files tell apart. The build maps the one it runs on.
class PlatformConnectionType final : public utils::Enum<PlatformConnectionType> {
public:
    static Constant WEB, ANDROID, IOS, DESKTOP;
    using Enum::Enum;
};
inline PlatformConnectionType::Constant PlatformConnectionType::WEB = define("web");
inline PlatformConnectionType::Constant PlatformConnectionType::ANDROID = define("android");
inline PlatformConnectionType::Constant PlatformConnectionType::IOS = define("ios");
inline PlatformConnectionType::Constant PlatformConnectionType::DESKTOP = define("desktop");

}  // namespace assets
