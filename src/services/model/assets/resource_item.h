#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/encoding/xml.h"
#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "services/model/assets/asset_task.h"
#include "utils/trigger/on_triggered.h"

class Texture;

namespace model {

class ResourceItem;

/// A resource in the hands of somebody who asked for it. It stays loaded until everybody has
/// released their handle; dropping a handle isn't releasing it.
class IResourceItem : public virtual ISuspended {
public:
    /// Whether there is any data.
    virtual bool isLoaded() const = 0;
    bool isReleased() const { return released_->triggerValue(); }

    /// Calls `handler` as soon as it has loaded or failed, at once if that was before.
    void addCompleteHandler(Object* owner, std::function<void()> handler) {
        onTriggered(owner, completed_, std::move(handler));
    }
    void addReleaseHandler(Object* owner, std::function<void()> handler) {
        onTriggered(owner, released_, std::move(handler));
    }

protected:
    const Ref<ReleasebleTrigger> completed_ = make<ReleasebleTrigger>(false);
    const Ref<ReleasebleTrigger> released_ = make<ReleasebleTrigger>(false);
};

/// Kind `IMAGE`.
class IImageResource : public virtual IResourceItem {
public:
    /// Null until it has loaded, and when it is missing.
    virtual Ref<Texture> texture() const = 0;
};

/// A handle of the loader. Each kind has its own.
class ResourceReferer : public virtual IResourceItem {
public:
    explicit ResourceReferer(Ref<ResourceItem> item) : item_(std::move(item)) {}

    bool isLoaded() const override;
    void release() override;
    /// Why it couldn't be loaded; null unless it failed.
    std::exception_ptr error() const;

protected:
    /// Null when there is none, and once the handle is released.
    Ref<AssetData> data() const;
    /// Null once the handle is released.
    const Ref<ResourceItem>& item() const { return item_; }

private:
    friend class ResourceItem;

    Ref<ResourceItem> item_;
};

/// Kind `RAW`.
class RawResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;
    /// Null without data. Whoever has it may keep it and read it on any thread.
    std::shared_ptr<const Bytes> rawData() const;
};
using IRawResourceItem = RawResourceReferer;

/// Kind `XML_STORAGE`.
class XmlStorageResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;
    /// A new document each time, without elements when there is no data. A text that isn't XML is a
    /// `DataError` that names the file.
    Ref<XmlElement> xml() const;
};
using IXMLStorageResource = XmlStorageResourceReferer;

/// Kind `JSON_RESOURCE`.
class JSONResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;
    /// A new value each time. A text that isn't JSON is a `DataError` that names the file.
    Value json() const;
};
using IJSONResource = JSONResourceReferer;

/// Kind `NATIVE_PATH`.
class NativePathResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;
    /// The local file, for those who read it themselves. Empty when there is none.
    std::string nativePath() const;
};
using INativePathResource = NativePathResourceReferer;

/// The one copy of a resource that all its handles share. It ends with the last of them.
class ResourceItem : public virtual Object {
public:
    ResourceItem(Inject in, Ref<IAssetTask> task) : logger_(in), task_(std::move(task)) {}
    void init() override;

    /// The item of the task's kind, with its task not started yet.
    static Ref<ResourceItem> create(Injector& injector, const Ref<IAssetTask>& task);

    Ref<ResourceReferer> createReferer();
    void release(ResourceReferer& referer);

    const AssetUrl& url() const { return task_->url(); }
    const Ref<AssetData>& dynamicData() const { return data_; }
    bool completed() const { return completed_; }
    const std::exception_ptr& error() const { return error_; }
    /// Also tells of an end without any data.
    LoopSignal<> completeSignal;
    /// Nobody has a handle any more.
    Signal<> removedSignal;

protected:
    /// Makes of the data what the kind is about and calls `complete()`, now or later.
    virtual void taskCompleted() { complete(); }
    void complete(const std::exception_ptr& error = nullptr);
    bool removed() const { return removed_; }
    const IAssetTask& task() const { return *task_; }

    /// Frees what was made of the data.
    virtual void dispose() {}

private:
    virtual Ref<ResourceReferer> makeReferer() = 0;

    void takeData();
    void remove();

    Ref<ILogger> logger_;
    Ref<IAssetTask> task_;
    Ref<AssetData> data_;
    bool completed_ = false;
    std::exception_ptr error_;
    bool removed_ = false;
    /// Keeps an item whose handles are all released alive until its task has ended.
    Ref<ResourceItem> self_;
    std::vector<Ref<ResourceReferer>> referers_;
};

}  // namespace model
