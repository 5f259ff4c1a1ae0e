// The longest frame while a long list opens, and while the player flings it from one end to the
// other: the store's longest shelf, and the window of somebody with 500 friends. The work of the
// graphics driver is left out.

#include <algorithm>

#include "bench.h"
#include "game.h"
#include "level_player.h"
#include "platform/controls/list.h"
#include "platform/display/dry_painter.h"
#include "platform/system/application.h"
#include "shop/model/store/store.h"
#include "shop/view/store/store_view.h"
#include "social/model/friends/friends.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "social/model/social/social_proxy.h"
#include "social/view/friends/friends_window.h"

namespace {

using namespace model::social;

// The loop that sends the levels takes a full hundred from each start without looking at the end,
// so with one home for each friend this has to stay a multiple of 100.
constexpr size_t FRIENDS = 500;
/// As fast as a finger flings it, in design units.
constexpr double UNITS_PER_SECOND = 8000;

/// Somebody of a network in which the player knows many.
class Acquaintance final : public ISocialFriend, public ObservableObject {
public:
    Acquaintance(size_t number, std::string photo)
        : id_(std::to_string(number)), photo_(std::move(photo)) {}
    bool isVirtual() const override { return false; }
    model::social::Owner* owner() const override { return model::social::Owner::FRIEND; }
    std::string socialID() const override { return "crowd"; }
    std::string friendID() const override { return id_; }
    std::string fullName() const override { return "Friend " + id_; }
    std::string photo() const override { return photo_; }

private:
    const std::string id_;
    const std::string photo_;
};

/// What the game server knows of him; it tells so of a hundred friends at once.
class Home final : public model::friendsProfile::IFriendProfile, public ObservableObject {
public:
    int level() const override { return level_; }
    // Stores before it notifies, so a listener that reads level() already gets the new one. The
    // old level isn't compared: setting the same one again notifies too.
    void setLevel(int level) {
        level_ = level;
        notify("level", level);
    }
    ListOf<model::decor::IDecor> decorList() const override { return EmptyList::INSTANCE; }
    ListOf<model::interior::IInterior> interiorList() const override { return EmptyList::INSTANCE; }

private:
    int level_ = 0;
};

// Keeps each home it hands out, so that the benchmark can change the levels later. The friend is
// not looked at: two calls for the same one give two homes, and both are counted.
class Homes final : public model::friendsProfile::IFirendProfileProvider {
public:
    Ref<model::friendsProfile::IFriendProfile> create(const Ref<ISocialFriend>&) override {
        all.push_back(make<Home>());
        return all.back();
    }
    std::vector<Ref<Home>> all;
};

// Steps the scenario by single ticks. `opening` and `flinging` both answer with the worst `frame`
// of their stretch, not with a sum or a mean.
class Watch {
public:
    explicit Watch(Scenario& scenario) : scenario_(scenario) {}

    /// The milliseconds of a frame in which `act` is done.
    double frame(const std::function<void()>& act = [] {}) {
        const double before = threadMs();
        act();
        scenario_.wait(Application::tickSeconds);
        DryPainter().draw(scenario_.display().stage());
        // Taken before errors are rethrown, so that this check stays out of the figure.
        const double ms = threadMs() - before;
        scenario_.rethrowUncaught();
        return ms;
    }
    // The frame that opens it and 120 after it, 121 in all, so that work put off to later ticks
    // counts as well.
    double opening(const std::function<void()>& open) {
        double worst = frame(open);
        for (int i = 0; i < 120; ++i) worst = std::max(worst, frame());
        return worst;
    }
    // Moves on by a fixed way each frame: with a tick of 1/60 second it would be about 133 units.
    // The end is asked for anew at each step, so a list that grows meanwhile is followed. One that
    // can't scroll gives 0.
    double flinging(List& list) {
        double worst = 0;
        for (double x = 0; x < list.maxScrollX();
             x += UNITS_PER_SECOND * Application::tickSeconds) {
            worst = std::max(worst, frame([&] { list.scrollTo(x, 0); }));
        }
        return worst;
    }

private:
    Scenario& scenario_;
};

const Benchmark lists("lists", [](const Benchmark::Options&) {
    Scenario scenario(playGame("normal"));
    scenario.setSize(1280, 960);
    LevelPlayer(scenario).waitForHome();
    Injector& game = injectorOf(scenario);
    Watch watch(scenario);
    Benchmark::Figures figures;
    view::IWindowsQueue& windows = game.get<view::IApplicationView>()->windowsQueue();

    using model::store::StoreTab;
    const auto store = game.get<model::store::IStore>();
    // The first of the longest shelves if several tie. There has to be at least one tab, as the
    // result is dereferenced at once.
    const StoreTab* longest = *std::ranges::max_element(
        StoreTab::getList(), {},
        [&](const StoreTab* each) { return store->getTabList(*each)->length(); });
    figures["shelf"] = store->getTabList(*longest)->length();
    figures["store_opens_ms"] = watch.opening([&] { store->show(longest); });
    // The store has to be open still: its view is taken from the queue, which is cleared only
    // afterwards.
    figures["store_scrolls_ms"] =
        watch.flinging(windows.selectWindows<view::store::StoreView>().front()->scrollContainer());
    windows.clear();
    scenario.wait(2);

    // Their photos are as large as pictures of things, and as different.
    const auto& things = game.get<model::inventory::InventoryItemAssetsList>()->list();
    // All friends are appended in one go, and only then is the hold released. With fewer things
    // than friends the pictures repeat: of 200 things, friend 200 gets the one of friend 0 again.
    game.get<NtfRequestSocialFriends>()->add(nullptr, [&](ISocialFriendsRequest& request) {
        request.execute("crowd", [&](const Ref<ISuspended>& hold, const auto& append) {
            for (size_t i = 0; i < FRIENDS; ++i) {
                append(make<Acquaintance>(i, things[i % things.size()]->imageSource()));
            }
            hold->release();
        });
    });
    const auto homes = make<Homes>();
    // Bound under the name that socialID() gives, and before the window opens, since the homes are
    // counted right after that.
    game.map<model::friendsProfile::IFirendProfileProvider>("crowd").toValue(homes);
    const auto openFriends = [&] { game.get<model::friends::NtfRequestFriendsWindow>()->call(); };
    figures["friends_open_ms"] = watch.opening(openFriends);
    figures["friends"] = homes->all.size();
    double levels = 0;
    for (size_t i = 0; i < homes->all.size(); i += 100) {
        levels = std::max(levels, watch.frame([&] {
            // A hundred homes change within one frame. 37 and 150 share no divisor, so the levels
            // within a hundred all differ: home 0 gets 1, home 1 gets 38, home 5 gets 36.
            for (size_t j = i; j < i + 100; ++j) homes->all[j]->setLevel(1 + int(j * 37 % 150));
        }));
    }
    figures["friends_levels_ms"] = levels;
    figures["friends_scroll_ms"] = watch.flinging(
        windows.selectWindows<view::friends::FriendsOfferView>().front()->scrollContainer());
    windows.clear();
    scenario.wait(2);
    figures["friends_open_again_ms"] = watch.opening(openFriends);
    return figures;
});

}  // namespace
