#include "standalone/neighbours.h"

#include "platform/system/file.h"

namespace standalone {

Ref<XmlElement> dataFile(const std::string& name) {
    // Whoever installed the game may have put links there.
    return XmlElement::parse(
        File(File::installation().path() + "/asseets/data/" + name).readText());
}

std::vector<Ref<XmlElement>> neighbours() {
    return dataFile("neighbours.xml")->children;
}

}  // namespace standalone
