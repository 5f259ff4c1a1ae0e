/*
 * Turns a gift's type and the server's data into an object whose execute gives the player what is
 * in it. createGiftData picks the class, and the injector builds it with the services that it
 * needs. The types that depend on the server's data share DataOfServer, which parses JSON text
 * once, at construction. The fields are read when execute runs, so a missing one shows up then and
 * not at creation.
 */
#include "social/model/gifts/gift_data.h"

#include "platform/core/encoding/json.h"
#include "platform/core/logger.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/profile.h"
#include "rewards/model/offersDaily/daily.h"
#include "rewards/model/offersDiscount/discounts.h"
#include "utils/errors.h"

namespace model::gifts {
namespace {

using profile::Currency;

/// A gift that is nothing without what the server says about it.
class DataOfServer : public IData {
public:
    // The data may come as JSON text or as a value already parsed; the latter is kept as it is.
    DataOfServer(Ref<GiftTypeAsset> asset, const Value& data)
        : IData(std::move(asset)), data_(data.isText() ? parseJson(data.toText()) : data) {}

protected:
    const Value& data() const { return data_; }
    /// A missing field is an error.
    Value field(const char* name) const {
        // Data that isn't a record counts as having no fields, so it ends in the same NoMatchError
        // as a missing field.
        const Value found = data_.record() ? data_.record()->get(name) : Value();
        if (found.isNone()) throw NoMatchError("The gift has no " + std::string(name));
        return found;
    }

private:
    const Value data_;
};

class Health final : public IData {
public:
    Health(Inject in, Ref<GiftTypeAsset> asset, const Value&)
        : IData(std::move(asset)), lives_(in.named("health")) {}

    // With 4 lives of 5 the gift can be used and makes it 5; with 5 of 5 it can't. execute doesn't
    // check the maximum itself, so canExecute has to be asked first.
    bool canExecute() const override { return lives_->value() < lives_->max(); }
    void execute() override { lives_->setValue(lives_->value() + 1); }

private:
    Ref<profile::IProfilePropertyScale> lives_;
};

class Offer final : public DataOfServer {
public:
    Offer(Inject in, Ref<GiftTypeAsset> asset, const Value& data)
        : DataOfServer(std::move(asset), data), logger_(in), assets_(in), discounts_(in) {}

    void execute() override {
        // Both fields are read before anything is decided, so a gift that lacks either one throws
        // before a discount is activated.
        const std::string discount = field("discount").toText();
        const Date expires(field("expires").toNumber());
        // The comparison is strict: at the very moment of expiry the offer still counts.
        if (Date::now() > expires) {
            logger_->info("Offer {0} expired {1}", {discount, expires});
        } else if (!assets_->hasAsset(discount)) {
            logger_->warn("Offer not found  {0}", {discount});
        } else {
            discounts_->activate(assets_->getAsset(discount));
        }
    }

private:
    Ref<ILogger> logger_;
    Ref<offersDiscount::DiscountAssetsList> assets_;
    Ref<offersDiscount::IDiscounts> discounts_;
};

class DailyBonus final : public DataOfServer {
public:
    DailyBonus(Inject in, Ref<GiftTypeAsset> asset, const Value& data)
        : DataOfServer(std::move(asset), data), daily_(in) {}

    void execute() override { daily_->giveDaily(field("order").toInt()); }

private:
    const Later<offersDaily::IDaily> daily_;
};

class RewardContext final : public journal::IEventContext {
public:
    RewardContext() : IEventContext("rewardsGift") {}
};

class Reward final : public DataOfServer {
public:
    Reward(Inject in, Ref<GiftTypeAsset> asset, const Value& data)
        : DataOfServer(std::move(asset), data),
          logger_(in),
          profile_(in),
          assets_(in),
          inventory_(in) {}

    void execute() override {
        // One context is shared by all the coins and items of this gift, so that they are booked
        // under the same event.
        const auto context = make<RewardContext>();
        const std::vector<Value> amounts = list("coins");
        for (Currency* each : Currency::getList()) {
            // A currency's order is its place in the list. With [100, 0, -5], the currency of
            // order 0 gains 100, that of order 1 stays as it is, and that of order 2 loses up to
            // 5. Currencies beyond the end of a shorter list are left alone.
            const auto place = static_cast<size_t>(each->order());
            if (place < amounts.size()) pay(each, amounts[place].toInt(), context);
        }
        for (const Value& each : list("items")) give(each.toText(), context);
    }

private:
    /// One of the two lists of a reward. A missing one is empty, so that the other one is given all
    /// the same.
    std::vector<Value> list(const char* name) const {
        const Value found = data().record() ? data().record()->get(name) : Value();
        return found.list() ? found.list()->items : std::vector<Value>();
    }
    void pay(Currency* currency, int amount, const Ref<journal::IEventContext>& context) const {
        const Ref<profile::ICoins>& coins = profile_->coins(currency);
        // A positive amount is given, a negative one is taken, and zero does neither. With a
        // balance of 30, an amount of -50 takes 30. The amount is widened to 64 bits before the
        // sign is turned, because the lowest int has no positive counterpart.
        if (amount > 0) coins->give(amount, context);
        // A debt is never larger than what there is.
        if (amount < 0) coins->take(std::min(-int64_t{amount}, int64_t{coins->amount()}), context);
    }
    void give(const std::string& item, const Ref<journal::IEventContext>& context) const {
        if (item.empty()) return;
        // An unknown item is logged and passed over, so the rest of the list is still given.
        if (!assets_->hasAsset(item)) return logger_->warn("item {0} not found", {item});
        inventory_->getItem(*assets_->getAsset(item))->give(1, context);
    }

    Ref<ILogger> logger_;
    Ref<profile::IProfile> profile_;
    Ref<inventory::InventoryItemAssetsList> assets_;
    Ref<inventory::IInventory> inventory_;
};

template <class Data>
Ref<IData> create(Injector& injector, const Ref<GiftTypeAsset>& asset, const Value& data) {
    // The asset and the data follow the injected argument, so each Data class needs a constructor
    // with its parameters in that order.
    return injector.create<Data>(asset, data);
}

}  // namespace

Ref<IData> createGiftData(Injector& injector, const GiftType& type, const Value& data) {
    const Ref<GiftTypeAsset> asset = injector.get<GiftTypeAssetsList>()->getAsset(type.name());
    // Types are compared by address, so the caller has to pass one of the shared GiftType objects
    // and not a copy. Whatever matches none of the three becomes a Reward, so a new type with a
    // behaviour of its own needs a branch here.
    if (&type == GiftType::HEALTH) return create<Health>(injector, asset, data);
    if (&type == GiftType::OFFER) return create<Offer>(injector, asset, data);
    if (&type == GiftType::DAILY_BONYS) return create<DailyBonus>(injector, asset, data);
    return create<Reward>(injector, asset, data);
}

}  // namespace model::gifts
