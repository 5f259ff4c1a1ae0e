/*
 * Logs every change of the tables as a digest of the whole table, in memory that survives the
 * process, and later explains freshly loaded tables by that log. A table's digest is the sum of
 * its rows' digests, so the order of rows doesn't matter and a change costs one subtraction and
 * one addition. At the start of a game the Chronicler first compares the loaded tables with the
 * old log and then lets follow() begin a new one; the other way round the evidence would be gone.
 */
#include "chronicle.h"

#include <sys/mman.h>

#include <algorithm>
#include <map>
#include <memory>

#include "platform/core/time.h"
#include "utils/text/format.h"

using namespace model::dataStorage;

namespace {

// Digests made by one process are compared in another, so both must write a row as the same text
// and hash it alike.
uint64_t digest(const TableRecord& row) {
    return std::hash<std::string>()(row.toString());
}

/// Compares and follows the tables as soon as they have been loaded, before anybody else reads
/// them.
class Chronicler final : public IDataProxyController {
public:
    Chronicler(Inject in, Chronicle& chronicle, const ChronicleConfig::Report& report)
        : chronicle_(chronicle), report_(report), tables_(in), canWrite_(in) {}
    void init() override {
        report_(chronicle_.compare(*tables_));
        chronicle_.follow(this, *tables_, *canWrite_);
    }
    Ref<utils::ITrigger> readyStatus() const override { return utils::StaticTrigger::TRUE; }

private:
    Chronicle& chronicle_;
    // A reference into the ChronicleConfig, which therefore has to outlive this object.
    const ChronicleConfig::Report& report_;
    Ref<DataProxy> tables_;
    Ref<utils::ITrigger> canWrite_;
};

}  // namespace

// No constructor runs. Fresh anonymous memory is all zeros, which is just what the members'
// initial values are, so begun_ is false. The object holds no pointers and can be read by any
// process that shares the memory.
Chronicle& Chronicle::makeShared() {
    void* memory =
        mmap(nullptr, sizeof(Chronicle), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw Error("There is no memory for a chronicle");
    return *static_cast<Chronicle*>(memory);
}

void Chronicle::follow(Object* owner, DataProxy& proxy, utils::ITrigger& canWrite) {
    struct Followed {
        // The table's position in proxy.tables(). compare() counts in the same way, so the order
        // of the tables must be the same in both games.
        int number;
        uint64_t content = 0;
        std::map<const TableRecord*, uint64_t> rows = {};
    };
    const auto tables = std::make_shared<std::map<const DataProxy::Table*, Followed>>();
    const auto change = [this, tables](DataProxy::Table& table, const TableRecord& row,
                                       bool there) {
        Followed& followed = tables->at(&table);
        uint64_t& content = followed.rows[&row];
        // Takes the row's old digest out and puts the new one in. With rows of 5 and 7 the sum is
        // 12; when 7 becomes 9 it is 14, and when that row is deleted, 5. Unsigned numbers wrap
        // around, so an overflow does no harm.
        followed.content -= std::exchange(content, there ? digest(row) : 0);
        followed.content += content;
        write(followed.number, followed.content);
    };

    // While the log is being rebuilt it explains nothing; if the game dies here, compare() returns
    // no findings.
    begun_ = false;
    for (DataProxy::Table& each : proxy.tables()) {
        const int number = int(tables->size());
        tables->emplace(&each, Followed{number});
        for (const Value& row : each.rows->toArray())
            change(each, *row.object<TableRecord>(), true);
        begin_[number] = tables->at(&each).content;
    }
    // Adding up the initial rows has written entries too. They are dropped, and begin_ stands for
    // them.
    count_ = transactions_ = 0;
    inTransaction_ = false;
    live();
    begun_ = true;

    using Table = DataProxy::Table;
    proxy.rowInserted.add(owner, [=](Table& table, TableRecord& row) { change(table, row, true); });
    proxy.rowDeleted.add(owner, [=](Table& table, TableRecord& row) { change(table, row, false); });
    proxy.rowUpdated.add(
        owner, [=](Table& table, TableRecord& row, std::string_view) { change(table, row, true); });
    canWrite.triggerSignal().add(owner, [this](utils::ITrigger& writable) {
        // A transaction lasts from the moment writing is forbidden until it is allowed again.
        inTransaction_ = !writable.triggerValue();
        if (inTransaction_) {
            ++transactions_;
            return;
        }
        // Only now can its changes be saved.
        for (int i = count_ - 1; i >= 0 && entries_[i].transaction == transactions_; --i) {
            // Walks back from the newest entry through this transaction and stops at the first
            // entry outside it.
            entries_[i].ms = TimeSource::current().uptimeMs();
        }
    });
}

void Chronicle::live() {
    nowMs_ = TimeSource::current().uptimeMs();
}

void Chronicle::write(int table, uint64_t content) {
    if (count_ == MOST_ENTRIES) throw Error("The chronicle is full");
    const int transaction = inTransaction_ ? transactions_ : 0;
    // Readers go by count_, so the entry is filled before it is counted.
    entries_[count_] = {TimeSource::current().uptimeMs(), content, table, transaction};
    ++count_;
}

Chronicle::Findings Chronicle::compare(DataProxy& loaded) const {
    Findings findings;
    if (!begun_) return findings;

    /// What a table shows of a transaction: all of it, nothing, or, after a change back, either.
    struct Traces {
        bool all = true;
        bool nothing = true;
    };
    std::map<int, Traces> transactions;
    int number = -1;
    for (const DataProxy::Table& table : loaded.tables()) {
        ++number;
        uint64_t content = 0;
        for (const Value& row : table.rows->toArray())
            content += digest(*row.object<TableRecord>());

        // The moments at which the table held just this: after so many entries.
        std::vector<int> moments;
        // Moment 0 is the state before any entry, and i + 1 the state after entry i. A change back
        // gives the same content at several moments.
        if (begin_[number] == content) moments.push_back(0);
        for (int i = 0; i < count_; ++i) {
            if (entries_[i].table == number && entries_[i].content == content) {
                moments.push_back(i + 1);
            }
        }
        if (moments.empty()) {
            findings.faults.push_back(table.name + " holds what it never held");
            continue;
        }

        std::map<int, std::pair<int, int>> spans;
        for (int i = 0; i < count_; ++i) {
            const Entry& entry = entries_[i];
            if (entry.table != number) continue;
            const bool open = inTransaction_ && entry.transaction == transactions_;
            // Even the latest fitting moment comes before this entry, so it is missing. If that
            // moment is 3, entries 0 to 2 are there; entry 3 made at 4000 with the last sign of
            // life at 4600 means 600 ms lost. Changes of a transaction still open couldn't be
            // saved and don't count.
            if (i >= moments.back() && !open) {
                findings.lostMs = std::max(findings.lostMs, nowMs_ - entry.ms);
            }
            if (entry.transaction == 0) continue;
            const auto [span, isFirst] = spans.try_emplace(entry.transaction, i, i);
            span->second.second = i;
        }
        for (const auto& [transaction, span] : spans) {
            Traces& traces = transactions[transaction];
            // For entries 4 to 6, moment 7 shows all, moment 4 nothing, and moment 5 neither. The
            // flags are joined over the tables, so a transaction that is whole in one table and
            // absent from another loses both and is reported.
            traces.all &= moments.back() > span.second;
            traces.nothing &= moments.front() <= span.first;
        }
    }
    for (const auto& [transaction, traces] : transactions) {
        if (traces.all || traces.nothing) continue;
        findings.faults.push_back(
            utils::format("transaction %d of %d was saved in part", transaction, transactions_));
    }
    return findings;
}

void ChronicleConfig::configure() {
    request_->add(this, [this](DataProxyControllers& controllers) {
        controllers.list.push_back(
            [this](Injector& injector, const Given& given) -> Ref<IDataProxyController> {
                const auto chronicler = injector.createWith<Chronicler>(given, chronicle_, report_);
                injector.map<Chronicler>().toOwned(chronicler);
                return chronicler;
            });
    });
}
