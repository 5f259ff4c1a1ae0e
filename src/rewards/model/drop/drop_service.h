#pragma once

#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "rewards/model/drop/drop.h"

namespace model::dataStorage {
class DataStorage;
}
namespace model::variables {
class Variables;
}

namespace model::drop {

class OwedDrops;

/// The game's drop service. A roll, what it changes in its sources' states, and what it pays or
/// owes are saved as one step.
class Drop final : public IDrop {
public:
    /// The group of variables with the state of each named source.
    static constexpr const char* DROP_ITEM_VARIABLES_GROUP = "drop_item";

    explicit Drop(Inject in);

    Ref<IDropResult> createDropResult(const Ref<IDropRequestGroup>& group,
                                      const DropSources& sources) override;
    Ref<IDropResult> createDropContextResult(const Ref<IDropRequestGroup>& group,
                                             const EventContext& context,
                                             const DropSources& sources) override;
    void displayDrop(const Ref<IDropRequestGroup>& group, const DropInfos& infos) override;
    Ref<IDropWindowHandle> displayDropWindow(const EventContext& context,
                                             const DropInfos& infos) override;
    DropInfos promise(const EventContext& context, const DropInfos& infos) override;

private:
    void announceAndPay(IDropResult& result, const EventContext& context);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<NtfRequestDrop> request_;
    Ref<NtfDropHappened> happened_;
    Later<dataStorage::DataStorage> storage_;
    Later<variables::Variables> states_;
    Later<OwedDrops> owed_;
};

}  // namespace model::drop
