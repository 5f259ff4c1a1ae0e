#include "services/model/assets/bundles/external_resource_map.h"

#include "services/model/assets/device_tasks.h"
#include "utils/async/async_flow.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"

namespace model {
namespace {

constexpr const char* MAP_PATH = "asseets/data/externalMap.xml";

/// Waits until the map knows where the resource comes from.
class ServerTask final : public AssetTaskProxy {
public:
    ServerTask(const AssetUrl& url, const ResourceParam& param, Ref<ExternalResourceMap> map)
        : AssetTaskProxy(url, param), map_(std::move(map)) {}

    /// Until the map has answered, the task counts as a transfer: it may become one at once.
    bool isTransfer() const override { return !hasOrigin() || AssetTaskProxy::isTransfer(); }

private:
    void load() override {
        AssetTaskProxy::load();
        onTriggered(this, map_->ready(), [this] {
            if (completed()) return;
            try {
                setOriginTask(map_->createTask(url(), params()));
            } catch (...) {
                fail(std::current_exception());
            }
            if (!isTransfer()) noTransferSignal.dispatch();
        });
    }

    Ref<ExternalResourceMap> map_;
};

}  // namespace

ExternalResourceMap::ExternalResourceMap(Inject in, Ref<IAssetTasksFabric> device)
    : injector_(in.injector()),
      root_(in.value<std::string>("resourceRoot")),
      logger_(in),
      device_(std::move(device)) {}

void ExternalResourceMap::init() {
    // The newest map, past all caches.
    const Ref<IAssetTask> task =
        device_->createTask({root_, MAP_PATH, true}, {MAP_PATH, ResourceType::XML_STORAGE});
    AsyncResultFromAssetsTask(task)->handle(this, [this](const Value& error, const Value& content) {
        try {
            if (!error.isNone()) throw DataError(error.toText());
            take(*content.object<AssetData>());
            logger_->info("loaded");
        } catch (const std::exception& failure) {
            bundles_.clear();
            byPath_.clear();
            uncaught::guard([&] {
                logger_->error("{0} not loaded with error: {1}", {MAP_PATH, failure.what()});
            });
        }
        ready_->release();
    });
}

void ExternalResourceMap::take(const AssetData& content) {
    const Ref<XmlElement> document = XmlElement::parse(textOf(*content.bytes));
    if (!document) return;
    const auto root = make<assets::AssetEnvironmentRoot>(injector_);
    const auto list = root->read<BundlesAssetsList>(MAP_PATH, *document);
    for (const Ref<BundleAsset>& each : list->list()) add(each);
}

void ExternalResourceMap::add(const Ref<BundleAsset>& asset) {
    const auto bundle =
        make<ExternalBundle>(asset, root_, device_, injector_.get<text::ITextStorage>(), logger_);
    bundles_.push_back(bundle);
    bundlesLoaded_->connect(bundle->loaded());
    bundle->progress().connect(this, [this] { updateProgress(); });
    for (const std::string& path : asset->resources()) byPath_[path] = bundle;
}

void ExternalResourceMap::updateProgress() {
    double sum = 0;
    for (const Ref<ExternalBundle>& each : bundles_) sum += each->progress().value();
    progress_->setValue(sum / static_cast<double>(bundles_.size()));
}

double ExternalResourceMap::bundlesSize() const {
    double size = 0;
    for (const Ref<ExternalBundle>& each : bundles_) {
        if (!each->loaded()->triggerValue()) size += each->bundleSize();
    }
    return size;
}

Ref<IAsyncResult> ExternalResourceMap::startLoading() {
    std::vector<Ref<IAsyncResult>> results;
    for (const Ref<ExternalBundle>& each : bundles_) results.push_back(each->startLoading());
    return make<AsyncAll>(true, results);
}

Ref<IAssetTask> ExternalResourceMap::createTask(const AssetUrl& url, const ResourceParam& param) {
    if (!ready_->triggerValue()) throw IllegalOperationError(toString() + " not ready");
    const auto found = byPath_.find(url.url());
    if (found == byPath_.end()) return device_->createTask(url, param);

    const Ref<ExternalBundle> bundle = found->second;
    askPlayer();
    const auto proxy = make<AssetTaskProxy>(url, param);
    if (!bundle->loaded()->triggerValue()) {
        logger_->debug("resource {0} requested and waiting for bundles", {url.url()});
    }
    onTriggered(proxy.get(), bundle->loaded(),
                [bundle, task = proxy.get()] { bundle->executeTask(*task); });
    return proxy;
}

void ExternalResourceMap::askPlayer() {
    if (bundlesLoaded_->triggerValue() || std::exchange(asked_, true)) return;
    injector_.get<IExternalResourcesConfirmWindow>()->display(this);
}

ServerTasksFactory::ServerTasksFactory(Inject in)
    : map_(in.injector().create<ExternalResourceMap>(
          in.injector().create<AssetTasksFabricMobileImpl>())) {}

Ref<IAssetTask> ServerTasksFactory::createTask(const AssetUrl& url, const ResourceParam& param) {
    return make<ServerTask>(url, param, map_);
}

}  // namespace model
