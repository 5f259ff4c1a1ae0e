/*
 * Gets the bytes of a resource from a local file, from the program itself or from a server, and
 * builds tasks out of other tasks. Each kind works in load() and ends through complete(), with
 * data or an error. A web task falls back on the cached copy when its request fails; a proxy
 * passes on the progress and the end of its origin. Files inside the program go through one shared
 * queue, which a timer empties in small batches.
 */
#include "services/model/assets/asset_tasks.h"

#include <deque>
#include <limits>
#include <ranges>

#include "platform/core/time.h"
#include "platform/system/http.h"
#include "services/model/assets/file_cache.h"
#include "utils/errors.h"

namespace model {

Jobs::Urgency urgencyOf(const ResourceParam& param) {
    return param.background() ? Jobs::Urgency::Background : Jobs::Urgency::Normal;
}

void AssetTaskFromFileImpl::load() {
    const auto take = [this](std::future<Bytes> bytes) {
        try {
            // get() rethrows what the read threw in its job, so a failed read ends the task with
            // that error.
            complete(make<AssetData>(bytes.get(), file_.path()));
        } catch (...) {
            complete(nullptr, std::current_exception());
        }
    };
    reading_ = Jobs::start(
        this, [file = file_] { return file.read(); }, take, urgencyOf(params()));
}

void AssetTaskFromFileImpl::stop() {
    reading_->release();
    complete();
}

// ---- Files inside the program -------------------------------------------------------------------

class AssetTaskEmbededImpl::Batches {
public:
    void add(const Ref<AssetTaskEmbededImpl>& task) {
        waiting_.push_back(task);
        fill();
    }

private:
    void fill() {
        // Five tasks added in one turn: three fill the batch and two wait. When the timer fires,
        // the three end, and the other two make up the next batch.
        while (batch_.size() < LOADED_LIMIT && !waiting_.empty()) {
            batch_.push_back(std::move(waiting_.front()));
            waiting_.pop_front();
        }
        if (!batch_.empty() && (!timer_ || !timer_->running())) {
            timer_ = Timers::once(nullptr, 0, [this] { finish(); });
        }
    }

    void finish() {
        // batch_ is emptied before the tasks complete, so one that is added meanwhile joins a new
        // batch and not the list being walked.
        for (const auto& task : std::exchange(batch_, {}) | std::views::reverse) {
            task->complete(make<AssetData>(Bytes(task->content_.begin(), task->content_.end())));
        }
        fill();
    }

    std::deque<Ref<AssetTaskEmbededImpl>> waiting_;
    std::vector<Ref<AssetTaskEmbededImpl>> batch_;
    Ref<Timer> timer_;
};

void AssetTaskEmbededImpl::load() {
    // One queue for all tasks of this kind, never destroyed: a queue for each task would make the
    // limit meaningless.
    static auto* batches = new Batches;
    batches->add(this);
}

// ---- The content server -------------------------------------------------------------------------

namespace {

/// The game's own files take as long as the player's line needs. One that isn't on the content
/// server, such as a friend's photo, may be of any size and come slowly: it mustn't keep them
/// waiting.
HttpRequest requestFor(const AssetUrl& url) {
    HttpRequest request{url.fullUrl()};
    if (url.extended()) {
        request.idleMs = 10'000;
        request.maxBytes = 2 * 1024 * 1024;
    } else {
        request.limitMs = std::numeric_limits<double>::infinity();
        request.maxBytes = 256 * 1024 * 1024;
    }
    return request;
}

}  // namespace

// With noCached the cache is forgotten here, which turns off both the saving in load() and the
// fallback in fail().
AssetTaskWebImpl::AssetTaskWebImpl(const AssetUrl& url, const ResourceParam& param,
                                   Ref<FileCache> cache)
    : IAssetTask(url, param), cache_(param.noCached() ? nullptr : std::move(cache)) {}

void AssetTaskWebImpl::load() {
    // Without "//" the address names no server, so no request is made. Going through fail() still
    // lets a cached copy serve.
    if (url().fullUrl().find("//") == std::string::npos) {
        fail(std::make_exception_ptr(Error("It isn't installed")));
        return;
    }
    request_ = Http::send(
        requestFor(url()), this,
        [this](HttpReply reply) {
            if (!reply.succeeded()) {
                fail(std::make_exception_ptr(Error(reply.error, reply.errorId)));
                return;
            }
            const auto data = make<AssetData>(std::move(reply.body));
            if (cache_) cache_->cache(url(), data);
            complete(data);
        },
        [this](double loaded, double total) { setProgress(total > 0 ? loaded / total : 1); });
}

// The cached copy is tried before giving up, even for an optional resource. If the copy brings no
// data either, the task ends with the error of the request, not with that of the copy; for an
// optional resource that error is null.
void AssetTaskWebImpl::fail(std::exception_ptr error) {
    if (params().optional()) error = nullptr;
    if (!cache_ || !cache_->hasResource(url())) {
        complete(nullptr, std::move(error));
        return;
    }
    copy_ = cache_->getAsset(url(), params());
    copy_->completeSignal.addOnce(this, [this, error](IAssetTask& copy) {
        complete(copy.dynamicData(), copy.dynamicData() ? nullptr : error);
    });
    copy_->start();
}

// request_ is still null if load() went straight to fail(), hence the check.
void AssetTaskWebImpl::stop() {
    if (request_) request_->release();
    setProgress(1);
    complete();
}

// ---- Tasks made of other tasks ------------------------------------------------------------------

void AssetTaskProxy::setOriginTask(const Ref<IAssetTask>& task) {
    if (origin_) {
        throw IllegalOperationError(origin_->toString() + " already registered but " +
                                    task->toString());
    }
    // Aborted or failed before the choice was made: the late task is neither kept nor started.
    if (completed()) return;
    origin_ = task;
    // The choice and the start may come in either order. If load() ran first, the origin starts
    // here; otherwise load() starts it.
    if (loading_) startOrigin();
}

// Before the start the error is only remembered, and load() then ends the task with it.
void AssetTaskProxy::fail(const std::exception_ptr& error) {
    failure_ = error;
    if (loading_) complete(nullptr, error);
}

void AssetTaskProxy::load() {
    loading_ = true;
    if (failure_) {
        complete(nullptr, failure_);
    } else if (origin_) {
        startOrigin();
    }
}

// The listeners are added before the start because an origin can end inside start(), as
// NativePatchTask does.
void AssetTaskProxy::startOrigin() {
    origin_->progressSignal.add(this,
                                [this](IAssetTask&, double progress) { setProgress(progress); });
    origin_->completeSignal.addOnce(
        this, [this](IAssetTask& origin) { complete(origin.dynamicData(), origin.error()); });
    origin_->start();
}

// With an origin the proxy ends when the origin does, through completeSignal. Without one nobody
// would report back, so it ends at once.
void AssetTaskProxy::stop() {
    if (origin_) {
        origin_->abort();
    } else {
        complete();
    }
}

Ref<IAsyncResult> AsyncResultFromAssetsTask(const Ref<IAssetTask>& task) {
    const auto result = make<PromiseResult>();
    // The task lives until it has ended.
    task->completeSignal.addOnce(nullptr, [task, result] {
        if (task->hasError()) {
            result->error(make<ThrownError>(task->error()));
        } else {
            result->complete(task->dynamicData());
        }
    });
    task->start();
    return result;
}

}  // namespace model
