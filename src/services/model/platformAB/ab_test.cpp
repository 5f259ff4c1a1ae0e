#include "services/model/platformAB/ab_test.h"

#include "platform/core/random.h"

namespace model::platformAB {
namespace {

class SingletonProvider final : public IProvider {
public:
    explicit SingletonProvider(Maker maker) : maker_(maker) {}

    Ref<Object> apply(const Inject& in) override {
        if (!made_) made_ = maker_.make(in.injector(), {});
        return made_;
    }
    void dispose() override {
        if (made_) std::exchange(made_, nullptr)->destroy();
    }

private:
    const Maker maker_;
    Ref<Object> made_;
};

class PlainValueProvider final : public IProvider {
public:
    explicit PlainValueProvider(std::any value) : value_(make<PlainValue>(std::move(value))) {}

    Ref<Object> apply(const Inject&) override { return value_; }

private:
    const Ref<PlainValue> value_;
};

}  // namespace

ABOption& ABOption::option(const std::string& variant, Value value) {
    if (active_) throw Error("Тест " + name_ + " уже был активирован");
    if (!values_.emplace(variant, std::move(value)).second) {
        throw Error("Значение " + variant + " уже зарегистрировано для теста " + name_);
    }
    variants_.push_back(variant);
    return *this;
}

const std::string& ABOption::activeName() {
    if (std::exchange(active_, true) || variants_.empty()) return activeName_;
    const std::string stored = settings_->readStringDef(name_, "");
    const auto draw = [this] {
        const int count = static_cast<int>(variants_.size());
        return variants_[static_cast<size_t>(Random::shared().below(count))];
    };
    updateVariant(values_.contains(stored) ? stored : draw());
    return activeName_;
}

Value ABOption::activeValue() {
    const auto found = values_.find(activeName());
    return found == values_.end() ? Value() : found->second;
}

void ABOption::updateVariant(const std::string& variant) {
    activeName_ = variant;
    settings_->writeString(name_, variant);
}

Ref<ABOption> ABTestRequest::register_(const std::string& testName) {
    if (options_.contains(testName)) {
        throw Error("Тест с именем " + testName + " уже зарегистрирован");
    }
    return options_[testName] = injector_.create<ABOption>(testName);
}

std::vector<Ref<ABOption>> ABTestRequest::options() const {
    std::vector<Ref<ABOption>> sorted;
    for (const auto& [name, option] : options_) sorted.push_back(option);
    return sorted;
}

std::string ABTestRequest::asQueryString() const {
    if (query_) return *query_;
    std::string query;
    for (const auto& [name, option] : options_) {
        query += (query.empty() ? "" : "&") + name + "=" + option->activeName();
    }
    return *(query_ = query);
}

ABSingletonProvider::ABSingletonProvider(Injector& injector, const std::string& testName)
    : option_(injector.get<IABTestRequest>()->register_(testName)) {}

Ref<ABSingletonProvider> ABSingletonProvider::option(const std::string& variant,
                                                     const Ref<IProvider>& provider) {
    option_->option(variant, provider);
    return this;
}

Ref<ABSingletonProvider> ABSingletonProvider::optionValue(const std::string& variant,
                                                          std::any value) {
    return option(variant, make<PlainValueProvider>(std::move(value)));
}

Ref<IProvider> ABSingletonProvider::singletonOf(Maker maker) {
    return make<SingletonProvider>(maker);
}

Ref<Object> ABSingletonProvider::apply(const Inject& in) {
    lastUsed_ = option_->activeValue().object<IProvider>();
    if (!lastUsed_) throw Error("The experiment " + option_->optionName() + " has no variants");
    return lastUsed_->apply(in);
}

void ABSingletonProvider::dispose() {
    if (lastUsed_) std::exchange(lastUsed_, nullptr)->dispose();
}

}  // namespace model::platformAB
