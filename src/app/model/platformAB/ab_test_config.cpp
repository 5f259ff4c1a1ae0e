#include "app/model/platformAB/ab_test_config.h"

#include "app/view/windows/settings/settings_window_view.h"
#include "platform/controls/label.h"
#include "platform/controls/toggle.h"
#include "services/model/platform/client.h"
#include "services/model/platformAB/ab_test.h"

namespace model::platformAB {
namespace {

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
            if (variant == option_->activeName()) button->setSelected(true);
            addChild(button);
        }
        const auto value = make<Label>(option_->activeValue().toText());
        addChild(value);
        choice_->changed.add(this, [this, value](int index) {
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

void ABTestConfig::configure() {
    map<IABTestRequest>().toSingleton();
    map<IABTestStatus>().toMapping<IABTestRequest>();
    mediator<view::SettingsWindowView, ABSettingsMediator, platform::IsDeveloper>();
}

}  // namespace model::platformAB
