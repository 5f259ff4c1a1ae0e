/*
 * Loads a data file as raw bytes through the game's loader and passes its text to a callback. The
 * callback is moved out of its field before use, so it runs at most once, and a release beforehand
 * silences it. Absent bytes arrive as null, an empty file as an empty string.
 */
#include "services/model/data/data_files.h"

#include "utils/workflow/owner.h"

namespace model {
namespace {

class Loading final : public ISuspended {
public:
    using Done = std::function<void(const std::string* content)>;

    Loading(Ref<IRawResourceItem> file, Object* owner, Done done)
        : file_(std::move(file)), owner_(owner), done_(std::move(done)) {}
    void init() override {
        file_->addCompleteHandler(nullptr, [self = Ref(this)] { self->finish(); });
    }
    void release() override {
        done_ = nullptr;
        file_->release();
    }

private:
    void finish() {
        const Done done = std::exchange(done_, nullptr);
        if (!done) return;
        const std::shared_ptr<const Bytes> bytes = file_->rawData();
        file_->release();
        if (!owner_.isThere()) return;
        // The callback gets a pointer to this local string, so it must copy whatever it keeps
        // beyond the call.
        const std::string content(bytes ? textOf(*bytes) : "");
        done(bytes ? &content : nullptr);
    }

    Ref<IRawResourceItem> file_;
    Owner owner_;
    Done done_;
};

}  // namespace

Ref<ISuspended> DataFiles::load(Object* owner, const std::string& path, Loading::Done done) {
    // A library need not have every language, and a change of language must not call the clouds.
    const ResourceParam file =
        loader_->assets().xmlDataFile(path).type(ResourceType::RAW).asOptional().asBackground();
    return make<Loading>(loader_->getResourceItem<IRawResourceItem>(file), owner, std::move(done));
}

}  // namespace model
