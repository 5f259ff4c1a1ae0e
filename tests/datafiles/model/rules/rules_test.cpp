#include <gtest/gtest.h>

#include "datafiles/model/rules/rule_types.h"
#include "utils/flags/flag_set.h"

namespace model::rules {
namespace {

class Scale final : public ObservableObject {
public:
    double value() const { return value_; }
    void setValue(double value) {
        value_ = value;
        notify("value", value);
    }

private:
    double value_ = 0;
};

class Item final : public ObservableObject {
public:
    int amount() const { return amount_; }
    void give() { notify("amount", ++amount_); }

private:
    int amount_ = 0;
};

class ItemAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
    const Ref<Item>& itemInstance() const { return item_; }

private:
    Ref<Item> item_ = make<Item>();
};

class Inventory final : public assets::AssetStorage<ItemAsset> {
public:
    Inventory(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "item") {}
    const Ref<ItemAsset>& getInventoryAsset(const std::string& name) const {
        return getAsset(name);
    }
};

class TotalPower final : public ObservableObject {
public:
    double totalPower() const { return 700; }
};

class Goal final : public virtual Object {
public:
    const Ref<Trigger>& completed() const { return completed_; }

private:
    Ref<Trigger> completed_ = make<Trigger>();
};

class GoalAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
    const Ref<Goal>& getInstance() const { return goal_; }

private:
    Ref<Goal> goal_ = make<Goal>();
};

class Goals final : public assets::AssetStorage<GoalAsset> {
public:
    Goals(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "goal") {}
};

/// Names of places, quests or pages.
class Records final : public assets::AssetStorage<assets::AssetItem> {
public:
    Records(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "record") {}
    const Ref<assets::AssetItem>& getQuestFromName(const std::string& name) const {
        return getAsset(name);
    }
};

/// Plays the world, the quests and the diary at once: whatever is `reached` is open, closed, found.
class Story final : public ObservableObject {
public:
    using Record = Ref<assets::AssetItem>;
    struct Status {
        Ref<ITrigger> opened;
        const Ref<ITrigger>& openedStatus() const { return opened; }
    };

    explicit Story(Ref<Records> records) : records_(std::move(records)) {}
    void goTo(const std::string& name) {
        location_ = records_->getAsset(name);
        notify("location", location_);
    }
    void reach(const std::string& name) { reached_->put(records_->getAsset(name)); }
    void readAll() {
        unread_ = false;
        notify("notifyCount", 0);
    }

    const Record& location() const { return location_; }
    std::optional<Status> getStatus(const Record& place) { return {{reached_->trigger(place)}}; }
    Ref<ITrigger> closedQuestsTrigger(const Record& quest) { return reached_->trigger(quest); }
    Story* getAsset(const std::string&) { return this; }
    Story* diaryInstance() { return this; }
    Story* notifyView() { return this; }
    const Ref<Records>& pages() const { return records_; }
    const Ref<utils::Set>& pagesSet() const { return reached_; }
    bool isMarked(const Record&) const { return unread_; }

private:
    Ref<Records> records_;
    Ref<utils::Set> reached_ = make<utils::Set>();
    Record location_;
    bool unread_ = true;
};

class RulesTest : public testing::Test {
protected:
    RulesTest() {
        Type::add<ChanceAsset>("chance");
        Type::add<PropertyScaleAsset<Scale>>("propertyScale");
        Type::add<FlagActiveAsset<Trigger>>("flagActive");
        Type::add<InventoryAsset<Inventory, Item>>("inventory");
        Type::add<TotalLocationsPowerAsset<TotalPower>>("totalLocationsPower");
        Type::add<QuestGoalCompletedAsset<Goals>>("questGoalCompleted");

        injector_->map<Scale>("mood").toValue(scale_);
        injector_->map<Trigger>("hungry").toValue(hungry_);
        injector_->map<TotalPower>().toValue(make<TotalPower>());
        document_ = XmlElement::parse("<data><item name='apple'/><goal name='bridge'/></data>");
        inventory_ = make<Inventory>(*root_, *document_);
        goals_ = make<Goals>(*root_, *document_);
        injector_->map<Inventory>().toValue(inventory_);
        injector_->map<Goals>().toValue(goals_);
    }

    Ref<RuleAssetsList> rules(const std::string& children) {
        document_ = XmlElement::parse("<owner>" + children + "</owner>");
        return make<RuleAssetsList>(*root_, *document_);
    }
    static std::string chance(const char* chance) {
        return std::string("<Rule type='chance'><chance>") + chance + "</chance></Rule>";
    }

    const std::string isHungry_ =
        "<Rule type='flagActive'><flag>hungry</flag><value>true</value></Rule>";
    const std::string noApple_ =
        "<Rule type='inventory'><inventoryItem>apple</inventoryItem><cmp>eq</cmp>"
        "<amount>0</amount></Rule>";
    const std::string inGoodMood_ =
        "<Rule type='propertyScale'><scale>mood</scale><cmp>ge</cmp><value>50</value></Rule>";

    Ref<Injector> injector_ = make<Injector>();
    Ref<assets::AssetEnvironmentRoot> root_ = make<assets::AssetEnvironmentRoot>(*injector_);
    Ref<XmlElement> document_;
    Ref<Scale> scale_ = make<Scale>();
    Ref<Trigger> hungry_ = make<Trigger>(true);
    Ref<Inventory> inventory_;
    Ref<Goals> goals_;
};

TEST_F(RulesTest, WithoutRulesAllIsWell) {
    const auto none = rules("<UnlockRule type='chance'><chance>0</chance></UnlockRule>");
    EXPECT_TRUE(none->check());
    const auto live = none->createInstance();
    EXPECT_TRUE(live->active()->triggerValue());
    live->release();
    EXPECT_FALSE(live->active());
}

TEST_F(RulesTest, AllMustHold) {
    const auto both = rules(isHungry_ + inGoodMood_);
    EXPECT_FALSE(both->check());
    scale_->setValue(50);
    EXPECT_TRUE(both->check());
    hungry_->setTriggerValue(false);
    EXPECT_FALSE(both->check());
}

TEST_F(RulesTest, RulesAreFollowed) {
    const auto list = rules(isHungry_ + noApple_);
    const auto live = list->createInstance();
    const auto other = list->createInstance();
    EXPECT_TRUE(live->active()->triggerValue());

    std::string told;
    live->active()->triggerSignal().add(
        nullptr, [&](ITrigger& all) { told += all.triggerValue() ? '1' : '0'; });
    const Ref<Item> apple = inventory_->getAsset("apple")->itemInstance();
    apple->give();
    apple->give();
    hungry_->setTriggerValue(false);
    EXPECT_EQ(told, "0");

    live->release();
    EXPECT_EQ(apple->propertyChangedSignal().numListeners(), 1);
    other->release();
    EXPECT_EQ(apple->propertyChangedSignal().numListeners(), 0);
    EXPECT_EQ(hungry_->triggerSignal().numListeners(), 0);
}

TEST_F(RulesTest, GoalsAndPowerCount) {
    const auto list = rules(
        "<Rule type='totalLocationsPower'><cmp>lt</cmp><value>701</value></Rule>"
        "<Rule type='questGoalCompleted'><goal>bridge</goal></Rule>");
    const auto live = list->createInstance();
    EXPECT_FALSE(list->check());
    goals_->getAsset("bridge")->getInstance()->completed()->setTriggerValue(true);
    EXPECT_TRUE(list->check());
    EXPECT_TRUE(live->active()->triggerValue());
    live->release();
}

TEST_F(RulesTest, PlacesQuestsAndPagesCount) {
    Type::add<ActiveLocationAsset<Story>>("activeLocation");
    Type::add<OpenedLocationAsset<Story, Records>>("openedLocation");
    Type::add<QuestClosedAsset<Story, Records>>("questClosed");
    Type::add<HasPageAsset<Story>>("hasPage");
    Type::add<ReadPageAsset<Story, Story>>("readPage");
    const auto names = XmlElement::parse("<data><record name='a'/><record name='b'/></data>");
    const auto records = make<Records>(*root_, *names);
    injector_->map<Records>().toValue(records);

    // At first, with "a" reached, with "b" too, with all read, at "a", at "b"; then when released.
    const struct {
        const char *type, *children, *checked, *followed;
    } cases[] = {
        {"activeLocation", "", "111111", "1111110"},
        {"activeLocation", "<locationClass>a</locationClass>", "000010", "0000100"},
        {"activeLocation", "<negativeLocationClass>a</negativeLocationClass>", "111101", "1111010"},
        {"openedLocation", "", "111111", "0000000"},
        {"openedLocation", "<locationClass>a</locationClass><locationClass>b</locationClass>",
         "001111", "0011110"},
        {"questClosed", "<quest>a</quest><openedQuest>b</openedQuest>", "010000", "0100000"},
        {"hasPage", "<diary>d</diary>", "111111", "1111110"},
        {"hasPage", "<diary>d</diary><page>a</page><absentPage>b</absentPage>", "010000",
         "0100000"},
        {"readPage", "<diary>d</diary><page>a</page>", "000111", "0001111"},
    };
    for (const auto& [type, children, checked, followed] : cases) {
        const auto story = make<Story>(records);
        injector_->map<Story>().toValue(story);
        const auto list = rules(std::string("<Rule type='") + type + "'>" + children + "</Rule>");
        const Ref<Rule> live = list->list().front()->createRuleInstance(*injector_);
        const std::function<void()> steps[] = {
            [] {},
            [&] { story->reach("a"); },
            [&] { story->reach("b"); },
            [&] { story->readAll(); },
            [&] { story->goTo("a"); },
            [&] { story->goTo("b"); },
        };
        std::string checks, values;
        for (const auto& step : steps) {
            step();
            checks += std::to_string(list->check());
            values += std::to_string(live->triggerValue());
        }
        live->destroy();
        EXPECT_EQ(checks, checked) << type << children;
        EXPECT_EQ(values + std::to_string(live->triggerValue()), followed) << type << children;
        injector_->unmap<Story>();
    }
}

TEST_F(RulesTest, ARuleMayFallWhenItEnds) {
    bool told = false;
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
    EXPECT_NEAR(held, 2500, 150);
    EXPECT_TRUE(rules(chance("1"))->check());
    EXPECT_FALSE(rules(chance("0"))->check());
    EXPECT_THROW(quarter->createInstance(), Error);
}

TEST_F(RulesTest, UnknownTypesAndComparisonsAreErrors) {
    EXPECT_THROW(rules("<Rule type='Chance'><chance>1</chance></Rule>"), Error);
    EXPECT_THROW(rules("<Rule><chance>1</chance></Rule>"), Error);
    EXPECT_THROW(
        rules("<Rule type='propertyScale'><scale>mood</scale><cmp/><value>1</value></Rule>"),
        Error);
}

}  // namespace
}  // namespace model::rules
