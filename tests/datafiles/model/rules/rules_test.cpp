/*
 * Tests rules read from XML in the two ways they are used: `check()` answers for the present
 * moment, and a live instance follows its subjects until it is released. The fixture registers the
 * rule types by name and maps one shared Scale and one shared Trigger in the injector. A test
 * changes those two objects and looks at what the list or its instances then say. Named triggers,
 * plain Rule objects and chance rules are tried apart from them.
 */
#include <gtest/gtest.h>

#include "datafiles/model/rules/rule_types.h"

namespace model::rules {
namespace {

class Scale final : public ObservableObject {
public:
    double value() const { return value_; }
    // The value is stored before the signal goes out, so a listener that reads `value()` gets the
    // new one. Setting an equal value notifies as well.
    void setValue(double value) {
        value_ = value;
        notify("value", value);
    }

private:
    double value_ = 0;
};

// Holds by comparing the scale with the number in the element. With "ge" and 50 it holds at 50 and
// fails at 40.
class MoodAsset final : public SubjectRuleAsset<Scale> {
public:
    MoodAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          comparison_{getFirstEnum<Comporator>("cmp"), getFirstNumber("value")} {}

protected:
    Ref<Scale> subject(Injector& injector) const override { return injector.get<Scale>(); }
    bool holds(const Scale& mood) const override { return comparison_.holds(mood.value()); }

private:
    const Comparison comparison_;
};

class HungryAsset final : public SubjectRuleAsset<Trigger> {
public:
    using SubjectRuleAsset::SubjectRuleAsset;

protected:
    Ref<Trigger> subject(Injector& injector) const override { return injector.get<Trigger>(); }
    bool holds(const Trigger& hungry) const override { return hungry.triggerValue(); }
};

/// Some places are reached, and others not.
class ReachedAsset final : public ConditionsRuleAsset {
public:
    ReachedAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element),
          reached_(getPropertyList("place")),
          unknown_(getPropertyList("unknown")) {}

protected:
    // Each name is looked up as a named Trigger, and the `false` in the second loop marks one that
    // must not be set. With "a" as place and "b" as unknown, the rule holds only while a is true
    // and b is false.
    std::vector<Condition> conditions(Injector& injector) const override {
        std::vector<Condition> all;
        for (const auto& each : reached_) all.push_back({injector.get<Trigger>(each)});
        for (const auto& each : unknown_) all.push_back({injector.get<Trigger>(each), false});
        return all;
    }

private:
    const std::vector<std::string> reached_, unknown_;
};

class RulesTest : public testing::Test {
protected:
    // The type names must be known before `rules()` parses anything, since an unknown type throws.
    // The constructor runs for each test, so `Type::add` meets the same names again and again.
    RulesTest() {
        Type::add<ChanceAsset>("chance");
        Type::add<MoodAsset>("mood");
        Type::add<HungryAsset>("hungry");
        Type::add<ReachedAsset>("reached");
        injector_->map<Scale>().toValue(mood_);
        injector_->map<Trigger>().toValue(hungry_);
    }

    // `document_` keeps the latest document only. A test may still use an earlier list after a
    // further call, as ChanceIsForChecksOnly does with `quarter`.
    Ref<RuleAssetsList> rules(const std::string& children) {
        document_ = XmlElement::parse("<owner>" + children + "</owner>");
        return make<RuleAssetsList>(*root_, *document_);
    }
    static std::string chance(const char* chance) {
        return std::string("<Rule type='chance'><chance>") + chance + "</chance></Rule>";
    }

    const std::string isHungry_ = "<Rule type='hungry'/>";
    const std::string inGoodMood_ = "<Rule type='mood'><cmp>ge</cmp><value>50</value></Rule>";

    Ref<Injector> injector_ = make<Injector>();
    Ref<assets::AssetEnvironmentRoot> root_ = make<assets::AssetEnvironmentRoot>(*injector_);
    Ref<XmlElement> document_;
    Ref<Scale> mood_ = make<Scale>();
    // Starts true while the scale starts at 0, so at first the mood alone keeps both rules from
    // holding.
    Ref<Trigger> hungry_ = make<Trigger>(true);
};

TEST_F(RulesTest, WithoutRulesAllIsWell) {
    // An UnlockRule element is not a Rule, so its chance of 0 is not read and the list stays
    // empty. An empty list holds, both checked and live.
    const auto none = rules("<UnlockRule type='chance'><chance>0</chance></UnlockRule>");
    EXPECT_TRUE(none->check());
    const auto live = none->createInstance();
    EXPECT_TRUE(live->active()->triggerValue());
    live->release();
    // After the release there is no active trigger left to ask, not one that is false.
    EXPECT_FALSE(live->active());
}

TEST_F(RulesTest, AllMustHold) {
    const auto both = rules(isHungry_ + inGoodMood_);
    EXPECT_FALSE(both->check());
    mood_->setValue(50);
    EXPECT_TRUE(both->check());
    hungry_->setTriggerValue(false);
    EXPECT_FALSE(both->check());
}

TEST_F(RulesTest, RulesAreFollowed) {
    // The mood is set before the instances are made, so they begin true and the first change they
    // tell of is a fall.
    mood_->setValue(50);
    const auto list = rules(isHungry_ + inGoodMood_);
    const auto live = list->createInstance();
    const auto other = list->createInstance();
    EXPECT_TRUE(live->active()->triggerValue());

    std::string told;
    live->active()->triggerSignal().add(
        nullptr, [&](ITrigger& all) { told += all.triggerValue() ? '1' : '0'; });
    mood_->setValue(40);
    mood_->setValue(30);
    hungry_->setTriggerValue(false);
    // Three changes give one signal: 40 turns the result false, and the later two leave it false.
    EXPECT_EQ(told, "0");

    live->release();
    // Each live instance has its own listener on the mood, so releasing one leaves the other's in
    // place.
    EXPECT_EQ(mood_->propertyChangedSignal().numListeners(), 1);
    other->release();
    EXPECT_EQ(mood_->propertyChangedSignal().numListeners(), 0);
    EXPECT_EQ(hungry_->triggerSignal().numListeners(), 0);
}

TEST_F(RulesTest, SeveralConditionsMustAllBeAsTheyAreWanted) {
    const auto a = make<Trigger>(), b = make<Trigger>();
    injector_->map<Trigger>("a").toValue(a);
    injector_->map<Trigger>("b").toValue(b);
    // At first, with "a" reached, with "b" too; then when released.
    const struct {
        // `checked` has a digit for each of the three steps, and `followed` has a fourth for the
        // time after `destroy()`. With place a and unknown b, "010" reads: a not reached yet, then
        // a alone, then b spoiling it. With no conditions a check holds, yet the live rule stays
        // false.
        const char *children, *checked, *followed;
    } cases[] = {
        {"", "111", "0000"},
        {"<place>a</place><place>b</place>", "001", "0010"},
        {"<place>a</place><unknown>b</unknown>", "010", "0100"},
    };
    for (const auto& [children, checked, followed] : cases) {
        a->setTriggerValue(false);
        b->setTriggerValue(false);
        const auto list = rules(std::string("<Rule type='reached'>") + children + "</Rule>");
        // The rule is made without the list's own instance, so the test has to destroy it itself.
        const Ref<Rule> live = list->list().front()->createRuleInstance(*injector_);
        std::string checks, values;
        // The empty reference comes first so that the opening state is recorded before any trigger
        // is set.
        for (const Ref<Trigger>& next : {Ref<Trigger>(), a, b}) {
            if (next) next->setTriggerValue(true);
            checks += std::to_string(list->check());
            values += std::to_string(live->triggerValue());
        }
        live->destroy();
        EXPECT_EQ(checks, checked) << children;
        EXPECT_EQ(values + std::to_string(live->triggerValue()), followed) << children;
    }
}

TEST_F(RulesTest, ARuleMayFallWhenItEnds) {
    bool told = false;
    // The condition stays true throughout, so only the end of the rule can turn it false. The
    // listener must still be connected at that moment to hear of it.
    const auto rule = make<Rule>([] { return true; }, Rule::AtEnd::BecomeFalse);
    rule->triggerSignal().add(nullptr, [&] { told = true; });
    rule->destroy();
    EXPECT_TRUE(told);
    EXPECT_FALSE(rule->triggerValue());
}

TEST_F(RulesTest, ChanceIsForChecksOnly) {
    Random::shared().setSeed(1);
    const auto quarter = rules(chance("0.25"));
    int held = 0;
    for (int i = 0; i < 10000; ++i) held += quarter->check();
    // The fixed seed makes the draws repeatable. The spread of such a count is about 43 (the root
    // of 10000 * 0.25 * 0.75), so 150 leaves some three and a half times that.
    EXPECT_NEAR(held, 2500, 150);
    EXPECT_TRUE(rules(chance("1"))->check());
    EXPECT_FALSE(rules(chance("0"))->check());
    // A chance is drawn anew at each check and has no subject to follow, so a live instance is
    // refused.
    EXPECT_THROW(quarter->createInstance(), Error);
}

TEST_F(RulesTest, UnknownTypesAndComparisonsAreErrors) {
    // Type names are matched by case. All three errors come while the list is read, before any
    // check.
    EXPECT_THROW(rules("<Rule type='Chance'><chance>1</chance></Rule>"), Error);
    EXPECT_THROW(rules("<Rule><chance>1</chance></Rule>"), Error);
    EXPECT_THROW(rules("<Rule type='mood'><cmp/><value>1</value></Rule>"), Error);
}

}  // namespace
}  // namespace model::rules
