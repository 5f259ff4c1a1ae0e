#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "services/model/dataStorage/data_storage.h"

/// What the player's tables have held from moment to moment since they were loaded. It lies where
/// it outlives the game, so whoever finds the files of a game that was killed can tell what is
/// missing. Times are the game's, in milliseconds since its start.
class Chronicle {
public:
    using DataProxy = model::dataStorage::DataProxy;

    /// In memory that this process shares with those that it starts.
    static Chronicle& makeShared();

    /// Begins anew with the tables as they are, and follows them from then on. `owner` ends with
    /// the game.
    void follow(Object* owner, DataProxy& tables, utils::ITrigger& canWrite);
    /// Notes that the game is still alive.
    void live();
    /// How many changes there were.
    int changes() const { return count_; }

    struct Findings {
        /// How long before its death the game made the oldest change that is missing.
        double lostMs = 0;
        /// What no moment of the game explains.
        std::vector<std::string> faults;
    };
    /// Compares tables that have just been loaded with what they were.
    Findings compare(DataProxy& loaded) const;

private:
    static constexpr int MOST_TABLES = 32;
    static constexpr int MOST_ENTRIES = 1 << 20;

    struct Entry {
        double ms;
        /// The digest of all rows after the change.
        uint64_t content;
        int table;
        /// The changes of one transaction have one number; 0 is none.
        int transaction;
    };
    void write(int table, uint64_t content);

    bool begun_ = false;
    double nowMs_ = 0;
    uint64_t begin_[MOST_TABLES] = {};
    int transactions_ = 0;
    bool inTransaction_ = false;
    int count_ = 0;
    Entry entries_[MOST_ENTRIES];
};

/// Lets a game check its tables against the chronicle of the one before, as soon as they are
/// loaded, and go on with it.
class ChronicleConfig final : public IConfig {
public:
    using Report = std::function<void(const Chronicle::Findings&)>;

    ChronicleConfig(Chronicle& chronicle, Report report)
        : chronicle_(chronicle), report_(std::move(report)) {}
    void inject(Inject in) { request_ = in; }
    void configure() override;

private:
    Chronicle& chronicle_;
    const Report report_;
    Ref<model::dataStorage::NtfRequestDataProxyControllers> request_;
};
