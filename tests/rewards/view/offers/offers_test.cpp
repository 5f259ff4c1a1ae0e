/*
 * Checks the offers made to a player who is short of lives, from the catalogue that names them to
 * the window that shows them as cards. FakeLives supplies the amount of lives, so a test changes
 * it by hand and watches the window react. The request helper asks for the window and waits for
 * it, after which names and minutesLeft read the rows on show. For the way from a press to the
 * window's result, TestOfferItem and ShowTestOffer put in a single card whose success the test
 * decides.
 */
#include "board/model/gameLevels/level_enter_resource.h"
#include "player/model/profile/credit.h"
#include "rewards/model/offers/health_offer.h"
#include "rewards/rewards_test.h"
#include "rewards/view/offers/health_offer_view.h"

namespace view::offers {
namespace {

using namespace model::offers;

class FakeLives final : public model::gameLevels::ILevelEnterResource {
public:
    // Hands out the one shared observable, so a value set through it by a test is what the window
    // under test sees.
    ObservableValue<int>& amount() override { return *amount_; }
    Ref<model::profile::ICredit> takeCredit(int,
                                            const Ref<model::journal::IEventContext>&) override {
        return nullptr;
    }
    Ref<ISuspended> displayToPanel(Button&, Container&, assets::LocalizableTextField&) override {
        return nullptr;
    }

private:
    const Ref<ObservableValue<int>> amount_ = make<ObservableValue<int>>(0);
};

class OffersTest : public RewardsTest {
protected:
    // With closeWhenEnough the window goes by itself once lives arrive. The wait lets the window
    // come up, so callers can read its cards straight away.
    Ref<IOfferHandle> request(bool closeWhenEnough = false) {
        const auto handle = injector().get<IHealthOffer>()->request(lives_, closeWhenEnough, false);
        wait(1);
        return handle;
    }
    std::vector<ListRow*> cards() const { return find<List>("#scroll_container").rows(); }
    // Keeps the order of the rows. A row whose data is no OfferItemAsset is passed over, so the
    // result can be shorter than cards().
    Lines names() const {
        Lines shown;
        for (const ListRow* each : cards()) {
            if (const auto* item = each->data().object<OfferItemAsset>()) {
                shown.push_back(item->name());
            }
        }
        return shown;
    }
    /// The minutes of the countdown "19:58".
    int minutesLeft() const {
        // stoi stops at the colon, so "19:58" gives 19. The label is looked up in the first card,
        // so the list must not be empty and the card with the countdown must come first.
        return std::stoi(
            dynamic_cast<TextField&>(*cards()[0]->findByName("#time_lock_text")).text());
    }

    const Ref<FakeLives> lives_ = make<FakeLives>();
};

TEST_F(OffersTest, EveryOfferCanBeBuiltAndAnUnknownOneIsEmpty) {
    const auto catalogue = injector().get<IOffers>();
    for (const std::string& name : catalogue->offers()) {
        // Asking twice for a name must give the same offer, not a new one for each call.
        EXPECT_EQ(catalogue->getOffer(name), catalogue->getOffer(name));
        for (const Ref<IOfferItem>& each : catalogue->getOffer(name)->itemsView().items()) {
            // Null for items of another type, which then skip the check of the price.
            const auto plain = cast<OfferItemAsset>(each);
            EXPECT_TRUE(each->title());
            // The gifts of the day are shown as an offer, but never sold.
            if (name != "daily" && plain && plain->purchaseItem()) {
                EXPECT_TRUE(each->price()->sellable()) << plain->name();
            }
        }
    }
    // An unknown name gives an offer without items instead of null, and the last line of the log
    // must carry the name.
    EXPECT_EQ(catalogue->getOffer("no_such")->itemsView().length(), 0);
    EXPECT_NE(log_.back().find("no_such"), std::string::npos);
}

TEST_F(OffersTest, TheCountdownRunsFromLifeToLifeUntilTheyAreFull) {
    wait(3);
    scale("health").setValue(3);
    request();
    EXPECT_EQ(names(), (Lines{"health_free", "health_full", "health_unlimit2"}));
    // restPerUnit is the part of a life that comes back per minute, so its inverse is the minutes
    // for one life: 0.05 gives 20. Rounding comes before the cast, which would otherwise cut
    // 19.999 down to 19.
    const int lifeTime = static_cast<int>(std::round(1 / scale("health").restPerUnit()));
    // Some seconds have already run, so of 20 minutes the label shows 19 and a rest.
    EXPECT_EQ(minutesLeft(), lifeTime - 1);
    // The jump covers one whole life and five minutes of the next, so the countdown has begun
    // again instead of running out. With 20 minutes for a life it then reads 14.
    moveClock((lifeTime + 5) * MINUTE);
    wait(62);
    EXPECT_EQ(minutesLeft(), lifeTime - 6) << "the scale moves in whole minutes";
    // Five is the full scale: the cards that need a missing life go, and the open window must
    // follow without a new request.
    scale("health").setValue(5);
    wait(0.1);
    EXPECT_EQ(names(), Lines{"health_unlimit2"});
}

TEST_F(OffersTest, ThereIsOneWindowWhichClosesWhenItHasServed) {
    wait(3);
    const auto price = injector().get<model::profile::IStatGameEnterPrice>();
    const auto first = request();
    // While the window is open a second request gets the same handle, and its closeWhenEnough does
    // not take over: two lives leave the window standing until Back is pressed.
    EXPECT_EQ(request(true), first);
    lives_->amount().setValue(2);
    EXPECT_TRUE(windows().topWindow());
    press(Key::Back);
    EXPECT_FALSE(windows().topWindow());

    // Counted with no window open, so that after the next window has closed by itself an object it
    // left behind would show as a difference.
    const auto living = Object::living();
    // Back to none, so that the single life set below is the change that closes the window.
    lives_->amount().setValue(0);
    request(true);
    lives_->amount().setValue(1);
    wait(1);
    EXPECT_FALSE(windows().topWindow());
    EXPECT_EQ(Object::living(), living);

    request();
    // With the price of entry lowered by one no lives are needed: the open window closes, and a
    // request opens none until this change is released.
    const auto free = price->addAbsolute(-1);
    EXPECT_FALSE(windows().topWindow());
    request();
    EXPECT_FALSE(windows().topWindow());
    free->release();
    request();
    EXPECT_TRUE(windows().topWindow());
}

/// A card that is used up by a press, and succeeds when the test says so.
class TestOfferItem final : public IOfferItem, public ObservableObject {
public:
    bool enabled() const override { return true; }
    Ref<model::text::ITextItem> title() const override { return nothing_->title(); }
    Ref<model::text::ITextItem> description() const override { return title(); }
    Ref<model::displayImage::IImage> image() const override { return nothing_->image(); }
    Ref<model::price::IPrice> price() const override { return nothing_->price(); }
    OfferState* state() const override { return state_; }
    bool waitForApply() const override { return true; }
    Ref<IAsyncResult> apply() override {
        // The state is set before listeners are told, so one that reads state() gets USED. The
        // card looks used while the promise is still open.
        state_ = OfferState::USED;
        notify("state", state_);
        return outcome;
    }

    const Ref<PromiseResult> outcome = make<PromiseResult>();

private:
    // Lends its title, picture and price, so that only the state and the outcome are the test's
    // own.
    const Ref<IOfferItem> nothing_ = make<DisabledOfferItem>();
    OfferState* state_ = OfferState::CAN_BUY;
};

// Shows an OfferView with one item and writes the window's result into a Value owned by the test,
// which must outlive the command.
class ShowTestOffer final : public ShowOfferAbstract {
public:
    ShowTestOffer(Inject in, Ref<IOfferItem> item, Value* result)
        : ShowOfferAbstract(in), item_(std::move(item)), result_(result) {}

protected:
    Class offerViewClass() const override { return classOf<OfferView>(); }
    Ref<IWindow> createOffer() override {
        const auto window = injector().create<OfferView>();
        window->setListCollection(make<ViewedArrayList>(std::vector{item_}));
        return window;
    }
    void onWindowResult(const Value& result) override { *result_ = result; }

private:
    const Ref<IOfferItem> item_;
    Value* const result_;
};

TEST_F(OffersTest, ACardFollowsItsItemWhoseSuccessClosesTheWindow) {
    wait(3);
    const auto item = make<TestOfferItem>();
    Value result;
    // Makes a new command each time. The first opens the window and the next, finding it open,
    // closes it, so two calls in a row leave CLOSE as the result.
    const auto toggle = [&] {
        injector().create<ShowTestOffer>(item, &result)->execute();
        wait(1);
    };
    toggle();
    toggle();
    EXPECT_EQ(result, Value(WindowResult::CLOSE));

    toggle();
    const DisplayObject &price = find("#price"), &used = find("#used_icon");
    EXPECT_TRUE(price.visible() && !used.visible());
    tap("#offer_button");
    EXPECT_TRUE(!price.visible() && used.visible());
    EXPECT_EQ(windows().windowsList().size(), 2u) << "with the waiting line";
    // Until the promise completes, the used card and the waiting line stay up. Only after this may
    // the window close with SUCCESS.
    item->outcome->complete();
    item->onSuccess.dispatch();
    wait(2);
    EXPECT_EQ(result, Value(WindowResult::SUCCESS));
    EXPECT_FALSE(windows().topWindow());
}

}  // namespace
}  // namespace view::offers
