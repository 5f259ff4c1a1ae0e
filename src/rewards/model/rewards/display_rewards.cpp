/*
 * Shows rewards in an area and pays them, or stands in for them while the real ones aren't known.
 * Areas receive rewards one by one after being cleared, and the handle that `display` returns
 * takes them out again. The proxy remembers its areas and draws them anew when its rewards change.
 * Rewards can also be written to a JSON text and read back for showing, but such rewards can't be
 * paid.
 */
#include "rewards/model/rewards/display_rewards.h"

#include <algorithm>

#include "datafiles/model/text/live_texts.h"
#include "platform/core/encoding/json.h"
#include "screens/model/displayImage/no_image.h"
#include "utils/async/async_results.h"

namespace model::rewards {

// Any size other than these two gets the empty picture, not null, so callers can display the
// result unchecked.
Ref<IImage> JustDisplayReward::getImage(RewardImageSize* size) const {
    if (size == RewardImageSize::BANK_SET) return bankSetImage_;
    if (size == RewardImageSize::INVENTORY_ITEM) return inventoryImage_;
    return displayImage::NoImage::INSTANCE;
}

Ref<drop::IDropSourceInfo> JustDisplayReward::toDropSourceInfo() const {
    throw NotImplementsError(this, "toDropSourceInfo");
}

// Clears what the area showed before. Nothing is drawn, so the handle has nothing to undo.
Ref<ISuspended> NoDisplayReward::display(IDisplayRewardsContainer& container) {
    container.clearDisplayRewards();
    return NoSuspended::INSTANCE;
}

Ref<IAsyncResult> NoDisplayReward::give(const EventContext&, drop::IDrop&) {
    return SuccessedAsyncResult::TRUE;
}

// ---- Rewards that are replaced.

void DisplayRewardsProxy::setRewards(const Ref<IDisplayRewards>& rewards) {
    // Null is replaced here, so `rewards_` is never null and the forwarding methods need no check.
    rewards_ = rewards ? rewards : Ref<IDisplayRewards>(NoDisplayReward::INSTANCE);
    // The old entries are moved out first, because the loop adds to `shown_` while it runs.
    for (const Shown& each : std::exchange(shown_, {})) {
        // The old drawing must go before the new one is made: a handle such as that of
        // `DisplayRewardsFromString` clears the whole area and would wipe out the new rewards.
        // Areas that no longer exist aren't entered again.
        each.handle->release();
        if (each.container) shown_.push_back({each.container, rewards_->display(*each.container)});
    }
}

Ref<ISuspended> DisplayRewardsProxy::display(IDisplayRewardsContainer& container) {
    // Keeps each area in the list once. A second call for the same area releases the first drawing
    // before it draws again.
    takeOut(&container);
    shown_.push_back({&container, rewards_->display(container)});
    // Holds both sides weakly, so a handle that is kept for long keeps neither the proxy nor the
    // area alive. It finds the entry by its area, so it still works after `setRewards` has
    // exchanged the inner handle.
    return make<SuspendedWithCallback>([self = Weak(this), area = Weak(&container)] {
        if (self) self->takeOut(area.get());
    });
}

void DisplayRewardsProxy::takeOut(const IDisplayRewardsContainer* container) {
    const auto found = std::ranges::find(shown_, container,
                                         [](const Shown& each) { return each.container.get(); });
    if (found == shown_.end()) return;
    // Erasing destroys the entry, so the handle is copied beforehand. It is released last, when
    // the list is already consistent.
    const Ref<ISuspended> handle = found->handle;
    shown_.erase(found);
    handle->release();
}

// ---- Rewards as a text.

void SerializableDisplayRewards::appendDisplayReward(const Ref<IDisplayReward>& reward, bool) {
    // Only the bank picture is written. The order of the four texts must match the one in which
    // `DisplayRewardsFromString::display` unpacks them.
    const Ref<IImage> picture = reward->getImage(RewardImageSize::BANK_SET);
    rows_.push_back({reward->type()->name(), picture->deserializer(), picture->serializeToString(),
                     reward->amount()->render()});
}

// Two rewards give a list of two lists with four texts each. With none it gives an empty list,
// which reads back as no rows.
std::string SerializableDisplayRewards::toString() const {
    std::vector<Value> rows;
    for (const Row& each : rows_) rows.push_back(Value::makeList({each.begin(), each.end()}));
    return toJson(Value::makeList(rows));
}

DisplayRewardsFromString::DisplayRewardsFromString(Injector& injector, const std::string& text)
    : injector_(injector) {
    if (text.empty()) return;
    const Value rows = parseJson(text);
    if (!rows.list()) throw Error("Rewards are a list of rows, not " + text);
    for (const Value& each : rows.list()->items) {
        SerializableDisplayRewards::Row& row = rows_.emplace_back();
        // The row has a fixed size, so the length is checked before the copy, which would
        // otherwise write past its end.
        if (!each.list() || each.list()->items.size() != row.size()) {
            throw Error("A reward is a row of four texts, not " + toJson(each));
        }
        std::ranges::transform(each.list()->items, row.begin(), &Value::toText);
    }
}

Ref<ISuspended> DisplayRewardsFromString::display(IDisplayRewardsContainer& container) {
    container.clearDisplayRewards();
    for (const auto& [type, factory, source, amount] : rows_) {
        // The second picture is empty because the text holds just the bank picture. An area that
        // asks for `INVENTORY_ITEM` therefore gets no image from these rewards.
        container.appendDisplayReward(make<JustDisplayReward>(
            DisplayRewardType::parse(type),
            injector_.get<displayImage::IImageFactory>(factory)->produce(source),
            displayImage::NoImage::INSTANCE, make<text::JustText>(amount)));
    }
    return make<SuspendedWithCallback>([area = Weak(&container)] {
        if (area) area->clearDisplayRewards();
    });
}

// The text tells how rewards look, not what to pay. A proxy that holds these throws here too,
// until `setRewards` gives it real ones.
Ref<IAsyncResult> DisplayRewardsFromString::give(const EventContext&, drop::IDrop&) {
    throw NotImplementsError(this, "give");
}

int DisplayRewardsFromString::getCoinsReward(Currency*) const {
    throw NotImplementsError(this, "getCoinsReward");
}

}  // namespace model::rewards
