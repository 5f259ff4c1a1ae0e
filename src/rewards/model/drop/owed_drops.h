#pragma once

#include <vector>

#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "rewards/model/drop/drop_source_info.h"

namespace model::dataStorage {
class DataStorage;
}
namespace model::variables {
class Variables;
}

namespace model::drop {

/// What the player has won and not yet got, because its picture is still to be shown or in the air.
/// Each reward is written down when it is won and struck off in the transaction that pays it, so it
/// is paid once whenever the game ends: what is still listed at the next start is paid then.
class OwedDrops final : public virtual Object {
public:
    /// The group of variables, whose "claims" is the list as JSON.
    static constexpr const char* VARIABLES_GROUP = "drop_owed";

    explicit OwedDrops(Inject in);
    void init() override;

    /// Gives a stand-in for the reward whose `apply` pays the debt. One that is owed already stays
    /// as it is.
    Ref<IDropSourceInfo> owe(const Ref<IDropSourceInfo>& info, const EventContext& context);

private:
    class Debt;
    class LeftOver;

    void readLeftOvers();
    void pay(const Ref<Debt>& debt, const EventContext& context);
    /// Pays those that pass, without waiting for their pictures.
    void payEarly(bool (*filter)(const Debt&));
    void save();

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<variables::Variables> variables_;
    std::vector<Ref<Debt>> debts_;
};

}  // namespace model::drop
