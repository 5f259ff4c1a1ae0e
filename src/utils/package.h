#pragma once

/// The foundation's vocabulary (release handles, triggers, lists, `format`). The packages of the
/// game speak of it without a prefix.
namespace utils {}

namespace assets {
using namespace utils;
}
namespace config {
using namespace utils;
}
namespace controller {
using namespace utils;
}
namespace match3 {
using namespace utils;
}
namespace model {
using namespace utils;
}
namespace module {
using namespace utils;
}
namespace notify {
using namespace utils;
}
namespace ui {
using namespace utils;
}
namespace view {
using namespace utils;
}
