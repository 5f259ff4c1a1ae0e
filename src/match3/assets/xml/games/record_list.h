#pragma once

#include "datafiles/assets/xml/asset_storage.h"

namespace match3 {

/// The children of one tag. Those that have a name have different ones.
template <class Record>
class RecordList final : public assets::AssetStorage<Record> {
public:
    RecordList(assets::IAssetsContainer& container, XmlElement& element, std::string_view tag)
        : assets::AssetStorage<Record>(container, element, tag) {}
};

}  // namespace match3
