#include "analytics/model/journalMobile/file_cache.h"

#include <algorithm>
#include <utility>

#include "platform/core/encoding/amf3.h"
#include "platform/core/time.h"
#include "platform/system/jobs.h"

namespace model::journalMobile {
namespace {

constexpr int32_t FORMAT = 1;

}  // namespace

FileCache::FileCache(const std::string& name, const assets::PlatformConnectionType& platform,
                     Ref<ILogger> logger)
    : FileCache(File::storage().at(platform.name()), name, std::move(logger)) {}

void FileCache::init() {
    try {
        files_.read([this](BytesReader* input) {
            if (input) read(*input);
        });
    } catch (const Error& error) {
        logger_->warn("Read file error {0}", {error.message()});
    }
}

void FileCache::read(BytesReader& input) {
    input.readInt();  // the format
    const Value stored = readAmf3(input);
    if (!stored.list()) throw DataError("not a list");
    JournalItems items;
    for (const Value& each : stored.list()->items) {
        const ValueRecord* item = each.record();
        ValueRecord* body = item ? item->get("body").record() : nullptr;
        if (!body) throw DataError("not an item");
        items.push_back(make<JournalItem>(item->get("target").toText(), body));
    }
    items_ = std::move(items);
}

void FileCache::push(std::string target, Ref<ValueRecord> body) {
    items_.push_back(make<JournalItem>(std::move(target), std::move(body)));
    save();
}

JournalItems FileCache::recieve(int amount) const {
    return {items_.begin(), items_.begin() + std::min(amount, size())};
}

void FileCache::remove(const JournalItems& slice) {
    std::erase_if(items_, [&](const auto& each) { return std::ranges::count(slice, each) > 0; });
    save();
}

Bytes FileCache::content() const {
    std::vector<Value> items;
    for (const Ref<IJournalItem>& each : items_) {
        items.push_back(Value::makeRecord({{"target", each->target}, {"body", each->body}}));
    }
    BytesWriter output;
    output.writeInt(FORMAT);
    writeAmf3(output, Value::makeList(std::move(items)));
    return output.take();
}

/// All changes of one turn go to the disk together, and the game doesn't wait for it.
void FileCache::save() {
    if (std::exchange(changed_, true) || writing_) return;
    Timers::once(this, 0, [this] { write(); });
}

void FileCache::write() {
    changed_ = false;
    writing_ = true;
    Jobs::start(
        this,
        [target = files_.startWrite(), bytes = content()] {
            target.buffer.write(bytes);
            target.marker.write(Bytes{target.index});
        },
        [this](std::future<void> done) {
            writing_ = false;
            // What the disk has refused goes along with the next change.
            files_.endWrite([&] { done.get(); });
            if (changed_) write();
        });
}

void FileCache::onDestroy() {
    if (!changed_) return;
    // Nobody hears any more how the write has ended that is under way.
    Jobs::finish();
    if (writing_) files_.revertInMemory();
    files_.write([this](BytesWriter& output) { output.writeBytes(content()); });
}

}  // namespace model::journalMobile
