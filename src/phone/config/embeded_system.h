#pragma once

#include "services/config/embeded_storage.h"

namespace config {

/// The pictures of the preloader, which a phone's program carries inside itself: they are there
/// before any file or server can be reached.
Ref<IEmbededStorage> embededSystem();

}  // namespace config
