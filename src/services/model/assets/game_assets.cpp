#include "services/model/assets/game_assets.h"

#include <algorithm>

namespace model {

GameAssets::GameAssets(Inject in)
    : injector_(in.injector()),
      tasks_(in),
      resourceRoot_(in.value<std::string>("resourceRoot")),
      logger_(in),
      assets_(in) {}

void GameAssets::onDestroy() {
    for (const auto& [key, item] : std::exchange(items_, {})) item->destroy();
}

Ref<ResourceReferer> GameAssets::request(const ResourceParam& param) {
    const AssetUrl url(resourceRoot_, param.url(), param.noCached());
    const auto shared = items_.find({url.fullUrl(), param.type()});
    const Ref<ResourceItem> item = shared != items_.end() ? shared->second : createItem(url, param);
    // Make the handle first: `updateQueue` may complete the resource, and a listener that asks for
    // the same and releases it would end an item without other handles.
    const Ref<ResourceReferer> handle = item->createReferer();
    updateQueue();
    return handle;
}

Ref<ResourceItem> GameAssets::createItem(const AssetUrl& url, const ResourceParam& param) {
    const Ref<IAssetTask> task = tasks_->createTask(url, param);
    // The loader hears of the task's end before the item does: the next task loads while the item
    // converts its data.
    task->completeSignal.addOnce(this, [this](IAssetTask& completed) { finish(completed); });
    task->noTransferSignal.addOnce(this, [this] { updateQueue(); });
    const auto background = std::ranges::find_if(
        queue_, [](const Ref<IAssetTask>& each) { return each->params().background(); });
    queue_.insert(param.background() ? queue_.end() : background, task);
    logger_->debug("Задача {0} добавлена в очередь", {url.url()});

    const Ref<ResourceItem> item = ResourceItem::create(injector_, task);
    const std::pair key(url.fullUrl(), param.type());
    items_.emplace(key, item);
    item->removedSignal.addOnce(this, [this, key, path = url.url()] {
        items_.erase(key);
        logger_->debug("Ресурс {0} удален", {path});
    });
    if (!param.background()) {
        const Ref<ISuspended> hold = resourcesWorking_->suspend(item.get());
        item->completeSignal.addOnce(nullptr, [hold] { hold->release(); });
    }
    return item;
}

void GameAssets::updateQueue() {
    // A task may end inside its start and come back here: nothing is kept from round to round.
    while (const Ref<IAssetTask> next = takeNext()) {
        loading_.push_back(next);
        logger_->debug("Началась загрузка {0}", {next->url().url()});
        next->start();
    }
    const auto isForeground = [](const Ref<IAssetTask>& task) {
        return !task->params().background();
    };
    tasksWorking_->setTriggerValue(std::ranges::any_of(loading_, isForeground) ||
                                   std::ranges::any_of(queue_, isForeground));
}

Ref<IAssetTask> GameAssets::takeNext() {
    std::erase_if(queue_, [](const Ref<IAssetTask>& task) { return task->aborted(); });
    const auto isTransfer = [](const Ref<IAssetTask>& task) { return task->isTransfer(); };
    const bool isFull = std::ranges::count_if(loading_, isTransfer) >= LIMIT;
    const auto next = std::ranges::find_if(
        queue_, [&](const Ref<IAssetTask>& task) { return !isFull || !task->isTransfer(); });
    if (next == queue_.end()) return nullptr;
    Ref<IAssetTask> task = std::move(*next);
    queue_.erase(next);
    return task;
}

void GameAssets::finish(IAssetTask& task) {
    report(task);
    std::erase(loading_, &task);
    updateQueue();
}

void GameAssets::report(const IAssetTask& task) const {
    const std::string& path = task.url().url();
    if (!task.hasError()) {
        logger_->debug("Завершена загрузка {0}", {path});
        return;
    }
    try {
        logger_->error("Ошибка при загрузке ресурса {0}\n{1}", {path, messageOf(task.error())});
    } catch (const LoggerError&) {
        // One missing resource doesn't keep the others from loading.
    }
}

}  // namespace model
