#pragma once

#include "platform/system/file.h"
#include "platform/system/jobs.h"
#include "services/model/assets/asset_task.h"
#include "utils/async/async_result.h"

namespace model {

class FileCache;

/// How soon other threads work for a resource.
Jobs::Urgency urgencyOf(const ResourceParam& param);

/// Reads a local file.
class AssetTaskFromFileImpl final : public IAssetTask {
public:
    AssetTaskFromFileImpl(const AssetUrl& url, const ResourceParam& param, File file)
        : IAssetTask(url, param), file_(std::move(file)) {}

private:
    void load() override;
    void stop() override;

    const File file_;
    Ref<ISuspended> reading_;
};

/// Only tells where a local file is, before its start returns.
class NativePatchTask final : public IAssetTask {
public:
    NativePatchTask(const AssetUrl& url, const ResourceParam& param, File file)
        : IAssetTask(url, param), file_(std::move(file)) {}

private:
    void load() override { complete(make<AssetData>(file_.path())); }

    const File file_;
};

/// Hands out a file that is compiled into the program.
class AssetTaskEmbededImpl final : public IAssetTask {
public:
    AssetTaskEmbededImpl(const AssetUrl& url, const ResourceParam& param,
                         std::span<const uint8_t> content)
        : IAssetTask(url, param), content_(content) {}

private:
    /// How many of these tasks end in one turn: the start asks for many at once, and must not
    /// stall.
    static constexpr size_t LOADED_LIMIT = 3;
    class Batches;

    void load() override;

    const std::span<const uint8_t> content_;
};

/// Fetches a file from the content server. A copy is kept: it serves when the server can't be
/// reached.
class AssetTaskWebImpl final : public IAssetTask {
public:
    /// Without a cache nothing is kept.
    AssetTaskWebImpl(const AssetUrl& url, const ResourceParam& param, Ref<FileCache> cache);

    bool isTransfer() const override { return true; }

private:
    void load() override;
    void stop() override;
    void fail(std::exception_ptr error);

    Ref<FileCache> cache_;
    Ref<ISuspended> request_;
    Ref<IAssetTask> copy_;
};

/// Stands for a task that is chosen later.
class AssetTaskProxy : public IAssetTask {
public:
    AssetTaskProxy(const AssetUrl& url, const ResourceParam& param) : IAssetTask(url, param) {}

    /// The task that does the work. Choosing twice is an error.
    void setOriginTask(const Ref<IAssetTask>& task);
    /// No task can do the work, and this is why.
    void fail(const std::exception_ptr& error);

    bool isTransfer() const override { return origin_ && origin_->isTransfer(); }

protected:
    void load() override;
    bool hasOrigin() const { return origin_ != nullptr; }

private:
    void stop() override;
    void startOrigin();

    Ref<IAssetTask> origin_;
    std::exception_ptr failure_;
    bool loading_ = false;
};

/// Runs a task apart from the loader: at once, and shared with nobody. It succeeds with the
/// `AssetData`, or with nothing when there is none.
Ref<IAsyncResult> AsyncResultFromAssetsTask(const Ref<IAssetTask>& task);

}  // namespace model
