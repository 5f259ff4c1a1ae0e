/*
 * Checks two independent pieces of the model: a statistic that others change by name, and a
 * feature that is switched by a rule, blocks and requests. The statistic lives in the fixture's
 * game, where a command registers it under "gameEnterPrice", so the test calls NtfInit before it
 * looks the name up. What addAbsolute() and addRelative() return takes the change back on
 * release(). The feature needs no game and is built directly on a trigger.
 */
#include "services/model/stats/stats.h"

#include "services/model/features/directional_feature.h"
#include "services/model/stored_data.h"

namespace model {
namespace {

class Price final : public stats::AbstractStat {
public:
    explicit Price(Inject in) : AbstractStat(in, 1) {}
};
class RegisterPrice final : public Command {
public:
    explicit RegisterPrice(Inject in) : request_(in) {}
    void execute() override { request_->registerStat<Price>("gameEnterPrice"); }

private:
    Ref<stats::IStatsReuqest> request_;
};

class StatsTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        context.configure<stats::StatsConfig>();
        context.commands().map<stats::NtfRequestStats, RegisterPrice>();
    }
};

TEST_F(StatsTest, IsChangedForAWhileByAnybodyWhoKnowsItsName) {
    Injector& injector = context_->injector();
    injector.get<config::NtfInit>()->call();
    const auto price = injector.get<Price>();
    const auto found = injector.get<stats::IStat>("gameEnterPrice");
    EXPECT_EQ(found, price);
    std::vector<double> told;
    price->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view, const Value& value) {
            told.push_back(value.toNumber());
        });
    const auto absolute = found->addAbsolute(1);
    const auto relative = found->addRelative(1);
    (void)found->addRelative(0);
    // The relative part multiplies and the absolute part is added afterwards: 5 * (1 + 1) + 1 =
    // 11. The base value of 1 thus goes to 2, then to 1 * 2 + 1 = 3.
    EXPECT_EQ(price->calc(5), 11);
    relative->release();
    relative->release();
    absolute->release();
    // Only real changes are told: the relative change of 0 and the second release() of the same
    // handle leave no entry.
    EXPECT_EQ(told, (std::vector<double>{2, 3, 2, 1}));
    EXPECT_FALSE(injector.has<stats::IStat>("unknown"));

    price->propertyChangedSignal().addOnce(nullptr, [] { throw Error("no"); });
    // When a listener throws, the caller gets the error and no handle to release, so the change
    // must not stay: the value is 1 again.
    EXPECT_THROW(found->addAbsolute(1), Error);
    EXPECT_EQ(price->value(), 1);
}

class Bushes final : public features::DirectionalFeature {
public:
    explicit Bushes(Ref<ITrigger> rule) : rule_(std::move(rule)) {}

protected:
    Ref<ITrigger> createDefaultRule() override { return rule_; }

private:
    Ref<ITrigger> rule_;
};

TEST(DirectionalFeatureTest, FollowsItsRuleUnlessBlockedOrRequested) {
    const auto rule = make<Trigger>(true);
    const auto feature = make<Bushes>(rule);
    std::string active;
    const auto look = [&] { active += feature->active()->triggerValue() ? '+' : '-'; };
    look();
    // Two blocks with the same argument count separately, so releasing one of them further down
    // still leaves the feature blocked.
    const auto block = feature->block(rule.get());
    const auto again = feature->block(rule.get());
    look();
    const auto request = feature->request(rule.get());
    look();
    request->release();
    block->release();
    look();
    again->release();
    look();
    rule->setTriggerValue(false);
    look();
    const auto connected = make<Trigger>(true);
    feature->requestSlot()->connect(connected);
    look();
    // In order: the rule is on, blocked, requested despite both blocks, one block left, none left,
    // the rule is off, a connected trigger requests it.
    EXPECT_EQ(active, "+-+-+-+");
    feature->destroy();
    EXPECT_EQ(rule->triggerSignal().numListeners(), 0);
}

}  // namespace
}  // namespace model
