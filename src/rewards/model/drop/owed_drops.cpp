/*
 * Keeps the rewards that are won but not yet paid, in memory and, for those with a claim, as JSON
 * among the player's variables. `owe` wraps a reward in a `Debt` and saves the list; the wrapper's
 * `apply` comes back to `pay`, which strikes the debt off, saves and gives the reward in one
 * transaction. At the start the saved rows become debts again, with a `LeftOver` as their reward,
 * and go through the same `pay` once the profile is ready.
 */
#include "rewards/model/drop/owed_drops.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "player/model/profile/profile_data.h"
#include "screens/model/displayImage/no_image.h"
#include "services/model/variables/variables.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::drop {
namespace {

const std::string CLAIMS_KEY = "claims";

}  // namespace

/// A reward that looks as it did, and is paid through the list.
class OwedDrops::Debt final : public IDropSourceInfo {
public:
    Debt(OwedDrops* list, Ref<IDropSourceInfo> owed, EventContext why, bool fromBefore = false)
        : reward(std::move(owed)), context(std::move(why)), leftOver(fromBefore), list_(list) {}

    Ref<IImage> image() const override { return reward->image(); }
    std::string dropName() const override { return reward->dropName(); }
    bool importan() const override { return reward->importan(); }
    std::string dropTarget() const override { return reward->dropTarget(); }
    int priority() const override { return reward->priority(); }
    std::optional<DropClaim> claim() const override { return reward->claim(); }

    /// While the game is being taken down it stays owed.
    void apply(const EventContext& given) override {
        if (list_) list_->pay(this, given);
    }

    const Ref<IDropSourceInfo> reward;
    const EventContext context;
    const bool leftOver;

private:
    // Weak, because the list owns its debts and a strong reference back would keep both alive for
    // ever.
    const Weak<OwedDrops> list_;
};

/// A reward of an earlier run, of which only its claim is known.
class OwedDrops::LeftOver final : public IDropSourceInfo {
public:
    LeftOver(Injector& injector, DropClaim claim) : injector_(injector), claim_(std::move(claim)) {}

    Ref<IImage> image() const override { return displayImage::NoImage::INSTANCE; }
    std::string dropName() const override { return claim_.name; }
    std::string dropTarget() const override { return {}; }
    std::optional<DropClaim> claim() const override { return claim_; }
    void apply(const EventContext& context) override {
        injector_.get<IDropClaimPayer>(claim_.kind)->pay(claim_, context);
    }

private:
    Injector& injector_;
    const DropClaim claim_;
};

OwedDrops::OwedDrops(Inject in)
    : injector_(in.injector()), logger_(in), storage_(in), variables_(in.named(VARIABLES_GROUP)) {}

void OwedDrops::init() {
    // Read before the callback below is set up, so that the left-overs are in the list whenever it
    // runs.
    readLeftOvers();
    // By then everybody listens who counts what the player gets.
    onTriggered(this, injector_.get<profile::IProfileData>()->readyStatus(),
                [this] { payEarly([](const Debt& each) { return each.leftOver; }); });

    const auto active = injector_.get<platform::IApplicationActiveStatus>();
    active->triggerSignal().add(this, [this](ITrigger& inFront) {
        if (!inFront.triggerValue()) payEarly([](const Debt& each) { return !each.claim(); });
    });
}

Ref<IDropSourceInfo> OwedDrops::owe(const Ref<IDropSourceInfo>& info, const EventContext& context) {
    // A debt wrapped again would be saved as two rows with the same claim, and both would be paid
    // after a restart.
    if (cast<Debt>(info)) return info;
    debts_.push_back(make<Debt>(this, info, context));
    save();
    return debts_.back();
}

void OwedDrops::pay(const Ref<Debt>& debt, const EventContext& context) {
    // A debt leaves the list once, so a picture that lands after `payEarly` has paid finds nothing
    // here and gives no second reward.
    if (std::erase(debts_, debt) == 0) return;
    const auto together = storage_->beginTransaction(this);
    const Finally commit([&] { together->release(); });
    // Saved within the transaction on purpose: outside it, a crash between this and the reward
    // could store one without the other.
    save();
    debt->reward->apply(context);
}

void OwedDrops::payEarly(bool (*filter)(const Debt&)) {
    // Goes through a copy, since `pay` erases from the list.
    for (const Ref<Debt>& each : std::vector(debts_)) {
        if (!filter(*each)) continue;
        try {
            pay(each, each->context);
        } catch (const Error& error) {
            // An item that the game no longer has mustn't keep the others, or the start, back.
            logger_->warn("The reward {0} can't be paid: {1}", {each->dropName(), error.what()});
        }
    }
}

// Writes the whole list anew. A debt of 3 of the item "powerup_bomb" becomes a row with kind
// "item", name "powerup_bomb" and amount 3, plus the name and arguments of its context. Left-overs
// that are still unpaid have a claim too, so they are written again and not lost when a new reward
// is owed first.
void OwedDrops::save() {
    std::vector<Value> rows;
    for (const Ref<Debt>& each : debts_) {
        const std::optional<DropClaim> claim = each->claim();
        if (!claim) continue;
        rows.push_back(Value::makeRecord({{"kind", claim->kind},
                                          {"name", claim->name},
                                          {"amount", claim->amount},
                                          {"context", each->context->name()},
                                          {"args", each->context->args()}}));
    }
    variables_->write(CLAIMS_KEY, rows.empty() ? Value() : toJson(Value::makeList(rows)));
}

void OwedDrops::readLeftOvers() {
    Value rows;
    try {
        rows = parseJson(variables_->readStringDef(CLAIMS_KEY, "[]"));
    } catch (const Error& error) {
        logger_->warn("The list of owed rewards is damaged: {0}", {error.what()});
    }
    // After a failed parse `rows` is still an empty value and no list, so a damaged text adds no
    // debts and doesn't stop the start.
    if (!rows.list()) return;
    for (const Value& each : rows.list()->items) {
        const ValueRecord* row = each.record();
        if (!row) continue;
        const DropClaim claim{row->get("kind").toText(), row->get("name").toText(),
                              row->get("amount").toInt()};
        const ValueRecord* args = row->get("args").record();
        const auto context =
            make<journal::IEventContext>(row->get("context").toText(),
                                         args ? args->fields() : std::vector<ValueRecord::Field>());
        // The last argument marks it as a left-over, which is how the filter in `init` tells it
        // from a reward won in this run.
        debts_.push_back(make<Debt>(this, make<LeftOver>(injector_, claim), context, true));
    }
}

}  // namespace model::drop
