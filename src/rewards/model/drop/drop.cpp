/*
 * Pays out dropped rewards, either item by item once no hold is left on them, or all at once
 * without a window. SilenceDrop sends displayDrop through displayDropWindow, so both pay in the
 * same loop.
 */
#include "rewards/model/drop/drop.h"

#include "rewards/model/drop/drop_window_handle.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"

namespace model::drop {

Ref<ISuspended> DropItem::suspend(Object* owner) {
    // Results aren't kept, so it is the holds that keep an item until it is paid.
    return make<SuspendedWithCallback>(
        [self = Ref(this), gate = free_->suspend(owner)] { gate->release(); });
}

// Keeps a copy of the context, as payment may come long after the call. The info is taken out
// before it is applied, so a second call pays nothing.
void DropItem::apply(const EventContext& context) {
    onTriggered(this, free_, [this, context] {
        if (const auto info = std::exchange(info_, nullptr)) info->apply(context);
    });
}

void IDropResult::append(const DropInfos& infos) {
    for (const Ref<IDropSourceInfo>& each : infos) items_.push_back(make<DropItem>(each));
}

std::string IDropResult::toString() const {
    std::string names;
    for (const Ref<IDropItem>& each : items_) {
        // Paid items have no info left, so the text names only those still unpaid.
        if (each->info()) names += (names.empty() ? "" : ",") + each->info()->dropName();
    }
    return "DropResult(" + names + ")";
}

// ---- Without a window.

Ref<IDropResult> SilenceDrop::createDropResult(const Ref<IDropRequestGroup>&, const DropSources&) {
    throw NotImplementsError(this, "createDropResult");
}

Ref<IDropResult> SilenceDrop::createDropContextResult(const Ref<IDropRequestGroup>&,
                                                      const EventContext&, const DropSources&) {
    throw NotImplementsError(this, "createDropContextResult");
}

void SilenceDrop::displayDrop(const Ref<IDropRequestGroup>& group, const DropInfos& infos) {
    displayDropWindow(make<DropContext>(group), infos);
}

Ref<IDropWindowHandle> SilenceDrop::displayDropWindow(const EventContext& context,
                                                      const DropInfos& infos) {
    // Everything is paid before the caller receives the handle, so there is no window to wait for.
    for (const Ref<IDropSourceInfo>& each : infos) each->apply(context);
    return make<ClosedDropWindowHandle>();
}

}  // namespace model::drop
