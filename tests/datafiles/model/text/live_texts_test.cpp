/*
 * Tests texts that are put together from other sources and change with them: a proxy, joined
 * texts, a property of an object and a text with named values. Changes stands in for a viewer by
 * listening to a text. The tests compare what is rendered with how often the viewer was told, and
 * check that sources are let go once nobody looks or the text is released.
 */
#include "datafiles/model/text/live_texts.h"

#include "datafiles/model/text/fixture.h"
#include "utils/trigger/trigger.h"

namespace model::text {
namespace {

using LiveTextsTest = TextTest;

class Counter final : public ObservableObject {
public:
    int amount() const { return amount_; }
    void setAmount(int amount) {
        // Stored before the signal, because a text told of the change may read the amount at once.
        amount_ = amount;
        notify("amount", amount);
    }
    const PropertyTable* properties() const override {
        // Lets a text read the amount by its name. The table is static, so the pointer stays valid
        // after the call.
        static const PropertyTable table = PropertyTable().add<&Counter::amount>("amount");
        return &table;
    }

private:
    int amount_ = 1;
};

TEST_F(LiveTextsTest, ProxyFollowsItsPresentText) {
    const auto proxy = make<TextItemProxy>();
    const auto first = make<DirectionalTextItem>("a");
    const auto second = make<DirectionalTextItem>("b");
    const Changes changes(proxy);
    EXPECT_EQ(proxy->render(), "");
    proxy->setText(first);
    first->setValue("a");
    // One change for the new text and one for its `setValue`, which tells even though the value
    // was "a" before.
    EXPECT_EQ(changes.count, 2);
    proxy->setText(second);
    first->setValue("c");
    // Only the switch to the second text counts, as the first is no longer followed.
    EXPECT_EQ(changes.count, 3);
    EXPECT_EQ(proxy->render(), "b");
}

TEST_F(LiveTextsTest, JoinedTextsAndPropertiesFollowTheirSourcesWhileSeen) {
    const auto counter = make<Counter>();
    const auto amount = PropertyText(counter, "amount", "%d pieces");
    const auto joined = make<JoinedText>("%d/%d", make<JustText>("12.7"), amount);
    counter->setAmount(30);
    // %d takes the leading whole number of "12.7", but gives 0 for "30 pieces", which is not a
    // number as a whole.
    EXPECT_EQ(joined->render(), "12/0");
    EXPECT_EQ(amount->render(), "30 pieces");
    // Rendering reads the counter directly and leaves no listener behind.
    EXPECT_EQ(counter->propertyChangedSignal().numListeners(), 0);
    {
        const Changes changes(joined);
        // Listening to the joined text reaches through the property text down to the counter.
        EXPECT_EQ(counter->propertyChangedSignal().numListeners(), 1);
        EXPECT_EQ(amount->render(), "30 pieces");
        counter->setAmount(31);
        EXPECT_EQ(changes.count, 1);
        EXPECT_EQ(amount->render(), "31 pieces");
        // A change of another property must not count as a change of this text.
        counter->propertyChangedSignal().dispatch(*counter, "other", nullptr);
        EXPECT_EQ(changes.count, 1);
    }
    EXPECT_EQ(counter->propertyChangedSignal().numListeners(), 0);
}

TEST_F(LiveTextsTest, NamedValuesFillAText) {
    const auto operators = context_->injector().get<TextStorageEnv>();
    const auto text = make<SuperTextItem>(make<TextItem>(operators, "", "{. amount} {. unit}"));
    // The inner text has no amount of its own and takes that of the outer one, hence "x3".
    text->envConst("amount", 3)->envValue("unit", make<TextItem>(operators, "", "x{. amount}"));
    EXPECT_EQ(text->render(), "3 x3");
    // Values given for one rendering go before the stored ones, in the inner text as well.
    EXPECT_EQ(text->render(make<ValueRecord>(std::vector<ValueRecord::Field>{{"amount", 5}}).get()),
              "5 x3");

    const auto unit = make<DirectionalTextItem>("kg");
    text->envValue("unit", unit);
    const Changes changes(text);
    unit->setValue("g");
    EXPECT_EQ(changes.count, 1);
    EXPECT_EQ(text->render(), "3 g");
    text->clearValue("amount");
    // A cleared name is still known and renders as nothing. After the release below it is unknown
    // and shows as (amount=?).
    EXPECT_EQ(text->render(), " g");
    text->release();
    // The three are the new unit, the cleared amount and the release.
    EXPECT_EQ(changes.count, 3);
    unit->setValue("t");
    EXPECT_EQ(changes.count, 3);
    EXPECT_EQ(text->render(), "(amount=?) (unit=?)");
}

}  // namespace
}  // namespace model::text
