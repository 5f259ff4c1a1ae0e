/*
 * Keeps the list in memory and mirrors it to disk in the background. A change only marks the list;
 * a later write takes the encoded items on this thread and leaves the joining and writing to a
 * job. A sender takes a slice from the front and hands it back through remove or refuse, which
 * also set how long the next slice may be.
 */
#include "analytics/model/journalMobile/file_cache.h"

#include <algorithm>
#include <utility>

#include "platform/core/encoding/amf3.h"
#include "platform/core/time.h"
#include "platform/system/jobs.h"

namespace model::journalMobile {
namespace {

constexpr int32_t FORMAT = 1;

Bytes write(const std::string& target, const Ref<ValueRecord>& body) {
    BytesWriter output;
    writeAmf3(output, Value::makeRecord({{"target", target}, {"body", body}}));
    return output.take();
}

Bytes fileOf(const std::vector<std::shared_ptr<const Bytes>>& items) {
    BytesWriter output;
    output.writeInt(FORMAT);
    writeAmf3List(output, items);
    return output.take();
}

}  // namespace

// The record is encoded once, here. A field set on it afterwards would be sent in this run but be
// lacking in the file. `written` is made from the two members above it, so it must stay declared
// after them.
JournalItem::JournalItem(std::string kind, Ref<ValueRecord> fields)
    : target(std::move(kind)),
      body(std::move(fields)),
      written(std::make_shared<const Bytes>(write(target, body))) {}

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
    // Replaced only when each entry has proved good, so a broken file doesn't leave half a list.
    items_ = std::move(items);
}

void FileCache::push(std::string target, Ref<ValueRecord> body) {
    items_.push_back(make<JournalItem>(std::move(target), std::move(body)));
    save();
}

JournalItems FileCache::recieve() const {
    const auto count = static_cast<std::ptrdiff_t>(std::min(most_, items_.size()));
    return {items_.begin(), items_.begin() + count};
}

// The slice must not be empty. A bad item among 50 is reached by slices of 50, 25, 12, 6, 3 and 1,
// each refused three times: 18 refusals until it goes.
void FileCache::refuse(const JournalItems& slice) {
    constexpr int patience = 3;
    if (++refusals_ < patience) return;
    refusals_ = 0;
    // Half of the slice, not of the limit: with 10 items waiting and a limit of 50, half the limit
    // would send the same 10 again.
    most_ = std::max(slice.size() / 2, size_t{1});
    if (slice.size() > 1) return;
    logger_->warn("A record is left out, which is always refused: {0}", {slice.front()->target});
    remove(slice);
}

void FileCache::remove(const JournalItems& slice) {
    refusals_ = 0;
    // Delivery lets the slices grow back: 1, 2, 4 and so on to 32, then 50.
    most_ = std::min(2 * most_, MOST);
    std::erase_if(items_, [&](const auto& each) { return std::ranges::count(slice, each) > 0; });
    save();
}

std::vector<std::shared_ptr<const Bytes>> FileCache::written() const {
    std::vector<std::shared_ptr<const Bytes>> items;
    for (const Ref<IJournalItem>& each : items_) items.push_back(each->written);
    return items;
}

/// All changes of one turn go to the disk together, and the game doesn't wait for it.
void FileCache::save() {
    // The mark is set even while a write is under way, as its end looks for it. If it was set
    // before, a write is already due.
    if (std::exchange(changed_, true) || writing_) return;
    Timers::once(this, 0, [this] { write(); });
}

void FileCache::write() {
    // Cleared before the items are gathered, so that a change made during the job counts as new.
    changed_ = false;
    writing_ = true;
    Jobs::start(
        this,
        [target = files_.startWrite(), items = written()] {
            target.buffer.write(fileOf(items));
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
    files_.write([this](BytesWriter& output) { output.writeBytes(fileOf(written())); });
}

}  // namespace model::journalMobile
