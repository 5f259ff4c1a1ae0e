/*
 * Checks named groups of variables that are kept as rows in the player's data. Each group is
 * injected by name and sees just its own keys, while rows() counts the rows of all groups
 * together. Values are stored as text, so the tests also cover how text is read back as a number
 * or a flag. Rows put in or taken out directly through the proxy must show in the group too.
 */
#include "services/model/variables/variables.h"

#include "services/model/stored_data.h"

namespace model::variables {
namespace {

class VariablesTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        VariablesProvider::mapToInjector(context.injector(), "quest");
        // The name for the injector and the name in the rows may differ: what is written through
        // "offers" is stored under "offerst". Changing the latter would lose sight of stored rows.
        context.injector().map<IVariables>("offers").toProvider(make<VariablesProvider>("offerst"));
    }
    Ref<IVariables> group(const std::string& name) {
        return context_->injector().get<IVariables>(name);
    }
    int rows() { return proxy().list<dataStorage::UserVariablesRecord>().length(); }
};

TEST_F(VariablesTest, EachGroupRemembersItsOwn) {
    group("quest")->writeInt("x", 1);
    group("offers")->writeBool("x", true);
    restart();
    EXPECT_EQ(group("quest")->readInt("x"), 1);
    EXPECT_TRUE(group("offers")->readBool("x"));
    EXPECT_EQ(group("quest"), group("quest"));
    EXPECT_EQ(proxy().list<dataStorage::UserVariablesRecord>()[1]->group, "offerst");

    group("quest")->deleteKey("x");
    // Deleting a key that doesn't exist is no error. The one row left is that of the other group.
    group("quest")->deleteKey("y");
    EXPECT_FALSE(group("quest")->hasKey("x"));
    EXPECT_EQ(rows(), 1);
    EXPECT_THROW(group("quest")->readInt("x"), Error);
}

TEST_F(VariablesTest, StoresDefaultsOnFirstUse) {
    EXPECT_EQ(group("quest")->readOrWriteInt("x", 5), 5);
    // The stored 5 wins over the new default of 6.
    EXPECT_EQ(group("quest")->readOrWriteInt("x", 6), 5);
    EXPECT_EQ(group("quest")->readOrWriteFloat("y", 0.1), 0.1);
    EXPECT_EQ(rows(), 2);
}

TEST_F(VariablesTest, ReadsNumbersAsFarAsTheyGo) {
    struct Case {
        const char* text;
        int asInt;
        double asFloat;
    };
    // Reading stops at the first character that doesn't fit. 4294967297 is 2^32 + 1 and wraps to 1
    // as an int. Hexadecimal counts for ints only, so "0x10" is 16 but 0 as a float, and "-0XfFg"
    // is -255. Text without a number gives 0 or NaN.
    for (const Case& each : {Case{"12abc", 12, 12}, Case{" +3.9", 3, 3.9}, Case{"-7", -7, -7},
                             Case{"4294967297", 1, 4294967297.0}, Case{"0x10", 16, 0},
                             Case{"-0XfFg", -255, 0}, Case{"x", 0, NAN}}) {
        group("quest")->writeString("x", each.text);
        EXPECT_EQ(group("quest")->readInt("x"), each.asInt) << each.text;
        // Compared as text because NaN is not equal to itself.
        EXPECT_EQ(numberToText(group("quest")->readFloat("x")), numberToText(each.asFloat));
    }
    group("quest")->writeString("x", "True");
    EXPECT_TRUE(group("quest")->readBool("x"));
    group("quest")->write("x", nullptr);
    // A key written with null still exists; only deleteKey() takes it away.
    EXPECT_TRUE(group("quest")->hasKey("x"));
}

TEST_F(VariablesTest, FollowsRowsThatComeAndGo) {
    const Ref<IVariables> quest = group("quest");
    const auto add = [&](const char* value) {
        return proxy().insert<dataStorage::UserVariablesRecord>("quest", "x", value);
    };
    // Two rows for one key: the later one counts, and removing it brings the earlier one back
    // instead of losing the key.
    const auto first = add("1");
    const auto second = add("2");
    EXPECT_EQ(quest->readString("x"), "2");
    proxy().remove(second);
    EXPECT_EQ(quest->readString("x"), "1");
    proxy().remove(first);
    EXPECT_FALSE(quest->hasKey("x"));
}

}  // namespace
}  // namespace model::variables
