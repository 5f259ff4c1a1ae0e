#pragma once

#include <functional>
#include <map>
#include <string_view>

#include "services/model/dataStorage/data_proxy.h"

namespace model::dataMigration {

/// Rewrites the tables of a player whom an older build has left behind.
class DataMigration final : public virtual Object {
public:
    /// Gets the build that ran last and the one that runs now.
    using Step = std::function<void(int from, int to, dataStorage::DataProxy&)>;

    DataMigration();

    /// `step` belongs to the first build that needs it. Each build has one.
    void add(int build, Step step);
    /// Takes all steps after `from` up to `to`, the oldest first.
    void apply(int from, int to, dataStorage::DataProxy& proxy) const;

private:
    std::map<int, Step> steps_;
};
using Migration = DataMigration;

/// Moves a player onto a changed chain of quests.
///
/// `chain` is JSON: "from" lists the quests that are gone, "to" the new chain in its order, each as
/// its id or as "new|old" where it replaces a quest. Who had completed old quests gets all new ones
/// up to the last that replaces one of them.
void migrateQuests(std::string_view chain, dataStorage::DataProxy& proxy);

}  // namespace model::dataMigration
