/*
 * Runs the cards that pay for a watched advertisement. A card is enabled while the player has a
 * use for it, its quota isn't spent and the film is available. Applying it requests the film, and
 * a success is counted, announced and then rewarded, in that order. The quota and the picture's
 * position are kept in saved variables under the item's name, while a timer of the same name
 * decides when the quota starts afresh. Subclasses decide who wants the card and what it gives.
 */
#include "rewards/model/offers/ad_offers.h"

#include "data/ui.h"
#include "level/model/gameStatistic/player_rank.h"
#include "player/model/inventory/inventory_item.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/view/screen/screen_working_status.h"
#include "services/model/variables/variables.h"
#include "utils/collections/random_wheel.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model::offers {
namespace {

// Saved keys are the item's name, a dot and one of these, as in "other_powerup_ad_B.items_gived".
// Changing the text loses what players have stored.
constexpr const char* GIVEN = "items_gived";
constexpr const char* PART = "parts";
/// From this level on a player is no beginner.
constexpr int GROWN_UP_LEVEL = 60;

class HealthAdOfferItemProvider final : public IOfferItemProvider {
public:
    explicit HealthAdOfferItemProvider(Inject in) : injector_(in.injector()) {}
    Ref<IOfferItem> createOfferItem(const Ref<OfferItemAsset>& asset,
                                    IOffersJournal& journal) override {
        return injector_.create<HealthAdOffer>(asset, journal);
    }

private:
    Injector& injector_;
};

// Serves twice for the same name: it reads the record with its list of prizes, and later makes the
// card from it. The card's reward casts the record to that type and would throw on a plain one.
class PowerupAdOfferItemProvider final : public IOfferItemProvider, public IOfferItemAssetProvider {
public:
    explicit PowerupAdOfferItemProvider(Inject in) : injector_(in.injector()) {}

    Ref<OfferItemAsset> createOfferAsset(assets::IAssetsContainer& container,
                                         XmlElement& element) override {
        return make<PowerupOfferItemAsset>(container, element);
    }
    Ref<IOfferItem> createOfferItem(const Ref<OfferItemAsset>& asset,
                                    IOffersJournal& journal) override {
        const std::string& name = asset->name();
        // The card takes any name but BEGINNERS for the other group, so unknown names have to be
        // stopped here.
        if (name != PowerupAdOffer::BEGINNERS && name != PowerupAdOffer::OTHERS) {
            return make<DisabledOfferItem>();
        }
        return injector_.create<PowerupAdOffer>(asset, journal);
    }

private:
    Injector& injector_;
};

}  // namespace

// `asset` is moved from, so the later initialisers read `asset_`. This relies on `asset_` being
// declared before them in the class.
AdOfferItem::AdOfferItem(Inject in, Ref<OfferItemAsset> asset, IOffersJournal& journal)
    : injector_(in.injector()),
      asset_(std::move(asset)),
      journal_(journal),
      state_(in.named("offers").get<variables::IVariables>()),
      cooldown_(in.get<timers::ITimers>()->getTimer(asset_->name())),
      film_(in.get<bank::IBank>()->getProduct(asset_->config().firs("productId"))) {}

// Although const, this writes: once the timer has stopped, the count goes back to 0. With a limit
// of 3, counts 0 to 2 pass, and 3 doesn't until the timer has run out.
bool AdOfferItem::countsMore() const {
    if (!cooldown_->isRunning()) state_->writeInt(key(GIVEN), 0);
    return state_->readIntDef(key(GIVEN), 0) < setting("limit");
}

bool AdOfferItem::enabled() const {
    return wanted() && countsMore() && film_->available()->triggerValue();
}

// Returns its own promise rather than the film's result, because the caller has to wait for the
// prize as well. `reward` must therefore complete or fail it.
Ref<IAsyncResult> AdOfferItem::apply() {
    const auto patience =
        data::Ui::waiting_notification_line_description_text(*injector_.get<text::ITextStorage>());
    const auto watched =
        film_->requestPurchase(injector_.get<display::IWaitingWindow>()->toSuspendable(patience));
    const auto promise = make<PromiseResult>();
    const Ref<ISuspended> busy = injector_.get<view::IScreenWorkingStatus>()->suspend(this);
    // The handler holds a reference to the card, so the card outlives a window that closes before
    // the film ends. The screen's busy mark is released first on both paths.
    watched->handle(nullptr, [self = Ref(this), promise, busy](const Value& error,
                                                               const Value& result) {
        busy->release();
        if (!error.isNone()) {
            // A SilentError shows no message, but it still fails the promise like the others.
            if (!isError<SilentError>(error)) {
                self->injector_.get<display::IErrorMessage>()->requestNoInternet(true);
            }
            return promise->error(error);
        }
        // The view is counted before listeners hear of it, so a card they ask again already
        // reports the new count and picture.
        self->count();
        self->onSuccess.dispatch();
        self->reward(result, promise);
    });
    return promise;
}

void AdOfferItem::count() {
    // Only the first view of a period starts the timer; later ones don't prolong it. A timeout of
    // "1 day" is cut at the space into 1 and "day".
    if (!cooldown_->isRunning()) {
        const std::string& timeout = asset_->config().firs("timeout");
        const size_t space = timeout.find(' ');
        cooldown_->restart(Value(timeout.substr(0, space)).toInt(),
                           IntervalUnits::parse(timeout.substr(space + 1)));
    }
    state_->writeInt(key(GIVEN), state_->readIntDef(key(GIVEN), 0) + 1);
    // The position wraps around: with a partsCount of 2 it goes 0, 1, 0. Unlike the quota, it
    // isn't reset when the timer stops.
    const int next = state_->readIntDef(key(PART), 0) + 1;
    state_->writeInt(key(PART), next < setting("partsCount") ? next : 0);
    showPart();
}

/// "ad_part_1,ad_part_2"
void AdOfferItem::showPart() {
    std::string names = asset_->config().firs("partImages");
    // Each pass cuts off one name with its comma, so position 1 leaves "ad_part_2" and shows
    // "ad_part_2.png". The last name has no comma, and then substr takes the rest.
    for (int part = state_->readIntDef(key(PART), 0); part > 0; --part) {
        names.erase(0, names.find(',') + 1);
    }
    image_->setImage(make<displayImage::JustImage>(injector_.get<IGameAssets>(),
                                                   names.substr(0, names.find(',')) + ".png"));
}

void AdOfferItem::give(const Ref<inventory::InventoryItemAsset>& item,
                       std::function<void()> landed) {
    const auto prize = make<drop::DropSourceInfoFromInventoryItem>(item, 1, make<AdsContext>());
    const auto window =
        injector_.get<drop::IDrop>()->displayDropWindow(make<AdsContext>(), {prize});
    if (landed) window->dropEffectComplete()->handle(nullptr, [landed](auto&&...) { landed(); });
}

// Completes the promise at once with the film's result, without waiting for the drop window.
void HealthAdOffer::reward(const Value& result, const Ref<IPromise>& promise) {
    journal().log(OfferType::ADS, asset().name(), "health");
    give(asset().purchaseItem());
    promise->complete(result);
}

// ---- Boosters.

PowerupAdOffer::PowerupAdOffer(Inject in, const Ref<OfferItemAsset>& asset,
                               IOffersJournal& journal)
    : AdOfferItem(in, asset, journal), level_(in.named("level")), purchases_(in), settings_(in) {}

// One order still passes, two don't. At level 59 only the beginners' card fits, at 60 only the
// other one. A record without a purchaseItem, or with a locked one, isn't offered.
bool PowerupAdOffer::wanted() const {
    if (purchases_->ordersAmount().value() > 1) return false;
    if ((level_->value() < GROWN_UP_LEVEL) != forBeginners()) return false;
    const auto goods = asset().purchaseItem();
    return goods && !goods->itemInstance()->locked();
}

// Asking also starts or ends the loading of the film. The test leaves out whether the film is
// available, since the card must ask for a film precisely when there is none yet. `loading_` keeps
// repeated calls from taking a second hold.
bool PowerupAdOffer::enabled() const {
    const bool usable = wanted() && countsMore();
    if (usable && !loading_) {
        loading_ = film().forceToAvailable()->suspend(const_cast<PowerupAdOffer*>(this));
    } else if (!usable && loading_) {
        // The member is emptied before the release, so a call that comes back here meanwhile finds
        // no hold to release again.
        std::exchange(loading_, nullptr)->release();
    }
    return AdOfferItem::enabled();
}

void PowerupAdOffer::reward(const Value&, const Ref<IPromise>& promise) {
    const auto& prizes = dynamic_cast<const PowerupOfferItemAsset&>(asset()).randomItems->list();
    // The wheel draws one prize, weighted by its chance.
    const auto drawn = RandomWheel(prizes, [](const Ref<assets::RandomItemAsset>& each, size_t) {
                           return each->chance();
                       }).takeObject();
    if (!drawn) return promise->error(format("%s has no prize", asset().name()));
    const auto item = drawn->item<inventory::InventoryItemAssetsList>();
    if (forBeginners()) forceRank();
    // The promise waits until the item has landed, and then carries the item instead of the film's
    // result.
    give(item, [promise, item] { promise->complete(item); });
    journal().log(OfferType::ADS, asset().name(), drawn->name());
}

// Alternates between two ranks across calls: the first sets 2 and stores 3, the next sets 3 and
// stores 2.
void PowerupAdOffer::forceRank() {
    constexpr const char* key = "adForcedRank";
    const int rank = settings_->readIntDef(key, 2);
    injector().get<gameStatistic::IPlayerRank>()->setRank(
        gameLevels::LevelId(static_cast<int>(level_->value())), rank);
    settings_->writeInt(key, rank == 2 ? 3 : 2);
}

// The booster needs both mappings, one for reading its record and one for making its card. Health
// has only the second, so its record stays a plain OfferItemAsset.
void AdOffersConfig::configure() {
    map<IOfferItemProvider>("health_ad_offer").toType<HealthAdOfferItemProvider>();
    map<IOfferItemProvider>("powerup_ad_offer").toSingleton<PowerupAdOfferItemProvider>();
    map<IOfferItemAssetProvider>("powerup_ad_offer").toSingleton<PowerupAdOfferItemProvider>();
}

}  // namespace model::offers
