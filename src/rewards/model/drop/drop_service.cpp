/*
 * Runs drops from the roll to the payment. The rolling methods build a result from sources,
 * `displayDrop` takes fixed rewards, and these three end in `announceAndPay`. `displayDropWindow`
 * goes another way: it first records the rewards as owed, then shows them and pays each when its
 * entry is released. Storage transactions keep the changes of one drop together, and rewards are
 * paid even if showing them fails.
 */
#include "rewards/model/drop/drop_service.h"

#include "rewards/model/drop/drop_result.h"
#include "rewards/model/drop/drop_window_handle.h"
#include "rewards/model/drop/owed_drops.h"
#include "rewards/view/drop/drop_effect_view.h"
#include "screens/view/application/application_view.h"
#include "services/model/variables/variables.h"
#include "utils/workflow/finally.h"

namespace model::drop {

Drop::Drop(Inject in)
    : injector_(in.injector()),
      logger_(in),
      request_(in),
      happened_(in),
      storage_(in),
      states_(in.named(DROP_ITEM_VARIABLES_GROUP)),
      owed_(in) {}

Ref<IDropResult> Drop::createDropResult(const Ref<IDropRequestGroup>& group,
                                        const DropSources& sources) {
    const auto together = storage_->beginTransaction(this);
    // Releases the transaction on every way out, also when a payment throws. It spans the roll and
    // the payments, so the changed chances and the winnings belong together.
    const Finally commit([&] { together->release(); });
    const auto request = make<Request>(group);
    for (const Ref<IDropSource>& each : sources) request->registerDrop(each);
    // Listeners can add sources of their own, so this must come before the roll reads the list.
    request_->call(*request);

    const auto result = make<DropResult>(group, request->sources(), states_.get());
    logger_->info("Для группы {0}:{1} выпало {2} элементов",
                  {group, group ? group->dropGroupName() : "null", result->dropItems().size()});
    announceAndPay(*result, make<DropContext>(group));
    return result;
}

// Unlike `createDropResult`, it asks no listeners for more sources, and it pays under the caller's
// context.
Ref<IDropResult> Drop::createDropContextResult(const Ref<IDropRequestGroup>& group,
                                               const EventContext& context,
                                               const DropSources& sources) {
    const auto together = storage_->beginTransaction(this);
    const Finally commit([&] { together->release(); });
    const auto result = make<DropResult>(group, sources, states_.get());
    logger_->info("Для группы {0} выпало {1} элементов", {group, result->dropItems().size()});
    announceAndPay(*result, context);
    return result;
}

void Drop::displayDrop(const Ref<IDropRequestGroup>& group, const DropInfos& infos) {
    const auto together = storage_->beginTransaction(this);
    const Finally commit([&] { together->release(); });
    announceAndPay(*make<FixedDropResult>(group, infos), make<DropContext>(group));
}

void Drop::announceAndPay(IDropResult& result, const EventContext& context) {
    // Whatever fails, the player keeps the rest of what he has won.
    FirstError errors;
    // Announced before paying, so that listeners can still take hold of an item; the loop below
    // checks for that.
    errors.guard([&] { happened_->call(result); });
    for (const Ref<IDropItem>& each : result.dropItems()) {
        errors.guard([&] {
            // A held item isn't paid at once, so its info is exchanged for an owed one before it
            // is applied.
            if (each->held()) each->info_ = owed_->owe(each->info_, context);
            each->apply(context);
        });
    }
    // Only now is a failure passed on: if the second of three items fails, the third has already
    // had its turn.
    errors.rethrow();
}

Ref<IDropWindowHandle> Drop::displayDropWindow(const EventContext& context,
                                               const DropInfos& infos) {
    if (infos.empty()) return make<ClosedDropWindowHandle>();
    view::drop::DropEffectItems entries;
    // The debts are recorded, and their transaction is released, before any window exists.
    for (const Ref<IDropSourceInfo>& each : promise(context, infos)) {
        // Copies the info and the context, because it runs after this method has returned.
        const auto payment = make<SuspendedWithCallback>([each, context] { each->apply(context); });
        entries.push_back({each, nullptr, payment});
    }
    // Stays a closed handle if anything below throws, so the caller gets a handle in either case.
    Ref<IDropWindowHandle> shown = make<ClosedDropWindowHandle>();
    const bool seen = uncaught::guard([&] {
        const auto window = view::drop::DropEffectView::create(injector_, entries);
        shown = make<DropWindowHandle>(
            window->dropEffectComplete(),
            view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window));
    });
    // What can't be shown is his all the same.
    if (!seen) {
        // Releasing an entry pays it. Each is guarded by itself, so one failure doesn't cost the
        // player the rest.
        for (const auto& each : entries) uncaught::guard([&] { each.suspend->release(); });
    }
    return shown;
}

DropInfos Drop::promise(const EventContext& context, const DropInfos& infos) {
    const auto together = storage_->beginTransaction(this);
    const Finally commit([&] { together->release(); });
    DropInfos owed;
    for (const Ref<IDropSourceInfo>& each : infos) owed.push_back(owed_->owe(each, context));
    return owed;
}

}  // namespace model::drop
