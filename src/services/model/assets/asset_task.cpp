/*
 * Takes one load from its start to its single end: a result, an exception out of load() or an
 * abort, whichever comes first.
 */
#include "services/model/assets/asset_task.h"

namespace model {

void IAssetTask::start() {
    started_ = true;
    try {
        load();
    } catch (...) {
        complete(nullptr, std::current_exception());
    }
}

void IAssetTask::abort() {
    if (completed_ || std::exchange(aborted_, true)) return;
    if (started_) {
        stop();
    } else {
        complete();
    }
}

void IAssetTask::setProgress(double progress) {
    progress_ = progress;
    progressSignal.dispatch(*this, progress);
}

void IAssetTask::complete(Ref<AssetData> data, std::exception_ptr error) {
    if (std::exchange(completed_, true)) return;
    // What arrives after an abort is dropped, but listeners still hear that the task ended.
    if (!aborted_) {
        data_ = std::move(data);
        error_ = std::move(error);
    }
    completeSignal.dispatch(*this);
}

}  // namespace model
