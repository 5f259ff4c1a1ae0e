#pragma once

#include <vector>

#include "platform/core/encoding/bytes.h"
#include "services/model/dataStorage/data_proxy.h"

namespace model::dataStorageOffline {

/// The content of a table's file, see "Tables" in docs/formats.md.
void writeTable(BytesWriter& output, const dataStorage::DataProxy::Table& table);

/// The rows of a file, in their order. A damaged file is a `DataError`.
std::vector<Ref<dataStorage::TableRecord>> readTable(BytesReader& input,
                                                     const dataStorage::DataProxy::Table& table);

}  // namespace model::dataStorageOffline
