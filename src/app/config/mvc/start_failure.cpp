#include "app/config/mvc/start_failure.h"

#include "data/ui.h"
#include "datafiles/model/text/text_config.h"
#include "platform/system/file.h"
#include "services/model/platform/locale_device.h"

namespace config {
namespace {

using namespace model::text;
using model::settings::ILocalSettings;
using model::settings::LocalSettingsProvider;

/// Reads at once: nobody would deliver a file later.
class InstalledFiles final : public IDataFiles {
public:
    Ref<ISuspended> load(Object*, const std::string& path,
                         std::function<void(const std::string* content)> done) override {
        const std::string content =
            File(File::installation().path() + "/asseets/data/" + path).readText();
        done(&content);
        return NoSuspended::INSTANCE;
    }
};

/// The texts of the game without the game.
Ref<ITextStorage> readTexts(const Ref<Context>& context) {
    Injector& injector = context->injector();
    injector.map<ILocalSettings>().toProvider(make<LocalSettingsProvider>(false));
    injector.map<ILocaleDevice>().toSingleton<model::platform::LocaleDevice>();
    injector.map<ILocale>().toSingleton();
    context->configure<TextConfig>();
    const auto texts = injector.get<ITextStorage>();
    texts->registerLibrary(make<TextLibrary>(injector.get<ILocale>(), make<InstalledFiles>(),
                                             make<assets::AssetEnvironmentRoot>(injector),
                                             "text/%s/ui.xml", nullptr));
    return texts;
}

}  // namespace

std::string startFailureText(const std::exception& error) {
    const std::string reason = error.what();
    const auto context = make<Context>();
    const bool files =
        dynamic_cast<const FileError*>(&error) || dynamic_cast<const DataError*>(&error);
    try {
        const Ref<ITextStorage> texts = readTexts(context);
        if (dynamic_cast<const AlreadyRunning*>(&error)) {
            return data::Ui::error_already_running_message(*texts)->render(nullptr, "");
        }
        const auto text = files ? data::Ui::error_no_file_message(*texts)
                                : data::Ui::error_no_start_message(*texts);
        return text->render(nullptr, "") + "\n\n" + reason;
    } catch (const std::exception&) {
        return reason;
    }
}

}  // namespace config
