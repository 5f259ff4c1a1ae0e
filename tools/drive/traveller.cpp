/*
 * Plays the game on its own, one step for each call of `act`: lessons and dialogs first, then the
 * level, then an open window, then life at home. Most steps answer true when they have used the
 * turn and false to let the next one try. `done_` holds the chores of the day, which a level or
 * the end of a visit clears. What the windows tell, such as the price of the next place or of a
 * wanted thing, is remembered and later decides what he buys and where he goes.
 */
#include "traveller.h"

#include <algorithm>
#include <utility>

#include "cauldron/view/inventoryRecipes/recipes_window.h"
#include "game.h"
#include "home/assets/ui/hidden_object.h"
#include "home/model/location/current_location.h"
#include "home/view/bush/bush_view.h"
#include "home/view/decor/decor_view.h"
#include "home/view/home/food_board_item_view.h"
#include "home/view/home/home_view.h"
#include "home/view/location/choose_interior_window_view.h"
#include "home/view/location/locked_location_window_view.h"
#include "level/view/gameWindows/game_enter_powerup_view.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "level/view/gameWindows/game_pause_window_view.h"
#include "match3/steps/game_steps_counter.h"
#include "pet.h"
#include "pet/model/character/character_present.h"
#include "pet/view/characterColor/amulet_color_view.h"
#include "pet/view/pomki/pomki_view.h"
#include "platform/controls/scroller.h"
#include "platform/display/text_field.h"
#include "platform/system/application.h"
#include "rewards/view/offers/health_offer_view.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_cards.h"
#include "shop/view/store/store_view.h"
#include "sight.h"
#include "social/view/friends/friends_window.h"
#include "story/model/questTasks/social_tasks.h"
#include "story/view/questsEvents/events_window_view.h"
#include "ui/game_enter_window.h"
#include "ui/game_enter_window_powerup.h"

using view::IWindow;

namespace {

/// So often he tries a thing that doesn't answer.
constexpr int PATIENCE = 10;
/// After so many moves he leaves a level that he doesn't want to win.
constexpr int MOVES_OF_LOST_GAME = 5;
/// With so many nuts to spare he buys boosters.
constexpr int RICH = 1500;

template <class Kind>
bool is(IWindow& window) {
    return dynamic_cast<Kind*>(&window) != nullptr;
}

}  // namespace

// Takes at most one step, so the screen is read afresh before the next. The `||` serves for its
// order alone: it stops at the first that has done something.
void Traveller::act() {
    Injector& game = player_.injector();
    if (!game.get<model::display::IClounds>()->clearStatus()->triggerValue()) return;
    scenario_.look();
    if (pupil_.readDialog()) return;
    if (pupil_.obey()) return tell("did as he was shown");
    if (pupil_.makeShownMove()) return;
    playLevel() || answerWindow() || liveAtHome();
}

void Traveller::putAway() {
    // Read before `visits_++`, because `visit` goes by that counter: these are the hours after the
    // visit that ends now.
    const double hours = visit().hours;
    // Visits take turns: after visit 0 he only leaves the game, after visit 1 he closes it, and so
    // on.
    const bool isClosed = visits_++ % 2 == 1;
    tell(utils::format(isClosed ? "closed the game for %.1f hours" : "left the game for %.1f hours",
                       hours));
    if (isClosed) {
        restartGame(scenario_, hours);
        player_.waitForProfile();
    } else {
        Application& application = scenario_.display().application();
        // The hours pass while the application is inactive, so it meets them as a game that comes
        // back from the background.
        application.setActive(false);
        scenario_.wait(0.1);
        passHours(hours);
        application.setActive(true);
        scenario_.wait(1);
    }
    isBack_ = isCurious_ = true;
    levels_ = 0;
    newDay();
}

const Habits::Visit& Traveller::visit() const {
    // The list is gone through in a circle: with 3 visits, number 4 is entry 1. It must not be
    // empty.
    return habits_.visits[size_t(visits_) % habits_.visits.size()];
}

// A day ends with a level as well as with a visit, since `playLevel` calls this too. It opens all
// chores again and gives back the patience and the purchases.
void Traveller::newDay() {
    done_.clear();
    waited_ = bought_ = 0;
}

// ---- On the way.

bool Traveller::playLevel() {
    if (!player_.injector().has<view::games::GameFieldMediator>() || !player_.free()) return false;
    IWindow* window = player_.injector().get<view::IApplicationView>()->windowsQueue().topWindow();
    // A window that closes on a touch doesn't keep him from playing on; any other is left to
    // `answerWindow`.
    if (window && !is<view::IWindowClosedOnTouch>(*window)) return false;
    newDay();
    // A level object other than the last one means a new game. `levels_` counts those of this
    // visit and starts again in `putAway`; `games_` goes on, as `losesGame` needs it.
    if (std::exchange(game_, &player_.level()).get() != &player_.level()) {
        ++levels_;
        ++games_;
    }
    // The first half of giving up. The second is in `answerWindow`, which presses the button to
    // leave in the pause window.
    if (losesGame() && player_.level().stepsCounter().stepsComleted() >= MOVES_OF_LOST_GAME) {
        tell("gives the level up");
        scenario_.display().application().pressKey({Key::Back});
        return true;
    }
    try {
        const bool moved = player_.playMove();
        misses_ = 0;
        return moved;
    } catch (const Error&) {
        // What is on its way out may still cover the board.
        if (++misses_ > PATIENCE) throw;
        // Ten errors in a row count as a turn each, and the eleventh goes on to the caller. A call
        // without an error starts the count again.
        return true;
    }
}

/// The first of three is won.
bool Traveller::losesGame() const {
    // With `losses` at 1 a remainder of 2 loses; with 2, remainders 1 and 2 do; with 0, none does.
    return games_ % 3 > 2 - habits_.losses;
}

bool Traveller::answerWindow() {
    IWindow* window = player_.injector().get<view::IApplicationView>()->windowsQueue().topWindow();
    if (!window) return false;
    // Looks only inside this window, as others may have buttons of the same name. `reach` comes
    // first, so that `touch` doesn't begin to scroll for a button that is covered.
    const auto press = [&](const char* button) {
        auto* root = dynamic_cast<Container*>(window->windowRoot());
        DisplayObject* found = root ? lookFor(*root, button) : nullptr;
        return found && reach(*found) && touch(found, "answered");
    };
    if (losesGame() && is<view::gameWindows::GamePauseWindowView>(*window)) {
        return press("#leave_button");
    }
    // Before the story interests him, other windows are simply passed. These two are still
    // answered below, because they decide when a visit ends.
    if (!likesStory() && !is<view::gameWindows::GameEnterWindowView>(*window) &&
        !is<view::offers::HealthOfferView>(*window)) {
        return player_.passWindow(LevelPlayer::Aim::LEVEL);
    }
    if (is<view::questsEvents::EventsWindowView>(*window)) {
        // Read before the button is pressed, while the quest can still be had from the window.
        read(*dynamic_cast<view::questsEvents::EventsWindowView&>(*window).quest());
        if (press("#button_confirm")) {
            // A new errand may need a purchase, so `buyWanted` is allowed one again.
            done_.erase("wanted");
            return true;
        }
    }
    if (is<view::gameWindows::GameEnterWindowView>(*window)) {
        // Back leads away from the start window; at home `playNext` then finds the levels of this
        // visit used up and puts the game away.
        if (levels_ >= visit().levels) {
            scenario_.display().application().pressKey({Key::Back});
            return true;
        }
        auto& start = dynamic_cast<view::gameWindows::GameEnterWindowView&>(*window);
        // Taking a booster uses up the turn. In a later one "booster" is in `done_`, so this
        // answers false and the level is started.
        if (takeBooster(start)) return true;
        if (press("#button_confirm")) {
            // Kept to know the level again: when the next start window has the same title, he
            // hasn't got past it.
            begun_ = start.clip().title()->text();
            return true;
        }
    }
    if (is<view::store::BuyConfirmWindowView>(*window)) {
        // When his nuts are as many as at his last yes, he couldn't pay, and the question is still
        // there.
        const int nuts = numberOn("#common_coins");
        // With 300 nuts and -1 remembered, he says yes. If the question comes back and there are
        // still 300, he leaves it. The -1 means that no yes is pending, and no count of nuts
        // equals it.
        if (std::exchange(nutsAtPurchase_, nuts) == nuts) {
            scenario_.display().application().pressKey({Key::Back});
            nutsAtPurchase_ = -1;
            done_.erase("wanted");
        } else if (press("#button_confirm")) {
            done_.insert("wanted");
        } else {
            // Nothing was pressed, so the same number in the next turn must not look like a
            // refused payment.
            nutsAtPurchase_ = -1;
        }
        return true;
    }
    if (done_.contains("booster") && press("#button_confirm_special")) return true;
    if (is<view::store::StoreView>(*window)) return buyInStore(*window);
    if (is<view::LockedLocationWindowView>(*window)) return answerPlace(*window);
    if (is<view::inventoryRecipes::RecipesWindowView>(*window)) {
        if (!pupil_.brew(*window)) scenario_.display().application().pressKey({Key::Back});
        return true;
    }
    if (is<view::characterColor::AmuletColorView>(*window)) return chooseColour(*window);
    // Out of lives, he closes the offer and ends the visit, however many levels were left in it.
    if (is<view::offers::HealthOfferView>(*window)) {
        scenario_.display().application().pressKey({Key::Back});
        scenario_.wait(1);
        putAway();
        return true;
    }
    if (is<view::friends::FriendsOfferView>(*window) && press("#profile_name")) return true;
    if (is<view::ChooseInteriorWindowView>(*window) && once("furnished") && press("#button")) {
        return true;
    }
    return player_.passWindow(LevelPlayer::Aim::LEVEL);
}

/// No button leads to a neighbour: the window says it in words alone.
void Traveller::read(const model::quests::IQuest& quest) {
    // A quest that isn't active leaves the flag as it was.
    if (!quest.activeStatus()->triggerValue()) return;
    isSentToNeighbour_ = std::ranges::any_of(quest.tasks(), [](const auto& each) {
        return !each->completed() && dynamic_cast<model::questTasks::VisitFriendTask*>(each.get());
    });
}

/// Takes a booster along to a level that he has lost before.
bool Traveller::takeBooster(view::gameWindows::GameEnterWindowView& start) {
    if (start.clip().title()->text() != begun_ || done_.contains("booster")) return false;
    auto slots = lookFor<view::gameWindows::GameEnterPowerupView>(*start.windowRoot());
    std::ranges::reverse(slots);  // the strongest is the last
    // What he saves for a place or a wanted thing doesn't count: 2000 nuts with 400 and 200 set
    // aside leave 1400, which is not enough.
    const bool isRich = numberOn("#common_coins") - savings_ - wish_ >= RICH;
    for (auto* each : slots) {
        const bool has = isSeen(*each->clip().selectedButton());
        // A booster is selected already, so nothing more is taken, not even a weaker one.
        if (has && each->clip().selectedButton()->selected()) return false;
        if (!has && !(isRich && isSeen(*each->clip().buyButton()))) continue;
        done_.insert("booster");
        return touch(each, has ? "took a booster along" : "bought boosters");
    }
    return false;
}

/// He buys what he was sent for, food for a hungry pet or, for more power, the dearest decor that
/// he can pay for. What he has brewed he finds on the first shelf.
bool Traveller::buyInStore(IWindow& window) {
    auto& store = dynamic_cast<view::store::StoreView&>(window);
    const auto leave = [this] {
        scenario_.display().application().pressKey({Key::Back});
        return true;
    };
    // An item is selected when he was sent here for it. Then he buys that or leaves, and looks at
    // no other shelf.
    if (store.selectedItem()) return buyWanted(store) || leave();
    // `goShopping` marks "store". Without it he has come from elsewhere, such as for food, and
    // buys one thing at most.
    const bool wantsDecor = done_.contains("store");
    if (wantsDecor && std::exchange(isCurious_, false) &&
        touch("#gotcha_tab", "looked at his things")) {
        return true;
    }
    if (takeColour(store)) return true;
    if (!wantsDecor) return buyDearest(store) || leave();
    if (done_.contains("#premium_tab") && buyDearest(store)) return true;
    // One shelf for each turn, in this order. `buyDearest` above empties his purse at the open one
    // before the next is tried.
    for (const char* shelf : {"#premium_tab", "#plants_tab", "#decor_tab"}) {
        if (once(shelf) && touch(shelf, utils::format("looked at %s", shelf))) return true;
    }
    return leave();
}

/// What he can't pay for yet he saves for.
bool Traveller::buyWanted(view::store::StoreView& store) {
    if (done_.contains("wanted")) return false;
    for (auto* each : lookFor<view::store::StoreItemView>(*store.windowRoot())) {
        if (each->inventoryItem() != store.selectedItem().get()) continue;
        const auto& card = each->clipBinding();
        const auto& price = card.price()->priceValue();
        // An item without a price on show can't be bought; the caller then leaves the store.
        if (!isSeen(*card.price()) || !price) return false;
        const bool canPay = price->amount() <= numberOn("#common_coins");
        // The price is remembered as `wish_`, which `buyDearest` and `takeBooster` then leave
        // untouched. It goes back to 0 once he can pay.
        wish_ = canPay ? 0 : price->amount();
        if (!canPay) {
            tell(utils::format("saves %d nuts for %s", wish_,
                               each->inventoryItem()->asset()->name()));
            return false;
        }
        // When the button can't be reached, the wait below keeps him in the store for some more
        // turns.
        if (!touch(card.offer_button(), "bought what he came for")) break;
        done_.insert("wanted");
        return true;
    }
    // The shelf is still moving.
    return ++waited_ < PATIENCE;
}

bool Traveller::takeColour(view::store::StoreView& store) {
    for (auto* each : lookFor<view::store::StoreItemView>(*store.windowRoot())) {
        const auto* item = each->inventoryItem();
        if (!item || item->asset()->name() != "item_amulet_color") continue;
        const auto& card = each->clipBinding();
        // The order matters: the day's one chance is asked for only when the colours are really
        // there to use.
        return isSeen(*card.use_icon()) && once("colour") &&
               touch(card.offer_button(), "took the colours");
    }
    return false;
}

/// Chooses a colour that he has and that the pet hasn't got on.
bool Traveller::chooseColour(IWindow& window) {
    auto& root = dynamic_cast<Container&>(*window.windowRoot());
    // Comes before the list, because the button belongs to a colour that was looked at in an
    // earlier turn. `touch` takes the null of a missing one as a no.
    if (touch(lookFor(root, "#product_use_button"), "put on a colour")) return true;
    for (auto* each : lookFor<view::characterColor::AmuletColorItemView>(root)) {
        if (lookFor(*each, "#amulet_lock") || lookFor(*each, "#amulet_used")) continue;
        if (once("other colour") && touch(each, "looked at a colour")) return true;
    }
    // True keeps the window open while the button may still appear; when his patience ends, he
    // goes back.
    if (++waited_ < PATIENCE) return true;
    scenario_.display().application().pressKey({Key::Back});
    return true;
}

bool Traveller::buyDearest(view::store::StoreView& store) {
    constexpr int atOnce = 5;
    // With 1000 nuts, a wish of 200 and savings of 500 he may spend 300. If he lacks power it is
    // 800, because decor gives the power that the place asks for.
    const int nuts = numberOn("#common_coins") - wish_ - (lacksPower() ? 0 : savings_);
    view::store::StoreItemView* best = nullptr;
    int bestPrice = 0;
    for (auto* each : lookFor<view::store::StoreItemView>(*store.windowRoot())) {
        const auto& card = each->clipBinding();
        const auto& price = card.price()->priceValue();
        if (!isSeen(*card.price()) || !price || !reach(*card.offer_button())) continue;
        if (price->currency() != model::profile::Currency::COMMON || price->amount() > nuts)
            continue;
        // Of equal prices the first stays, and a thing that costs 0 is never chosen.
        if (price->amount() <= bestPrice) continue;
        best = each;
        bestPrice = price->amount();
    }
    // Five purchases are the most in a day. Outside a shopping trip the first one counts as all
    // five.
    if (!best || bought_ >= atOnce) return false;
    // One meal is enough.
    bought_ += done_.contains("store") ? 1 : atOnce;
    return touch(best->clipBinding().offer_button(), "bought");
}

bool Traveller::answerPlace(IWindow& window) {
    auto& root = dynamic_cast<Container&>(*window.windowRoot());
    // Read before the button is pressed. If he can't pay, the three numbers stay and guide
    // `lacksPower`, `expectsPlace` and `buyDearest` until he is back here.
    savings_ = numberOn("#coinsText");
    powerOfNextPlace_ = numberOn("#energyText");
    levelOfNextPlace_ = numberOn("#levelText");
    if (touch(lookFor(root, "#button_confirm"), "paid for a place")) {
        savings_ = levelOfNextPlace_ = powerOfNextPlace_ = 0;
        return true;
    }
    if (savings_ > 0) {
        tell(utils::format("waits for a place: %d nuts, level %d, %d power", savings_,
                           levelOfNextPlace_, powerOfNextPlace_));
    }
    scenario_.display().application().pressKey({Key::Back});
    return true;
}

// ---- At home.

bool Traveller::liveAtHome() {
    Injector& game = player_.injector();
    const auto view = game.get<view::IApplicationView>();
    const auto* screen = view->activeScreen();
    // A window may still be on its way out.
    if (!screen || view->windowsQueue().hasWindows()->triggerValue() ||
        game.get<model::display::IAsyncScreenTasksQueue>()->isWorking()->triggerValue()) {
        return false;
    }
    if (screen->screenName() == "travel") return goTravelling();
    if (screen->screenName() != "home") return false;
    if (touch("#close_friend_location_button", "went home")) return true;
    if (!likesStory()) return playNext();
    // The first chore that finds something to do takes the turn. `playNext` must be last, because
    // it starts a level or ends the visit, and either clears the day.
    return (see("#eventAlarmIcon") && touch("#eventIconContainer", "handed a quest in")) ||
           pickThings() || feedPet() || grantWish() || shakeBush() || tidyUp() || goShopping() ||
           ((see("#travel_notify") || expectsPlace()) &&
            visit("map", "#travel_button", "went to the map")) ||
           followQuest() || visitNeighbour() || playNext();
}

/// What is lying about that a quest wants, and what has grown on the trees.
bool Traveller::pickThings() {
    for (auto* each : lookFor<assets::HiddenObject>(scenario_.display().stage())) {
        if (once("found " + each->name()) && touch(each, "found " + each->name())) return true;
    }
    // A leaf hangs over each ripe fruit.
    if (!once("fruit")) return false;
    for (auto* each : lookFor<Button>(scenario_.display().stage())) {
        if (each->name() != "@fruit_place" || !lookFor(*each, "mask")) continue;
        if (touch(each, "picked a fruit")) return true;
    }
    return false;
}

bool Traveller::feedPet() {
    auto* pet = player_.injector().get<model::character::ICharacterPresent>()->view();
    if (!pet) return false;
    for (auto* each : lookFor<view::FoodBoardItemView>(scenario_.display().stage())) {
        if (!each->slot() || each->slot()->isEmpty()) continue;
        const auto food = reach(*each);
        // Food that can't be reached isn't tried; he looks at the next slot. `reach` is used
        // instead of `touch` because the food is dragged, not tapped.
        if (!food) continue;
        // It has had enough, and the table is in the way.
        if (!once("fed")) return touch("#back_button", "sold the rest of the food");
        tell("fed the pet");
        scenario_.drag(*food, pet->pomkiDisplayObject()->bounds(nullptr).centre());
        return true;
    }
    return false;
}

/// A tap on what it wants leads to its bed or its dish. Otherwise it wants to be stroked.
bool Traveller::grantWish() {
    DisplayObject* wish = see("#ui_bubble_2");
    if (!wish) return false;
    // The first turn taps the bubble. If it is still there in a later one, he strokes the pet
    // instead.
    if (once("wish")) return touch(wish, "asked what the pet wants");
    if (!once("stroked")) return false;
    tell("stroked the pet");
    strokePet(scenario_, 4);
    return true;
}

/// Shakes a bush that has berries.
bool Traveller::shakeBush() {
    for (auto* each : lookFor<view::bush::BushView>(scenario_.display().stage())) {
        if (lookFor(*each, "berry") && once("bush " + each->name()) &&
            touch(each, "shook a bush")) {
            return true;
        }
    }
    return false;
}

/// Once, he puts something into the chest that comes while he holds it.
bool Traveller::tidyUp() {
    constexpr size_t many = 4;
    const auto decor = lookFor<view::decor::DecorView>(scenario_.display().stage());
    // He tidies only where at least 4 pieces are in sight, and after one success never again.
    if (hasTidied_ || decor.size() < many || !once("tidied")) return false;
    for (auto* each : decor) {
        const auto place = reach(*each);
        if (!place) continue;
        tell("picked up " + each->name());
        using Phase = TouchInput::Phase;
        // Several steps with the finger held down: wait, lift the piece by 40, wait again. Only
        // then is the chest looked for, since it comes while he holds something.
        scenario_.touch(Phase::Began, *place);
        scenario_.wait(0.7);
        const Point lifted = *place - Point{0, 40};
        scenario_.touch(Phase::Moved, lifted);
        scenario_.wait(0.6);
        const DisplayObject* chest = see("#chestView");
        // Without a chest the piece is put down where it was, and `hasTidied_` stays false, so
        // another day brings another try.
        const Point end = chest ? chest->bounds(&scenario_.display().stage()).centre() : *place;
        scenario_.touch(Phase::Moved, end);
        scenario_.wait(0.5);
        scenario_.touch(Phase::Ended, end);
        hasTidied_ = chest;
        return true;
    }
    return false;
}

/// The next place needs more power, or there is something new.
bool Traveller::goShopping() {
    const bool wants =
        isCurious_ || see("#store_notify") || (lacksPower() && numberOn("#common_coins") >= 100);
    return wants && visit("store", "#store_button", "went shopping");
}

/// "38/40" says that the next place needs two more. In an older place that is the one after it,
/// which may be open already, so he also remembers what he has seen on the map.
bool Traveller::lacksPower() {
    const auto* text = dynamic_cast<TextField*>(see("#energy"));
    int has = 0, needs = 0;
    // Both numbers must be there, or the answer is no. With "38/40" and 45 remembered from the map
    // he needs 45, so 38 is too little.
    return text && std::sscanf(text->text().c_str(), "%d/%d", &has, &needs) == 2 &&
           has < std::max(needs, powerOfNextPlace_);
}

bool Traveller::likesStory() {
    return player_.nextLevel() >= habits_.storyFrom;
}

/// He has seen what the next place takes.
bool Traveller::expectsPlace() {
    // The numbers are those that `answerPlace` remembered. After a payment they are 0, and a full
    // gauge alone sends him to the map.
    return see("#game_button") && !lacksPower() && numberOn("#common_coins") >= savings_ &&
           player_.nextLevel() >= levelOfNextPlace_;
}

/// The gauge of power has a picture of the next place at its end.
bool Traveller::goTravelling() {
    Injector& game = player_.injector();
    const auto world = game.get<model::location::ICurrentLocation>();
    for (const auto& place : game.get<model::location::LocationAssetsList>()->list()) {
        // Only the first place that isn't open matters; whatever comes of it, the loop ends there
        // and he goes home.
        if (world->getStatus(place)->opened()) continue;
        if (!once(place->name())) break;
        for (auto* each : lookFor<Button>(scenario_.display().stage())) {
            if (each->name() == place->name() && touch(each, "looked at " + place->name()))
                return true;
        }
        break;
    }
    return touch("#back_home_button", "went home");
}

/// A quest may want several things.
bool Traveller::followQuest() {
    // Each name is a chore of its own in `done_`, which makes up to three looks between two
    // levels.
    for (const char* time : {"quest", "quest again", "quest a third time"}) {
        if (visit(time, "#eventIconContainer", "looked at the quest")) return true;
    }
    // The panels of the home screen come one after the other.
    return !done_.contains("quest") && ++waited_ < PATIENCE;
}

/// When he is back after some hours, and when a quest asks for it.
bool Traveller::visitNeighbour() {
    // A single `|` on purpose: `||` would skip the second exchange when the first is true, and
    // that flag would send him out again later.
    const bool wants = std::exchange(isBack_, false) | std::exchange(isSentToNeighbour_, false);
    return wants && touch("#friends_button", "went to see a neighbour");
}

/// Without a next level he waits for whatever grows.
bool Traveller::playNext() {
    if (levels_ < visit().levels) {
        if (touch("#game_button", "went on to the next level")) return true;
        // The button may come late, so he lets up to 29 turns go by before he puts the game away.
        // `waited_` is shared with other waits of the day.
        if (++waited_ < 3 * PATIENCE) return false;
    }
    putAway();
    return true;
}

/// Presses the button of a chore, once between two levels.
bool Traveller::visit(const std::string& chore, const std::string& button, const std::string& why) {
    // The chore is marked only after the touch has worked, so a button that is covered now gets
    // another chance.
    if (done_.contains(chore) || !touch(button, why)) return false;
    done_.insert(chore);
    return true;
}

// ---- Hands and eyes.

DisplayObject* Traveller::see(const std::string& name) {
    return lookFor(scenario_.display().stage(), name);
}

bool Traveller::touch(const std::string& name, const std::string& why) {
    return touch(see(name), why);
}

bool Traveller::touch(DisplayObject* thing, const std::string& why) {
    // Null is allowed, so callers can pass on the result of a search as it is.
    if (!thing) return false;
    const std::optional<Point> place = reachByScrolling(*thing);
    if (!place) return false;
    // Told before the tap, so that the log names the step even when the tap brings an error.
    tell(why);
    scenario_.tap(*place);
    return true;
}

/// A scene is larger than the screen. He pulls what he is after towards the middle. Meanwhile it
/// may go.
std::optional<Point> Traveller::reachByScrolling(DisplayObject& wanted) {
    Stage& stage = scenario_.display().stage();
    const auto scenes = lookFor<Scroller>(stage);
    // What doesn't lie in the scene can't be pulled nearer, so it is reached where it is or not at
    // all.
    if (scenes.empty() || !wanted.isInside(scenes.front())) return reach(wanted);
    // The drags and waits below run the game, which may take the thing away; a weak reference
    // shows that.
    const Weak<DisplayObject> thing = &wanted;
    const bool isFind = dynamic_cast<assets::HiddenObject*>(&wanted);
    std::optional<int> pixels;
    const auto look = [&, scene = Weak(scenes.front())] {
        // A find may lie behind other things of its scene, so it is held to the milder test.
        const auto place = isFind && scene ? reachFind(*thing, *scene) : reach(*thing);
        pixels.reset();
        if (place) pixels = pixelsOf(scenario_.display(), *thing);
        // An empty optional is less than any number, so this also answers nothing when no place
        // was found. 1499 pixels are too few, 1500 are enough.
        return pixels < FEWEST_PIXELS ? std::nullopt : place;
    };
    const Point size{stage.stageWidth(), stage.stageHeight()};
    for (int i = 0; i < 4 && thing && thing->stage(); ++i) {
        if (const auto place = look()) return place;
        const Point way = size * 0.5 - thing->bounds(&stage).centre();
        // Half of the way lies on each side of `sky`. On a stage 2000 wide, a thing at 1800 has
        // -800 to go: the finger moves from 1400 to 600. One drag covers at most 0.6 of the width
        // and 0.4 of the height.
        const Point half{std::clamp(0.5 * way.x, -0.3 * size.x, 0.3 * size.x),
                         std::clamp(0.5 * way.y, -0.2 * size.y, 0.2 * size.y)};
        const Point sky{0.5 * size.x, 0.35 * size.y};
        scenario_.drag(sky - half, sky + half);
        scenario_.wait(1);
    }
    if (!thing || !thing->stage()) return {};
    const auto place = look();
    // A number without a place means that a finger could hit the thing but too little of it shows.
    // That is an error, while a thing that is merely covered gives nothing.
    if (!place && pixels) {
        throw Error(utils::format("nobody sees %s: %d pixels", thing->name(), *pixels));
    }
    return place;
}

int Traveller::numberOn(const std::string& name) {
    return numberOn(see(name));
}

int Traveller::numberOn(const DisplayObject* thing) {
    const auto* text = dynamic_cast<const TextField*>(thing);
    // Reads up to the first sign that isn't part of a number, so "38/40" gives 38. What is missing
    // or isn't a text field gives 0.
    return text ? std::atoi(text->text().c_str()) : 0;
}
