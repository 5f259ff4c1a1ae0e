#include "home/model/hidddenObject/hidden_objects.h"

#include "player/model/profile/profile_test.h"

namespace model::hidddenObject {
namespace {

using social::Owner;

class HiddenObjectsTest : public profile::ProfileTest {
protected:
    Ref<location::LocationAsset> place(size_t index) const {
        return injector().get<location::LocationAssetsList>()->list()[index];
    }
};

TEST_F(HiddenObjectsTest, AnObjectIsThereForWhoeverLooksForIt) {
    const auto resolver = injector().get<IHiddenObjectsResolver>();
    const auto rune = resolver->getRequiredTrigger(place(0), Owner::MY, "#rune");
    const auto elsewhere = resolver->getRequiredTrigger(place(1), Owner::MY, "#rune");
    const auto atFriends = resolver->getRequiredTrigger(place(0), Owner::FRIEND, "#rune");

    const auto mine = resolver->requireObject(place(0), Owner::MY, "#rune");
    const auto anybodys = resolver->requireObject(place(0), Owner::ANY, "#rune");
    EXPECT_TRUE(rune->triggerValue());
    EXPECT_TRUE(atFriends->triggerValue());
    EXPECT_FALSE(elsewhere->triggerValue());

    anybodys->release();
    EXPECT_TRUE(rune->triggerValue()) << "somebody still looks for it";
    EXPECT_FALSE(atFriends->triggerValue());
    mine->release();
    mine->release();
    EXPECT_FALSE(rune->triggerValue());
}

}  // namespace
}  // namespace model::hidddenObject
