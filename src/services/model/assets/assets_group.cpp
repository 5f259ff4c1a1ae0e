/*
 * Waits for a set of resources, with one task of the worker for each handle, and tells the
 * listeners when all the tasks are done. A failed resource completes its task as well, so it
 * doesn't hold up the group.
 */
#include "services/model/assets/assets_group.h"

#include <algorithm>
#include <ranges>

namespace model {

void AssetsGroup::registerResourceItem(const std::string& alias, const Ref<IResourceItem>& handle) {
    wait(worker_->getTask(), alias, handle);
}

void AssetsGroup::start() {
    for (const ResourceParam& each : requests_) {
        const Ref<AsyncTask> task = worker_->getTask();
        wait(task, each.alias(), loader_->getResourceItem(each));
    }
    worker_->start();
}

void AssetsGroup::wait(const Ref<AsyncTask>& task, const std::string& alias,
                       const Ref<IResourceItem>& handle) {
    // The group lives until everything is here that it asked for: what comes too late must still be
    // released.
    handle->addCompleteHandler(nullptr, [group = Ref(this), task, alias, handle] {
        group->take(alias, handle);
        task->complete();
    });
}

void AssetsGroup::take(const std::string& alias, const Ref<IResourceItem>& handle) {
    // A handle that arrives after the release isn't stored, but its task still completes.
    if (released_) {
        handle->release();
        return;
    }
    resources_.emplace_back(alias, handle);
    // The handler captures a plain pointer, only to compare it, so it doesn't keep the handle
    // alive.
    handle->addReleaseHandler(this, [this, released = handle.get()] {
        std::erase_if(resources_, [&](const auto& each) { return each.second == released; });
    });
}

void AssetsGroup::complete() {
    // A listener may let go of the last reference to the group; this one keeps it alive until the
    // dispatch is over.
    const Ref<AssetsGroup> self(this);
    if (!released_) beforeComplete();
    completeSignal_.dispatch();
}

Ref<IResourceItem> AssetsGroup::find(const std::string& alias) const {
    // Searched from the end: of two resources with the same alias, the one that arrived last is
    // found.
    const auto found = std::ranges::find(resources_ | std::views::reverse, alias,
                                         &std::pair<std::string, Ref<IResourceItem>>::first);
    return found == resources_.rend() ? nullptr : found->second;
}

std::vector<std::string> AssetsGroup::aliases() const {
    const auto aliases = std::views::keys(resources_);
    return {aliases.begin(), aliases.end()};
}

std::vector<Ref<IResourceItem>> AssetsGroup::resources() const {
    const auto handles = std::views::values(resources_);
    return {handles.begin(), handles.end()};
}

void AssetsGroup::release() {
    if (std::exchange(released_, true)) return;
    // resources_ is emptied first, because each release can call the handler from take(), which
    // erases from resources_ and would disturb the loop.
    for (const auto& [alias, handle] : std::exchange(resources_, {})) handle->release();
}

}  // namespace model
