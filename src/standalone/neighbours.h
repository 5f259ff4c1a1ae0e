#pragma once

#include <string>
#include <vector>

#include "platform/core/encoding/xml.h"

namespace standalone {

/// The records of neighbours.xml: who lives next door when there is no real network, how far he has
/// come, and what his home looks like.
std::vector<Ref<XmlElement>> neighbours();

/// The key of the network that stands for them.
inline constexpr const char* NEIGHBOURS_NETWORK = "fb";

/// An installed data file.
Ref<XmlElement> dataFile(const std::string& name);

}  // namespace standalone
