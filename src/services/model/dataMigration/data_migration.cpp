/*
 * Runs the migration steps that lie between two builds and holds the one that moves completed
 * quests onto a new chain. Steps are kept in a map sorted by build, which gives their order. A
 * quest step works out how far the player had come, removes the old rows, and then inserts the new
 * ones.
 */
#include "services/model/dataMigration/data_migration.h"

#include <algorithm>
#include <string>
#include <vector>

#include "platform/core/encoding/json.h"
#include "utils/errors.h"

namespace model::dataMigration {
namespace {

using dataStorage::DataProxy;
using dataStorage::UserCompletedQuestsRecord;

constexpr std::string_view VERSION_93_QUESTS = R"({"from": [], "to": []})";

struct Entry {
    // "new|old" gives the id "new" and replaces "old"; without a bar the whole text is the id. The
    // second field is computed from the first, so their order of declaration matters.
    explicit Entry(const std::string& text)
        : id(text.substr(0, text.find('|'))),
          replaces(id.size() < text.size() ? text.substr(id.size() + 1) : std::string()) {}

    std::string id;
    std::string replaces;  // empty for a quest that has no forerunner
};

std::vector<std::string> texts(const Value& record, std::string_view name) {
    std::vector<std::string> result;
    for (const Value& each : record.record()->get(name).list()->items) {
        result.push_back(each.toText());
    }
    return result;
}

Ref<UserCompletedQuestsRecord> completed(DataProxy& proxy, const std::string& quest) {
    return proxy.selectFirst<UserCompletedQuestsRecord>(
        [&](const UserCompletedQuestsRecord& row) { return row.quest_id == quest; });
}

}  // namespace

DataMigration::DataMigration() {
    add(93, [](int, int, DataProxy& proxy) { migrateQuests(VERSION_93_QUESTS, proxy); });
}

void DataMigration::add(int build, Step step) {
    if (!steps_.emplace(build, std::move(step)).second) {
        throw IllegalOperationError("Build " + std::to_string(build) + " has a migration already");
    }
}

void DataMigration::apply(int from, int to, DataProxy& proxy) const {
    // The range leaves out from and includes to: going from 92 to 93 runs step 93, going from 93
    // to 94 doesn't. from must not be greater than to.
    for (auto step = steps_.upper_bound(from); step != steps_.upper_bound(to); ++step) {
        step->second(from, to, proxy);
    }
}

void migrateQuests(std::string_view chain, DataProxy& proxy) {
    const Value lists = parseJson(chain);
    std::vector<Entry> to;
    for (const std::string& each : texts(lists, "to")) to.emplace_back(each);
    // Must come before the removal below, which may delete the very rows it looks for. With "a|x",
    // "b", "c|y", "d" and y completed, the search from the back stops at c, and base() points to
    // d, so a, b and c are added. If nothing matches, base() is the beginning and nothing is
    // added.
    const auto last = std::ranges::find_if(to.rbegin(), to.rend(), [&](const Entry& each) {
        return !each.replaces.empty() && completed(proxy, each.replaces);
    });
    for (const std::string& each : texts(lists, "from")) {
        if (const auto row = completed(proxy, each)) proxy.remove(row);
    }
    for (auto entry = to.begin(); entry != last.base(); ++entry) {
        if (!completed(proxy, entry->id)) proxy.insert<UserCompletedQuestsRecord>(entry->id);
    }
}

}  // namespace model::dataMigration
