#pragma once

#include <map>
#include <string>
#include <vector>

#include "services/model/dataStorageOffline/offline_table.h"
#include "utils/request/request.h"
#include "utils/trigger/trigger.h"

namespace model::dataStorageOffline {

/// Loads all of the player's tables and saves them, so that the files never hold a part of a
/// transaction. What can't be written is kept and tried again.
class OfflineTables final : public virtual Object {
public:
    /// `canWrite` is false during transactions.
    OfflineTables(Ref<dataStorage::DataProxy> proxy, Ref<ITrigger> canWrite, Ref<ILogger> logger,
                  bool readonly)
        : proxy_(std::move(proxy)),
          canWrite_(std::move(canWrite)),
          logger_(std::move(logger)),
          readonly_(readonly) {}
    void init() override;

    /// Saves what has changed now, and all tables in a second.
    void flush();
    /// Saves what has changed now, and holds the request back until it is written. The request is
    /// aborted if that fails.
    void save(IRequest& request);
    /// The program ends: saves what has changed and waits for the disk. False if something stays
    /// unwritten. The changes of an open transaction are dropped, which is no failure.
    bool finish();

    Signal<> writeFailed;

private:
    void follow();
    void saveChanged();
    void write();
    void waitForFiles() const;

    const Ref<dataStorage::DataProxy> proxy_;
    const Ref<ITrigger> canWrite_;
    const Ref<ILogger> logger_;
    const bool readonly_;

    /// By name.
    std::map<std::string, Ref<OfflineTable>> tables_;
    bool writing_ = false;
    /// Those who wait until all that was taken is written.
    struct Waiting {
        Ref<IRequest> request;
        Ref<ISuspended> hold;
    };
    std::vector<Waiting> waiting_;
    Ref<Timer> retry_;
};

}  // namespace model::dataStorageOffline
