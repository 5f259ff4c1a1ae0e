#include "services/model/assets/bundles/external_bundle.h"

#include <mutex>

#include "data/ui.h"
#include "platform/core/encoding/digest.h"
#include "platform/system/failure.h"
#include "platform/system/jobs.h"
#include "platform/system/zip.h"
#include "services/model/data/display_error.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model {
namespace {

/// The part of the download in the whole progress.
constexpr double DOWNLOAD = 0.8;
/// Data files shrink a lot, but a few kilobytes that unpack to a full disk are no bundle.
size_t mostBytes(size_t packed) {
    return 50 * packed + (1 << 20);
}

constexpr size_t HASH_LENGTH = 64;

constexpr std::string_view DIGITS = "0123456789abcdef";
constexpr std::string_view NAME_LETTERS =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";

File allBundles() {
    return File::storage().at("external");
}

bool isDiskFull(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& thrown) {
        return thrown.id() == failure::noSpace;
    } catch (...) {
        return false;
    }
}

}  // namespace

BundleAsset::BundleAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      hash_(getAttrubute("hash")),
      size_(textToNumber(getAttrubute("size"))),
      resources_(getPropertyList("r")) {
    // The name and the hash become names of files and a part of an address.
    if (name().empty() || name().find_first_not_of(NAME_LETTERS) != std::string::npos) {
        throw DataError("\"" + name() + "\" is no name for a bundle");
    }
    if (hash_.size() != HASH_LENGTH || hash_.find_first_not_of(DIGITS) != std::string::npos) {
        throw DataError("\"" + hash_ + "\" is no SHA-256");
    }
}

/// The files of an archive on their way to the disk. Several threads work on them.
class ExternalBundle::Unpacking {
public:
    Unpacking(const File& archive, File folder, size_t most)
        : archive_(archive.path()), folder_(std::move(folder)), left_(most) {
        for (size_t i = 0; i < archive_.entries().size(); ++i) {
            if (!archive_.entries()[i].isFolder) files_.push_back(i);
        }
    }

    size_t count() const { return files_.size(); }

    /// After the first failure nothing is written any more.
    void unpack(size_t file) {
        const size_t index = files_[file];
        try {
            const Bytes bytes = read(index);
            if (!failed_) folder_.at(archive_.entries()[index].name).write(bytes);
        } catch (...) {
            failed_ = true;
            throw;
        }
    }

private:
    Bytes read(size_t index) {
        const std::lock_guard lock(reading_);
        if (failed_) return {};
        Bytes bytes = archive_.read(index, left_);
        left_ -= bytes.size();
        return bytes;
    }

    std::mutex reading_;
    const ZipArchive archive_;
    const File folder_;
    std::vector<size_t> files_;
    size_t left_;
    std::atomic<bool> failed_ = false;
};

ExternalBundle::ExternalBundle(Ref<BundleAsset> asset, std::string root,
                               Ref<IAssetTasksFabric> tasks, Ref<text::ITextStorage> texts,
                               Ref<ILogger> logger)
    : asset_(std::move(asset)),
      root_(std::move(root)),
      tasks_(std::move(tasks)),
      texts_(std::move(texts)),
      logger_(std::move(logger)) {}

void ExternalBundle::init() {
    if (!marker().exists()) return;
    loaded_->release();
    progress_->setValue(1);
}

File ExternalBundle::marker() const {
    return allBundles().at(asset_->name() + "-" + asset_->hash());
}

File ExternalBundle::folder() const {
    return allBundles().at(asset_->name());
}

File ExternalBundle::archive() const {
    return allBundles().at(asset_->name() + ".zip");
}

Ref<IAsyncResult> ExternalBundle::startLoading() {
    if (loaded_->triggerValue()) return make<SuccessedAsyncResult>(nullptr);
    if (running_) return make<FaultedAsyncResult>(toString() + " already started");
    running_ = make<PromiseResult>();
    const Ref<PromiseResult> result = running_;
    progress_->setValue(0);

    const std::string path = format("asseets_external/%s-%s.zip", asset_->name(), asset_->hash());
    const ResourceParam param(path, ResourceType::RAW);
    const Ref<IAssetTask> task =
        tasks_->createTask({root_, path}, param.asOptional().withNoCache());
    task->progressSignal.add(this, [this](IAssetTask&, double downloaded) {
        progress_->setValue(downloaded * DOWNLOAD);
    });
    AsyncResultFromAssetsTask(task)->handle(this, [this](const Value& error, const Value& data) {
        const auto* archive = data.object<AssetData>();
        if (!error.isNone()) {
            fail(error);
        } else if (!archive) {
            fail(make<DisplayError>(data::Ui::external_resources_not_found_error_text(*texts_)));
        } else {
            unpack(archive->bytes);
        }
    });
    return result;
}

void ExternalBundle::unpack(const std::shared_ptr<const Bytes>& bytes) {
    const auto open = [bytes, hash = asset_->hash(), archive = archive(), folder = folder()] {
        if (sha256(*bytes) != hash) throw DataError("The archive isn't the one that was promised");
        archive.write(*bytes);
        return std::make_shared<Unpacking>(archive, folder, mostBytes(bytes->size()));
    };
    try {
        removeOld();
    } catch (...) {
        return finish(std::current_exception());
    }
    Jobs::start(this, open, [this](std::future<std::shared_ptr<Unpacking>> opened) {
        try {
            unpackFiles(opened.get());
        } catch (...) {
            finish(std::current_exception());
        }
    });
}

void ExternalBundle::removeOld() const {
    folder().remove();
    const std::string beginning = asset_->name() + "-";
    for (const File& each : allBundles().list()) {
        const std::string name = each.name();
        if (name.starts_with(beginning) && name.size() == beginning.size() + HASH_LENGTH) {
            each.remove();
        }
    }
}

void ExternalBundle::unpackFiles(const std::shared_ptr<Unpacking>& unpacking) {
    struct Outcome {
        size_t done = 0;
        std::exception_ptr error;
    };
    const auto outcome = std::make_shared<Outcome>();
    if (unpacking->count() == 0) finish(nullptr);
    for (size_t i = 0; i < unpacking->count(); ++i) {
        const auto unpack = [unpacking, i] { unpacking->unpack(i); };
        Jobs::start(this, unpack,
                    [this, outcome, count = unpacking->count()](std::future<void> written) {
                        try {
                            written.get();
                        } catch (...) {
                            if (!outcome->error) outcome->error = std::current_exception();
                        }
                        ++outcome->done;
                        if (!outcome->error) {
                            const auto share =
                                static_cast<double>(outcome->done) / static_cast<double>(count);
                            progress_->setValue(DOWNLOAD + (1 - DOWNLOAD) * share);
                        }
                        if (outcome->done == count) finish(outcome->error);
                    });
    }
}

void ExternalBundle::finish(std::exception_ptr error) {
    try {
        archive().remove();
        if (!error) marker().write(std::string_view());
    } catch (...) {
        error = std::current_exception();
    }
    if (!error) {
        loaded_->release();
        std::exchange(running_, nullptr)->complete();
        return;
    }
    logger_->warn("{0}", {messageOf(error)});
    uncaught::guard([&] { folder().remove(); });
    fail(make<DisplayError>(isDiskFull(error)
                                ? data::Ui::external_resources_no_disk_space_error_text(*texts_)
                                : data::Ui::external_resources_write_to_disk_error_text(*texts_)));
}

void ExternalBundle::fail(const Value& error) {
    progress_->setValue(0);
    std::exchange(running_, nullptr)->error(error);
}

void ExternalBundle::executeTask(AssetTaskProxy& proxy) {
    try {
        const File file = folder().at(proxy.url().url());
        if (!file.exists()) {
            // Without its marker the bundle is downloaded again at the next start.
            marker().remove();
            throw IllegalOperationError(format("%s not exists", file.path()));
        }
        if (proxy.params().type() == ResourceType::NATIVE_PATH) {
            proxy.setOriginTask(make<NativePatchTask>(proxy.url(), proxy.params(), file));
        } else {
            proxy.setOriginTask(make<AssetTaskFromFileImpl>(proxy.url(), proxy.params(), file));
        }
    } catch (...) {
        proxy.fail(std::current_exception());
    }
}

}  // namespace model
