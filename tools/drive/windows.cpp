/*
 * Adds three script commands that reach into the game through its injector: two put up a window
 * and one switches the language. Each reads its argument from the command's stream. The download
 * window gets a resource map of its own, whose server answers every request from a string built in
 * here.
 */
#include "windows.h"

#include "datafiles/model/text/locale.h"
#include "game.h"
#include "screens/view/windows/download/external_resources_confirm_window.h"
#include "screens/view/windows/input/input_window.h"
#include "services/model/assets/asset_tasks.h"

namespace {

/// A content server that has nothing but its map, and sends that for the bundle, too.
class BrokenServer final : public model::IAssetTasksFabric {
    Ref<model::IAssetTask> createTask(const model::AssetUrl& url,
                                      const model::ResourceParam& param) override {
        // Built at the first request and kept, as each later request gets the same text.
        static const std::string map = "<bundles><Bundle name='pond' size='25000000' hash='" +
                                       std::string(64, '0') + "'/></bundles>";
        return make<model::AssetTaskEmbededImpl>(url, param, bytesOf(map));
    }
};

void openDownload(Scenario& scenario, std::istream& arguments) {
    Injector& game = injectorOf(scenario);
    const auto map = game.create<model::ExternalResourceMap>(make<BrokenServer>());
    scenario.wait(0.1);
    // The script gives percent, the progress takes a fraction: 40 stands for 0.4.
    map->progress().setValue(Scenario::readNumber(arguments) / 100);
    game.create<view::ExternalResourcesConfirmWindow>()->display(map);
}

void openInput(Scenario& scenario, std::istream& arguments) {
    const auto request = make<view::InputRequest>(Scenario::readRest(arguments));
    // Goes through the game's own notification, so whatever listens to it opens the window.
    injectorOf(scenario).get<view::NtfRequestInput>()->call(*request);
}

}  // namespace

void addWindowCommands(Scenario& scenario) {
    scenario.add("open download", openDownload);
    scenario.add("open input", openInput);
    scenario.add("language", [](Scenario& shown, std::istream& code) {
        const auto locale = injectorOf(shown).get<model::text::ILocale>();
        locale->setLanguage(model::text::Language::parse(Scenario::readWord(code)));
        shown.wait(0.1);
    });
}
