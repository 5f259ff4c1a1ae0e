#include "services/model/platformAB/ab_test.h"

#include <set>

#include "app/model/platformAB/ab_test_config.h"
#include "services/model/stored_data.h"

namespace model::platformAB {
namespace {

class ABTest : public StoredDataTest {
protected:
    void configure(Context& context) override { context.configure<ABTestConfig>(); }
    Injector& injector() const { return context_->injector(); }

    Ref<ABOption> test(const std::string& name, const std::vector<std::string>& variants) {
        const Ref<ABOption> option = injector().get<IABTestRequest>()->register_(name);
        for (const std::string& each : variants) option->option(each, "value " + each);
        return option;
    }
};

TEST_F(ABTest, ADeviceKeepsItsVariantAsLongAsThereIsSuchAOne) {
    std::vector<std::string> first;
    for (int i = 0; i < 40; ++i) first.push_back(test(std::to_string(i), {"a", "b"})->activeName());
    EXPECT_EQ(std::set(first.begin(), first.end()).size(), 2u);
    restart();
    for (size_t i = 0; i < 40; ++i) {
        EXPECT_EQ(test(std::to_string(i), {"a", "b"})->activeValue().toText(), "value " + first[i]);
    }
    restart();
    EXPECT_EQ(test("0", {"c"})->activeName(), "c");
}

TEST_F(ABTest, AllReportsOfARunTellTheSame) {
    test("b", {"1"});
    const Ref<ABOption> a = test("a", {"2"});
    EXPECT_EQ(injector().get<IABTestStatus>()->asQueryString(), "a=2&b=1");
    a->updateVariant("3");
    EXPECT_EQ(a->activeName(), "3");
    EXPECT_EQ(injector().get<IABTestStatus>()->asQueryString(), "a=2&b=1");
}

TEST_F(ABTest, RefusesWhatComesTwiceOrTooLate) {
    const Ref<ABOption> option = test("ntf", {"1"});
    EXPECT_THROW(test("ntf", {}), Error);
    EXPECT_THROW(option->option("1", true), Error);
    option->activeName();
    EXPECT_THROW(option->option("2", true), Error);
}

struct Prices : virtual Object {};
struct Cheap final : Prices {};
struct Dear final : Prices {};

TEST_F(ABTest, DecidesWhatAMappingGives) {
    injector().map<Prices>().toProvider(make<ABSingletonProvider>(injector(), "prices")
                                            ->optionSingleton<Cheap>("cheap")
                                            ->optionSingleton<Dear>("dear"));
    const Ref<Prices> prices = injector().get<Prices>();
    EXPECT_EQ(injector().get<Prices>(), prices);
    EXPECT_EQ(injector().get<IABTestStatus>()->asQueryString(),
              cast<Cheap>(prices) ? "prices=cheap" : "prices=dear");
    injector().unmap<Prices>();
    EXPECT_TRUE(prices->destroyed());
}

TEST_F(ABTest, GivesPlainValuesOfTheMappedTypeOnly) {
    const auto experiment = [&](const std::string& name) {
        const auto provider = make<ABSingletonProvider>(injector(), name);
        injector().map<bool>(name).toProvider(provider);
        return provider;
    };
    experiment("on")->optionValue("1", true);
    experiment("number")->optionValue("1", 1);
    experiment("object")->optionSingleton<Cheap>("1");
    EXPECT_TRUE(injector().value<bool>("on"));
    EXPECT_THROW(injector().value<bool>("number"), Error);
    EXPECT_THROW(injector().value<bool>("object"), Error);
}

}  // namespace
}  // namespace model::platformAB
