/*
 * Builds a column of rows, one for each currency and each scale, whose buttons write straight to
 * the model. The labels are bound to the same objects, so a click changes the model and the text
 * follows from its notification.
 */
#include "player/view/profile/profile_panel.h"

#include <algorithm>
#include <cmath>

#include "platform/controls/label.h"
#include "platform/controls/toggle.h"
#include "platform/display/images.h"
#include "utils/binding/value_handle.h"

namespace view {

void ProfilePanel::init() {
    using namespace model::profile;
    const auto column = make<VerticalLayout>();
    column->setGap(8);
    setLayout(column);
    setBackgroundSkin(make<Quad>(1, 1, 0xFFF6E0));
    setScale(0.3);  // the panel enlarges its tools, and this one is tall

    for (Currency* each : Currency::getList()) {
        const Ref<ICoins> coins = profile_->coins(each);
        addRow(each->name(), coins, "amount", 100, [coins](int by) {
            // Coins have their lower limit applied here: 30 coins and the -100 button give 0, not
            // -70.
            coins->setAmount(std::max(coins->amount() + by, 0), make<IEventContext>("developer"));
        });
    }
    for (const Ref<IProfilePropertyScale>& each : profile_->propertys()) {
        // No limit is needed here, since setValue() keeps the scale within its own.
        addRow(each->name(), each, "value", 10,
               [each](int by) { each->setValue(each->value() + by); });
    }
}

void ProfilePanel::addRow(const std::string& name, const Ref<INotifyPropertyChanged>& source,
                          const std::string& property, int step,
                          const std::function<void(int)>& change) {
    const auto line = make<HorizontalLayout>();
    line->setGap(16);
    line->setVerticalAlign(VerticalAlign::Center);
    const auto row = make<LayoutGroup>();
    row->setLayout(line);
    addChild(row);

    // A step of 10 gives the buttons -10, -1, +1 and +10.
    for (const int by : {-step, -1, 1, step}) {
        // Only the plus has to be added; std::to_string writes the minus itself.
        const std::string caption = (by > 0 ? "+" : "") + std::to_string(by);
        const auto button = make<TextureButton>(nullptr, caption);
        button->setName("#" + name + caption);
        button->clicked.add(this, [change, by] { change(by); });
        row->addChild(button);
    }
    const auto label = make<Label>();
    label->setName("#profile_" + name);
    row->addChild(label);
    hold(make<ValueHandle>(source, property, [label, name](double value) {
        // Scales may hold fractions, so two decimals are kept: 3.14159 becomes 314 and then 3.14.
        label->setText(name + " " + numberToText(std::round(value * 100) / 100));
    }));
}

}  // namespace view
