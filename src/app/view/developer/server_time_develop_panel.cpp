#include "app/view/developer/server_time_develop_panel.h"

#include "platform/controls/label.h"
#include "platform/controls/toggle.h"
#include "platform/core/time.h"
#include "platform/display/images.h"
#include "utils/date/date.h"
#include "utils/text/format.h"
#include "utils/trigger/trigger_handler.h"

namespace view {
namespace {

constexpr const char* FORCED_START = "forcedStart";
constexpr double HOUR_MS = 3'600'000;
constexpr std::pair<const char*, double> SKIPS[] = {
    {"+1W", 7 * 24 * HOUR_MS}, {"+1D", 24 * HOUR_MS}, {"+1H", HOUR_MS}};

}  // namespace

void ServerTimeDevelopPanel::init() {
    const auto row = make<HorizontalLayout>();
    row->setGap(16);
    row->setVerticalAlign(VerticalAlign::Center);
    setLayout(row);
    setBackgroundSkin(make<Quad>(1, 1, 0xFFF6E0));
    setScale(0.3);  // the panel enlarges its tools, and this one is long
    addChild(make<Label>("Server time"));

    TextureButton& start = addButton("Start", [this] { startFromDevice(); });
    hold(make<TriggerHandler>(time_->readyStatus(),
                              [&start](bool ready) { start.setEnabled(!ready); }));

    const auto forced = make<CheckBox>("on startup");
    forced->setSelected(settings_->readBoolDef(FORCED_START, true));
    forced->on(DisplayEvent::Type::Change, this,
               [this, box = forced.get()] { settings_->writeBool(FORCED_START, box->selected()); });
    addChild(forced);
    if (forced->selected()) startFromDevice();

    for (const auto& [text, ms] : SKIPS) addButton(text, [this, ms = ms] { time_->appendMs(ms); });

    const auto now = make<Label>();
    addChild(now);
    Timers::every(this, 100, [this, now] {
        if (!time_->readyStatus()->triggerValue()) return;
        now->setText(format("%0$D.%0$m.%0$Y %0$2:0H:%0$2:0M:%0$2:0S", Date(time_->ms())));
    });
}

TextureButton& ServerTimeDevelopPanel::addButton(const std::string& text,
                                                 std::function<void()> action) {
    const auto button = make<TextureButton>(nullptr, text);
    button->setName("#" + text);
    button->clicked.add(this, std::move(action));
    addChild(button);
    return *button;
}

void ServerTimeDevelopPanel::startFromDevice() {
    time_->start(device_->ms(), static_cast<int>(device_->localMs() - device_->ms()));
}

}  // namespace view
