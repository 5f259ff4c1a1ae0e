#include "standalone/neighbours.h"

#include "platform/system/file.h"

namespace standalone {

Ref<XmlElement> dataFile(const std::string& name) {
    // `File::at` refuses links that lead elsewhere, but whoever installed the game may have put
    // some there. So the file is opened as a root of its own.
    return XmlElement::parse(
        File(File::installation().path() + "/asseets/data/" + name).readText());
}

std::vector<Ref<XmlElement>> neighbours() {
    return dataFile("neighbours.xml")->children;
}

}  // namespace standalone
