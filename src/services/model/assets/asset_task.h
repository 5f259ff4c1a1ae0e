#pragma once

#include <exception>
#include <memory>
#include <string>

#include "platform/core/encoding/bytes.h"
#include "platform/system/loop_signal.h"
#include "services/model/assets/resource_param.h"

namespace model {

/// What a task has loaded: the bytes of a resource or, for those who read it themselves, the local
/// file that holds them.
class AssetData final : public virtual Object {
public:
    /// `file` is the local one that the content came from, if any.
    explicit AssetData(Bytes content, std::string file = {})
        : bytes(std::make_shared<Bytes>(std::move(content))), nativePath(std::move(file)) {}
    explicit AssetData(std::string file) : nativePath(std::move(file)) {}

    /// Other threads may read it, too. Null once a picture has been made of a local file.
    std::shared_ptr<const Bytes> bytes;
    const std::string nativePath;
};

/// Loads one resource. A factory makes it, whoever wants the data starts it, and it ends once: with
/// data, with an error, or with neither when it was aborted or an optional resource is missing.
class IAssetTask : public virtual Object {
public:
    const AssetUrl& url() const { return url_; }
    const ResourceParam& params() const { return params_; }

    void start();
    /// It ends without data: at once, or when its present step is over.
    void abort();
    bool aborted() const { return aborted_; }

    /// From 0 to 1.
    double progress() const { return progress_; }
    LoopSignal<IAssetTask&, double> progressSignal;

    LoopSignal<IAssetTask&> completeSignal;
    bool completed() const { return completed_; }
    /// Null unless it ended well.
    const Ref<AssetData>& dynamicData() const { return data_; }
    bool hasError() const { return error_ != nullptr; }
    const std::exception_ptr& error() const { return error_; }

    /// Whether it keeps a connection to a server busy. Only a few may do so at once.
    virtual bool isTransfer() const { return false; }
    /// A task that counted as a transfer, because it couldn't know yet, has turned out to be none.
    LoopSignal<> noTransferSignal;

    std::string toString() const override { return url_.url(); }

protected:
    IAssetTask(AssetUrl url, ResourceParam params)
        : url_(std::move(url)), params_(std::move(params)) {}

    /// The work itself. What it throws ends the task.
    virtual void load() = 0;
    /// It was aborted while loading. A task that can end at once calls `complete()`.
    virtual void stop() {}
    void setProgress(double progress);
    /// Only the first call counts.
    void complete(Ref<AssetData> data = nullptr, std::exception_ptr error = nullptr);

private:
    const AssetUrl url_;
    const ResourceParam params_;
    double progress_ = 0;
    bool started_ = false;
    bool aborted_ = false;
    bool completed_ = false;
    Ref<AssetData> data_;
    std::exception_ptr error_;
};

/// Knows where the resources of this build come from.
class IAssetTasksFabric : public virtual Object {
public:
    /// The task isn't started.
    virtual Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) = 0;
};

}  // namespace model
