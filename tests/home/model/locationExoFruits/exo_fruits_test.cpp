/*
 * Checks that fruit grows on the trees of a location with the time that passes, up to a limit, and
 * that one fruit can be picked once. hang() registers nine twigs with the facade and counts those
 * that were given a tap callback, for only these carry a fruit. The tests then compare that number
 * with the facade's own count, or call a callback as a finger would.
 */
#include "home/model/locationExoFruits/exo_fruits.h"

#include "player/model/profile/profile_test.h"

namespace model::locationExoFruits {
namespace {

/// A twig without a tree.
class Twig final : public IFruitPlace {
public:
    Container* placeDisplayObject() override { return place_.get(); }
    Ref<ISuspended> display(const Ref<displayImage::IImage>&,
                            std::function<void()> tapped) override {
        tap = std::move(tapped);
        // The handle keeps the twig alive, and releasing it clears the callback, so a twig whose
        // registration is gone no longer counts as carrying a fruit.
        return make<SuspendedWithCallback>([self = Ref(this)] { self->tap = nullptr; });
    }

    std::function<void()> tap;

private:
    const Ref<Container> place_ = make<Container>();
};

class ExoFruitsTest : public profile::ProfileTest {
protected:
    int fruits(const std::string& food = "food_exo1") const {
        const auto item = injector().get<inventory::InventoryItemAssetsList>()->getAsset(food);
        return facade().getFruitsLocations(*item)->fruitsCount();
    }
    IExoFruitsFacade& facade() const { return *injector().get<IExoFruitsFacade>(); }
    Ref<location::LocationAsset> meadow() const {
        return injector().get<location::LocationAssetsList>()->list().front();
    }
    /// So many are to be seen on a tree of nine twigs.
    int hang() {
        // The old registrations are released before new ones are made, so the same fruits are not
        // still held by the twigs of the last call.
        for (const Ref<ISuspended>& each : std::exchange(hung_, {})) each->release();
        twigs_.clear();
        int shown = 0;
        for (int i = 0; i < 9; ++i) {
            twigs_.push_back(make<Twig>());
            hung_.push_back(facade().registerPlace(meadow(), twigs_.back()));
            if (twigs_.back()->tap) ++shown;
        }
        return shown;
    }

    std::vector<Ref<Twig>> twigs_;
    std::vector<Ref<ISuspended>> hung_;
};

TEST_F(ExoFruitsTest, FruitGrowsAlsoWhileTheGameIsClosedAndStopsWhenTheTreeIsFull) {
    constexpr double growth = 5 * MINUTE;
    EXPECT_EQ(fruits(), 0);
    const struct {
        double wait;
        int fruits;
    } steps[] = {{0.99, 0}, {0.02, 1}, {1, 2}, {20, 7}, {-30, 0}, {1.01, 1}};
    // The waits add up: 0.99 and 0.02 make 1.01 growths and one fruit, one more makes two, and
    // twenty more stop at seven. Setting the clock back by 30 leaves none, and growth begins again
    // from there.
    for (const auto& step : steps) {
        comeBackAfter(step.wait * growth);
        EXPECT_EQ(fruits(), step.fruits) << "after " << step.wait << " more";
    }
}

TEST_F(ExoFruitsTest, EachFruitIsPickedOnce) {
    fruits();
    comeBackAfter(60 * MINUTE);
    std::vector<std::string> told;
    facade().onFruitTaked.add(&facade(), [&](const auto& place) { told.push_back(place->name()); });
    EXPECT_EQ(hang(), 7);
    EXPECT_EQ(hang(), 7) << "they are all there again when the tree is";
    // This is a copy, so it can be called a second time even if the twig's own callback is cleared
    // by the first.
    const auto tap = twigs_.front()->tap;
    tap();
    tap();
    EXPECT_EQ(told, std::vector<std::string>{"world_1_location_1"});
    EXPECT_EQ(fruits(), 6);
    EXPECT_EQ(hang(), 6);
}

}  // namespace
}  // namespace model::locationExoFruits
