#pragma once

#include <any>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/context.h"
#include "services/model/platformAB/ab_test_status.h"
#include "services/model/settings/local_settings.h"

namespace model::platformAB {

/// An experiment with several variants. A device draws one when it is first asked, and keeps it.
class ABOption final : public virtual Object {
public:
    ABOption(Inject in, std::string name) : name_(std::move(name)), settings_(in) {}

    const std::string& optionName() const { return name_; }
    const std::vector<std::string>& variants() const { return variants_; }
    /// Adds a variant; only before anybody has asked for the active one.
    ABOption& option(const std::string& variant, Value value);

    /// Empty without any variants.
    const std::string& activeName();
    Value activeValue();
    /// Makes another variant the active one: developers want to see them all.
    void updateVariant(const std::string& variant);

private:
    const std::string name_;
    Ref<settings::ILocalSettings> settings_;
    std::vector<std::string> variants_;
    std::map<std::string, Value> values_;
    std::string activeName_;
    bool active_ = false;
};
using IABOption = ABOption;

/// All experiments of the game, in the order of their names.
class ABTestRequest final : public IABTestStatus {
public:
    explicit ABTestRequest(Inject in) : injector_(in.injector()) {}

    Ref<ABOption> register_(const std::string& testName);
    std::vector<Ref<ABOption>> options() const;
    /// As it was when somebody first asked: all reports of one run tell the same.
    std::string asQueryString() const override;

private:
    Injector& injector_;
    std::map<std::string, Ref<ABOption>> options_;
    mutable std::optional<std::string> query_;
};
using IABTestRequest = ABTestRequest;

/// Lets an experiment decide what a mapping gives:
///
///     map<IPrices>().toProvider(make<ABSingletonProvider>(injector(), "prices")
///         ->optionSingleton<Cheap>("a")->optionSingleton<Dear>("b"));
///     map<bool>("hints").toProvider(make<ABSingletonProvider>(injector(), "hints")
///         ->optionValue("1", false)->optionValue("2", true));
class ABSingletonProvider final : public IProvider {
public:
    ABSingletonProvider(Injector& injector, const std::string& testName);

    Ref<ABSingletonProvider> option(const std::string& variant, const Ref<IProvider>& provider);
    template <class Made>
    Ref<ABSingletonProvider> optionSingleton(const std::string& variant) {
        return option(variant, singletonOf(makerOf<Made>()));
    }
    /// A plain value, of exactly the mapped type.
    Ref<ABSingletonProvider> optionValue(const std::string& variant, std::any value);

    Ref<Object> apply(const Inject& in) override;
    void dispose() override;

private:
    static Ref<IProvider> singletonOf(Maker maker);

    Ref<ABOption> option_;
    Ref<IProvider> lastUsed_;
};

}  // namespace model::platformAB
