#include "traveller.h"

#include <algorithm>

#include "events/view/questsEvents/events_window_view.h"
#include "game.h"
#include "home/assets/ui/hidden_object.h"
#include "home/model/location/current_location.h"
#include "home/view/bush/bush_view.h"
#include "home/view/home/food_board_item_view.h"
#include "home/view/home/home_view.h"
#include "home/view/location/choose_interior_window_view.h"
#include "home/view/location/locked_location_window_view.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "pet/model/character/character_present.h"
#include "pet/view/pomki/pomki_view.h"
#include "pet.h"
#include "platform/core/time.h"
#include "platform/display/text_field.h"
#include "platform/system/application.h"
#include "player/view/inventoryRecipes/recipe_ingredient_view.h"
#include "player/view/inventoryRecipes/recipes_window.h"
#include "rewards/view/offers/health_offer_view.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_cards.h"
#include "shop/view/store/store_view.h"
#include "sight.h"
#include "social/view/friends/friends_window.h"

using view::IWindow;

namespace {

constexpr double HOUR_MS = 3'600'000;

/// Bushes rest four hours.
constexpr double BUSHES_MS = 4 * HOUR_MS;

template <class Kind>
bool is(IWindow& window) {
    return dynamic_cast<Kind*>(&window) != nullptr;
}

}  // namespace

void Traveller::act() {
    Injector& game = player_.injector();
    if (!game.get<model::display::IClounds>()->clearStatus()->triggerValue()) return;
    if (pupil_.readDialog() || pupil_.obey() || pupil_.makeShownMove()) return;
    playLevel() || answerWindow() || liveAtHome();
}

void Traveller::putAway(double hours) {
    tell("put the game away");
    Application& application = scenario_.display().application();
    application.setActive(false);
    scenario_.wait(0.1);
    auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
    time.setUtcMs(time.utcMs() + hours * HOUR_MS);
    application.setActive(true);
    scenario_.wait(1);
    done_.clear();
}

// ---- On the way.

bool Traveller::playLevel() {
    if (!player_.injector().has<view::games::IGameFieldView>() || !player_.free()) return false;
    done_.clear();
    waited_ = 0;
    return player_.playMove();
}

bool Traveller::answerWindow() {
    IWindow* window = player_.injector().get<view::IApplicationView>()->windowsQueue().topWindow();
    if (!window) return false;
    const auto press = [&](const char* button) {
        auto* root = dynamic_cast<Container*>(window->windowRoot());
        DisplayObject* found = root ? lookFor(*root, button) : nullptr;
        return found && reach(*found) && touch(found, "answered");
    };
    if (is<view::questsEvents::EventsWindowView>(*window) && press("#button_confirm")) return true;
    if (is<view::gameWindows::GameEnterWindowView>(*window) && press("#button_confirm")) return true;
    if (is<view::store::BuyConfirmWindowView>(*window) && press("#button_confirm")) return true;
    if (is<view::store::StoreView>(*window)) return buyInStore(*window);
    if (is<view::LockedLocationWindowView>(*window)) return answerPlace(*window);
    if (is<view::inventoryRecipes::RecipesWindowView>(*window)) return brew(*window);
    if (is<view::offers::HealthOfferView>(*window)) {
        scenario_.display().application().pressKey({Key::Back});
        scenario_.wait(1);
        putAway(2);
        return true;
    }
    if (is<view::friends::FriendsOfferView>(*window) && press("#profile_name")) return true;
    if (is<view::ChooseInteriorWindowView>(*window) && once("furnished") && press("#button")) {
        return true;
    }
    return player_.passWindow(LevelPlayer::Aim::LEVEL);
}

/// He buys what he was sent for, or food for a hungry pet, or the dearest decor that he can pay for.
bool Traveller::buyInStore(IWindow& window) {
    auto& store = dynamic_cast<view::store::StoreView&>(window);
    const int nuts = numberOn("#common_coins");
    view::store::StoreItemView* best = nullptr;
    int bestPrice = 0;
    for (auto* each : lookFor<view::store::StoreItemView>(*store.windowRoot())) {
        const auto& card = each->clipBinding();
        const auto& price = card.price()->priceValue();
        if (!isSeen(*card.price()) || !price || !reach(*card.offer_button())) continue;
        if (price->currency() != model::profile::Currency::COMMON || price->amount() > nuts) continue;
        const bool wanted = each->inventoryItem() == store.selectedItem().get();
        if (!wanted && price->amount() <= bestPrice) continue;
        best = each;
        bestPrice = price->amount();
        if (wanted) break;
    }
    if (best && !done_.contains("bought") && touch(best->clipBinding().offer_button(), "bought")) {
        done_.insert("bought");
        return true;
    }
    if (!store.selectedItem() && !done_.contains("bought")) {
        for (const char* shelf : {"#plants_tab", "#decor_tab"}) {
            if (once(shelf) && touch(shelf, "looked at another shelf")) return true;
        }
    }
    scenario_.display().application().pressKey({Key::Back});
    return true;
}

bool Traveller::answerPlace(IWindow& window) {
    auto& root = dynamic_cast<Container&>(*window.windowRoot());
    if (touch(lookFor(root, "#button_confirm"), "paid for a place")) return true;
    scenario_.display().application().pressKey({Key::Back});
    return true;
}

bool Traveller::brew(IWindow& cauldron) {
    DisplayObject* pot = lookFor(*cauldron.windowRoot(), "#cauldronClip");
    for (auto* each : lookFor<view::inventoryRecipes::RecipeIngredientView>(*cauldron.windowRoot())) {
        const auto from = reach(*each);
        if (!pot || !from || !once("ingredient " + each->name())) continue;
        scenario_.drag(*from, pot->bounds(nullptr).centre());
        return true;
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
    return (see("#eventAlarmIcon") && touch("#eventIconContainer", "handed a quest in")) || pickThings() ||
           feedPet() || grantWish() || shakeBush() || goShopping() ||
           (see("#travel_notify") && visit("map", "#travel_button", "went to the map")) ||
           followQuest() || playNext();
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
    if (once("wish")) return touch(wish, "asked what the pet wants");
    if (!once("stroked")) return false;
    tell("stroked the pet");
    strokePet(scenario_, 4);
    return true;
}

bool Traveller::shakeBush() {
    if (now() - bushesAt_ < BUSHES_MS) return false;
    for (auto* each : lookFor<view::bush::BushView>(scenario_.display().stage())) {
        if (!once("bush " + each->name()) || !touch(each, "shook a bush")) continue;
        bushesAt_ = now();
        return true;
    }
    return false;
}

/// There is something new, or the next place needs more power.
bool Traveller::goShopping() {
    const bool wants = see("#store_notify") || (lacksPower() && numberOn("#common_coins") >= 100);
    return wants && visit("store", "#store_button", "went shopping");
}

/// "38/40" says that the next place needs two more.
bool Traveller::lacksPower() {
    const auto* text = dynamic_cast<TextField*>(see("#energy"));
    int has = 0, needs = 0;
    return text && std::sscanf(text->text().c_str(), "%d/%d", &has, &needs) == 2 && has < needs;
}

/// The gauge of power has a picture of the next place at its end.
bool Traveller::goTravelling() {
    Injector& game = player_.injector();
    const auto world = game.get<model::location::ICurrentLocation>();
    for (const auto& place : game.get<model::location::LocationAssetsList>()->list()) {
        if (world->getStatus(place)->opened() || !once(place->name())) continue;
        for (auto* each : lookFor<Button>(scenario_.display().stage())) {
            if (each->name() == place->name() && touch(each, "looked at " + place->name())) return true;
        }
        break;
    }
    return touch("#back_home_button", "went home");
}

bool Traveller::followQuest() {
    if (visit("quest", "#eventIconContainer", "looked at the quest")) return true;
    // The panels of the home screen come one after the other.
    constexpr int patience = 10;
    return !done_.contains("quest") && ++waited_ < patience;
}

bool Traveller::playNext() {
    return touch("#game_button", "went on to the next level");
}

/// Once between two levels.
bool Traveller::visit(const std::string& chore, const std::string& button, const std::string& why) {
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
    if (!thing) return false;
    auto place = reach(*thing);
    if (!place && scrollTo(*thing)) place = reach(*thing);
    if (!place) return false;
    tell(why);
    scenario_.tap(*place);
    return true;
}

/// The scene is wider than the screen.
bool Traveller::scrollTo(const DisplayObject& thing) {
    Stage& stage = scenario_.display().stage();
    const double width = stage.stageWidth(), height = stage.stageHeight();
    for (int i = 0; i < 4; ++i) {
        if (!thing.stage()) return false;
        const double x = thing.bounds(&stage).centre().x;
        if (x > 0.15 * width && x < 0.85 * width) return true;
        const double way = std::clamp(0.5 * width - x, -0.5 * width, 0.5 * width);
        scenario_.drag({0.5 * (width - way), 0.3 * height}, {0.5 * (width + way), 0.3 * height});
        scenario_.wait(1);
    }
    return false;
}

int Traveller::numberOn(const std::string& name) {
    const auto* text = dynamic_cast<TextField*>(see(name));
    return text ? std::atoi(text->text().c_str()) : 0;
}

double Traveller::now() const {
    return TimeSource::current().utcMs();
}
