/*
 * Checks offers that give the player something for watching a film. A fake bank product stands in
 * for the advertisement, and its fields let a test decide whether a film is loaded and how
 * watching it ends. The offers find the product through the bank's request, take a purchase from
 * it and pay the reward, and the tests compare the player's lives and boosters before and after.
 */
#include "rewards/model/offers/ad_offers.h"

#include "datafiles/model/text/live_texts.h"
#include "level/model/gameStatistic/player_rank.h"
#include "rewards/model/offers/offers.h"
#include "rewards/rewards_test.h"
#include "screens/model/displayImage/no_image.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"

namespace model::offers {
namespace {

/// What an advertising service would sell: a purchase is a film that is watched.
class Film final : public bank::IBankProduct {
public:
    std::string bankId() const override { return "films"; }
    std::string productId() const override { return "advertisement"; }
    bank::BankTag* tag() const override { return bank::BankTag::BASIC; }
    bool inCategory(const bank::BankItemCategory* category) const override {
        return category == bank::BankItemCategory::HIDDEN;
    }
    Ref<text::ITextItem> title() const override { return text_; }
    Ref<text::ITextItem> description() const override { return text_; }
    Ref<text::ITextItem> price() const override { return text_; }
    Ref<text::ITextItem> currency() const override { return text_; }
    Ref<displayImage::IImage> image() const override { return displayImage::NoImage::INSTANCE; }
    bank::VirtualPrice virtualPrice() const override { return bank::VirtualPrice("1 ads"); }
    Ref<rewards::IDisplayRewards> displayRewards() const override {
        return rewards::NoDisplayReward::INSTANCE;
    }
    Ref<ITrigger> available() const override { return loaded; }
    int subscriptionDuration() const override { return 0; }
    int subscriptionBonus() const override { return 0; }
    std::string filter() const override { return {}; }
    // An offer that wants a film ahead of time suspends this, so the trigger tells a test whether
    // any offer is asking for one.
    Ref<ISuspendable> forceToAvailable() const override { return wanted; }
    // The outcome is read at the moment of the purchase, so a test can replace it between two
    // films.
    Ref<IAsyncResult> requestPurchase(const Ref<ISuspendable>&) override { return outcome; }

    const Ref<Trigger> loaded = make<Trigger>(true);
    const Ref<SuspendedTrigger> wanted = make<SuspendedTrigger>(true);
    Ref<IAsyncResult> outcome = SuccessedAsyncResult::TRUE;

private:
    const Ref<text::ITextItem> text_ = make<text::JustText>("film");
};

class AdOffersTest : public RewardsTest {
protected:
    void SetUp() override {
        // This has to be set before the base class sets up, which is where the injector gets
        // prepared. The film is captured by itself, so the handler that stays in the injector
        // doesn't depend on the test object.
        prepare_ = [film = film_](Injector& injector) {
            injector.ensure<bank::NtfRequestBankProducts>();
            injector.get<bank::NtfRequestBankProducts>()->add(
                nullptr, [film](bank::IBankProductsRequest& request) {
                    // The request may ask for certain products only, so the film is added just
                    // when its id passes.
                    if (request.filter(film->productId())) request.addItem(film);
                });
        };
        RewardsTest::SetUp();
        arriveHome();
    }

    // An offer may hold cards of several types; those that aren't of the wanted type are skipped,
    // and the order of the rest is kept.
    template <class Card>
    std::vector<Ref<Card>> cards(const char* offer) const {
        std::vector<Ref<Card>> found;
        for (const auto& each : injector().get<IOffers>()->getOffer(offer)->itemsView().items()) {
            if (const auto card = cast<Card>(each)) found.push_back(card);
        }
        return found;
    }
    /// Watches, takes what there is, and returns how it ended.
    std::string watch(IOfferItem& card) {
        // The handler shares the string, so it stays valid even if the purchase ends after this
        // method has returned. An empty result then means that it hadn't ended in time.
        const auto ended = std::make_shared<std::string>();
        card.apply()->handle(&profile(), [ended](const Value& error, const Value&) {
            *ended = error.isNone() ? "done" : error.toText();
        });
        wait(1);
        // The taps take the player through the windows that show the reward. Four at most, so a
        // window that won't close can't hang the test.
        for (int tap = 0; tap < 4 && windows().topWindow(); ++tap) tapAt({200, 200});
        wait(3);
        return *ended;
    }

    const Ref<Film> film_ = make<Film>();
};

TEST_F(AdOffersTest, AFilmBringsALifeToWhoHasNoneAndThreeCountInFourHours) {
    const auto card = cards<HealthAdOffer>(data::Offers::health).at(0);
    EXPECT_FALSE(card->enabled()) << "he has lives";
    // Lives are emptied before each film, since the card is offered only at zero. After the third
    // film zero is no longer enough, until four hours have passed.
    for (int films = 0; films < 3; ++films) {
        scale("health").setValue(0);
        EXPECT_TRUE(card->enabled()) << films;
        EXPECT_EQ(watch(*card), "done");
        EXPECT_EQ(scale("health").value(), 1);
    }
    scale("health").setValue(0);
    EXPECT_FALSE(card->enabled());
    moveClock(4 * 60 * MINUTE);
    wait(2);
    scale("health").setValue(0);
    EXPECT_TRUE(card->enabled());
    // Even with no lives left and films to spare, the card needs a film that is loaded.
    film_->loaded->setTriggerValue(false);
    EXPECT_FALSE(card->enabled());
}

TEST_F(AdOffersTest, ABoosterComesBeforeALevelAndMakesItKinderForBeginners) {
    const auto all = cards<PowerupAdOffer>(data::Offers::powerup_ad);
    // The two cards serve different stages of the game: the first is open at level 30 and the
    // second at level 60, never both at once in this test.
    ASSERT_EQ(all.size(), 2u);
    EXPECT_FALSE(all[0]->enabled()) << "he knows no boosters yet";
    scale("level").setValue(30);
    EXPECT_TRUE(all[0]->enabled());
    EXPECT_FALSE(all[1]->enabled());
    EXPECT_TRUE(film_->wanted->triggerValue()) << "a film is loaded ahead";

    const auto boosters = [this] {
        return amountOf("powerup_bomb") + amountOf("powerup_blender") +
               amountOf("powerup_bombblender");
    };
    const int before = boosters();
    const auto ranks = injector().get<gameStatistic::IPlayerRank>();
    // Each film raises the rank for the coming level by one, so the two turns give 2 and then 3.
    for (const int rank : {2, 3}) {
        EXPECT_EQ(watch(*all[0]), "done");
        EXPECT_EQ(ranks->getRank(gameLevels::LevelId(30)), rank);
    }
    // Which booster comes is left open, so only the sum of the three kinds is compared.
    EXPECT_EQ(boosters(), before + 2);

    scale("level").setValue(60);
    EXPECT_FALSE(all[0]->enabled());
    EXPECT_TRUE(all[1]->enabled());
    // Two orders close the card, and with it the wish for a loaded film goes away.
    injector().get<billing::IBillingStatistic>()->ordersAmount().setValue(2);
    EXPECT_FALSE(all[1]->enabled()) << "who buys needs no films";
    EXPECT_FALSE(film_->wanted->triggerValue());
}

TEST_F(AdOffersTest, AFilmThatWasLeftGivesNothing) {
    scale("health").setValue(0);
    const auto card = cards<HealthAdOffer>(data::Offers::health).at(0);
    // A film that the player left and one that failed both hand their own text on to the caller.
    // Neither gives a life, and neither uses up the card.
    film_->outcome = make<FaultedAsyncResult>(errorValue(SilentError("left")));
    EXPECT_EQ(watch(*card), "left");
    film_->outcome = make<FaultedAsyncResult>("no connection");
    EXPECT_EQ(watch(*card), "no connection");
    EXPECT_EQ(scale("health").value(), 0);
    EXPECT_TRUE(card->enabled());
}

}  // namespace
}  // namespace model::offers
