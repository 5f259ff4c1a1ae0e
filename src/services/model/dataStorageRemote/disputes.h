#pragma once

#include <vector>

#include "services/model/dataStorageRemote/data_merge.h"
#include "services/model/dataStorageRemote/records_buffer.h"

namespace model::dataStorageRemote {

/// The rows in which the device's and the server's copy of the tables differ, paired by their keys.
/// One copy wins all of them: a mixture would be a game that nobody has played.
class Disputes final : public virtual Object {
public:
    /// `pulled` is the server's answer to a pull; one that isn't whole is a `DataError`.
    /// `lastUpdate` is the server's time of this device's last patch. `playedAlone` tells that the
    /// device may have progress which the server has never seen.
    Disputes(Ref<dataStorage::DataProxy> device, const ValueRecord& pulled, double lastUpdate,
             bool playedAlone);
    /// Tables that are `broken` take the server's rows at once: what they lack, the player hasn't
    /// given away. Only values that may be newer than the server's are left to the player.
    void init() override;

    const Ref<dataStorage::DataProxy>& serverCopy() const { return server_; }
    /// Only the player can tell which copy is right: somebody else has changed the server's, the
    /// device has nothing yet, or has played on alone with a damaged table.
    bool needPlayer() const;
    /// Changes the device's tables at once, the server's by the buffer's next patch.
    void apply(const MergeResult* result, RecordsBuffer& toServer);

private:
    using Row = Ref<dataStorage::TableRecord>;
    /// One of the rows may be missing.
    struct Dispute {
        Row device;
        Row server;
    };

    void detect(dataStorage::DataProxy::Table& table);
    bool autoMerge(const Dispute& dispute) const;
    void keepDevice(const Dispute& dispute, RecordsBuffer& toServer) const;
    void takeServer(const Dispute& dispute) const;
    bool serverHas(const dataStorage::TableRecord& row) const;

    const Ref<dataStorage::DataProxy> device_;
    const Ref<dataStorage::DataProxy> server_;
    const double lastUpdate_;
    const bool playedAlone_;
    std::vector<Dispute> disputes_;
    bool deviceIsEmpty_ = true;
    bool deviceIsDoubtful_ = false;
};

}  // namespace model::dataStorageRemote
