/*
 * Checks that unseen notifications outlive a restart and are handed out oldest first, and that the
 * badge sprite wobbles on a fixed cycle. The groups made here share nothing but the stored data,
 * so whatever a later one knows was saved by an earlier one.
 */
#include "platform/display/images.h"
#include "screens/model/gameNotify/notify_group.h"
#include "screens/model/gameNotify/notify_sprite.h"
#include "services/model/stored_data.h"
#include "utils/errors.h"

namespace model::gameNotify {
namespace {

class NotifyGroupTest : public StoredDataTest {
protected:
    Ref<NotifyGroup> group(const char* name) {
        return context_->injector().create<NotifyGroup>(name);
    }
};

TEST_F(NotifyGroupTest, KeepsWhatThePlayerHasNotSeenYet) {
    group("food")->addNotify("apple", 3);
    group("food")->addNotify("pear");
    group("food")->addNotify("apple", 4);
    group("decor")->addNotify("apple");
    restart();

    const auto food = group("food");
    std::vector<int> counts;
    food->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view, const Value& count) {
            counts.push_back(count.toInt());
        });
    EXPECT_EQ(food->names(), (std::vector<std::string>{"apple", "pear", "apple"}));
    EXPECT_TRUE(food->getNotify("pear").isNone());
    // The older apple, 3, goes first. Its newer twin, 4, stays behind, so the name is still known
    // afterwards.
    EXPECT_EQ(food->recieveNotify("apple").toInt(), 3);
    EXPECT_TRUE(food->hasNotify("apple"));
    while (food->notifyCount() > 0) food->recieveNotify(food->nextNotifyName());
    // Three entries were waiting; each one received reports the count left over.
    EXPECT_EQ(counts, (std::vector{2, 1, 0}));
    EXPECT_THROW(food->nextNotifyName(), NoMatchError);
    EXPECT_THROW(food->recieveNotify("apple"), NoMatchError);
    EXPECT_EQ(group("decor")->notifyCount(), 1);
}

TEST(NotifySprite, WobblesForOneSecondInFifteenAndTakesNoTouches) {
    // Each time is reached in a single step on a fresh badge. 15.25 looks like 0.25 because the
    // cycle starts again at 15.
    const struct {
        double time, scaleX, scaleY;
    } cases[] = {{0.25, 1, 0.8}, {0.5, 0.8, 1}, {1, 1, 1}, {14.75, 1, 1}, {15.25, 1, 0.8}};
    for (const auto& [time, scaleX, scaleY] : cases) {
        const auto badge = make<NotifySprite>();
        badge->addChild(make<Quad>(10, 10));
        badge->advanceTime(time);
        EXPECT_NEAR(badge->scaleX(), scaleX, 1e-9) << time;
        EXPECT_NEAR(badge->scaleY(), scaleY, 1e-9) << time;
        EXPECT_EQ(badge->hitTest({5, 5}), nullptr);
    }
}

}  // namespace
}  // namespace model::gameNotify
