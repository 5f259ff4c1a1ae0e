#include "screens/model/display/display_data.h"

#include "screens/model/display/screen_assets_group.h"
#include "services/model/data/static_data.h"
#include "utils/trigger/on_triggered.h"

namespace model::display {
namespace {

constexpr const char* SYSTEM_ATLASES[] = {"system",
                                          "system_interface",
                                          "system_interface2",
                                          "system_background",
                                          "system_character_quest",
                                          "bank_atlas"};

}  // namespace

DisplayData::DisplayData(Inject in)
    : injector_(in.injector()), staticData_(in), assets_(in), requestDisplayData_(in) {}

void DisplayData::init() {
    onTriggered(this, staticData_->readyStatus(), [this] { load(); });
}

void DisplayData::load() {
    const auto resources = injector_.create<ScreenResources>();
    for (const char* each : SYSTEM_ATLASES) resources->addAtlasGroup(each);
    assets_->addGroup(resources);
    requestDisplayData_->call(*request_);
    resources->addCompleteHandler(this, [this, loaded = resources.get()] {
        loaded->check();
        onTriggered(this, request_, [this] { ready_->setTriggerValue(true); });
    });
    resources->start();
}

}  // namespace model::display
