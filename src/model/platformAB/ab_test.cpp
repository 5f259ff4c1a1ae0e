/*
 * Runs experiments. An ABOption maps variant names to values, settles on one variant the first
 * time it is asked for and writes the choice to the settings under the test's name. ABTestRequest
 * keeps the options by test name and joins their choices into a query string, while
 * ABSingletonProvider registers an option whose values are providers and passes injections on to
 * the chosen one. Variants have to be added before anybody asks for the active one, since asking
 * closes the option.
 */
#include "model/platformAB/ab_test.h"

#include "model/platform/client.h"
#include "platform/controls/label.h"
#include "platform/controls/toggle.h"
#include "platform/core/random.h"
#include "view/windows/settings/settings_window_view.h"

namespace model::platformAB {
namespace {

// Builds the object with the injector of whoever asks first and hands the same one to later
// askers. After dispose() the next request builds a new one.
class SingletonProvider final : public IProvider {
public:
    explicit SingletonProvider(Maker maker) : maker_(maker) {}

    Ref<Object> apply(const Inject& in) override {
        if (!made_) made_ = maker_.make(in.injector(), {});
        return made_;
    }
    void dispose() override {
        // The field is emptied before destroy() runs, so a repeated dispose() finds nothing to do.
        if (made_) std::exchange(made_, nullptr)->destroy();
    }

private:
    const Maker maker_;
    Ref<Object> made_;
};

/// The name of an experiment, a button for each variant, and what the chosen one stands for.
class ABOptionView final : public LayoutGroup {
public:
    explicit ABOptionView(Ref<ABOption> option) : option_(std::move(option)) {}

    void init() override {
        setLayout(make<HorizontalLayout>());
        addChild(make<Label>(option_->optionName()));
        for (const std::string& variant : option_->variants()) {
            const auto button = make<Toggle>(nullptr, variant);
            button->setName("#" + option_->optionName() + "_" + variant);
            choice_->add(button);
            // Asking for the active name settles an experiment that was still open. The listener
            // is attached after the loop, so this first selection isn't meant to pass through it.
            if (variant == option_->activeName()) button->setSelected(true);
            addChild(button);
        }
        const auto value = make<Label>(option_->activeValue().toText());
        addChild(value);
        choice_->changed.add(this, [this, value](int index) {
            // The buttons were added in the order of variants(), so the index of the button is
            // that of the variant.
            option_->updateVariant(option_->variants()[static_cast<size_t>(index)]);
            value->setText(option_->activeValue().toText());
        });
    }

private:
    Ref<ABOption> option_;
    const Ref<ToggleGroup> choice_ = make<ToggleGroup>();
};

class ABSettingsMediator final : public Mediator {
public:
    explicit ABSettingsMediator(Inject in) : window_(in), tests_(in) {}

    void init() override {
        for (const Ref<ABOption>& each : tests_->options()) {
            window_->develop().addChild(make<ABOptionView>(each));
        }
    }

private:
    Ref<view::SettingsWindowView> window_;
    Ref<IABTestRequest> tests_;
};

}  // namespace

// Throws once the active variant has been asked for, because the choice was made among the
// variants known then. A repeated name throws too, and the first value stays.
ABOption& ABOption::option(const std::string& variant, Value value) {
    if (active_) throw Error("Тест " + name_ + " уже был активирован");
    if (!values_.emplace(variant, std::move(value)).second) {
        throw Error("Значение " + variant + " уже зарегистрировано для теста " + name_);
    }
    // The map finds values by name; this list gives variants the index that the draw and the
    // buttons use.
    variants_.push_back(variant);
    return *this;
}

// The first call decides and later ones return the result. With variants "a" and "b", a stored "b"
// is taken again, but a stored "c" is unknown, so an index below 2 is drawn. Without variants
// nothing is read or written.
const std::string& ABOption::activeName() {
    if (std::exchange(active_, true) || variants_.empty()) return activeName_;
    const std::string stored = settings_->readStringDef(name_, "");
    const auto draw = [this] {
        const int count = static_cast<int>(variants_.size());
        return variants_[static_cast<size_t>(Random::shared().below(count))];
    };
    // A drawn variant is written back at once, so the next run finds it instead of drawing again.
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

// The name has to be unique, as it is also the key in the settings and in the query string.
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

// Asking settles every registered option. Tests "a" and "b" with variants "x" and "y" give
// "a=x&b=y". The string is built once and kept, so a later switch of variant doesn't show in it.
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

Ref<IProvider> ABSingletonProvider::singletonOf(Maker maker) {
    return make<SingletonProvider>(maker);
}

// The provider is remembered so that dispose() reaches the one that was used, without asking the
// option again.
Ref<Object> ABSingletonProvider::apply(const Inject& in) {
    lastUsed_ = option_->activeValue().object<IProvider>();
    if (!lastUsed_) throw Error("The experiment " + option_->optionName() + " has no variants");
    return lastUsed_->apply(in);
}

void ABSingletonProvider::dispose() {
    if (lastUsed_) std::exchange(lastUsed_, nullptr)->dispose();
}

void ABTestConfig::configure() {
    map<IABTestRequest>().toSingleton();
    // Both interfaces lead to the same object, so the status is read from the options that were
    // registered.
    map<IABTestStatus>().toMapping<IABTestRequest>();
    mediator<view::SettingsWindowView, ABSettingsMediator, platform::IsDeveloper>();
}

}  // namespace model::platformAB
