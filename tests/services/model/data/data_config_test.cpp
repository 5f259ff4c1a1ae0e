/*
 * Starts the static data with the real configuration and the real texts, workspace and fonts, to
 * show that they can be read together. SetUp() builds a temporary installation, points File at it
 * and configures a context. The test then starts the data, lets time pass until it is ready, and
 * takes one sample each from the atlases, texts, shapes and fonts.
 */
#include "services/model/data/data_config.h"

#include <filesystem>

#include "datafiles/assets/xml/atlases_assets_list.h"
#include "datafiles/assets/xml/platform_connection_type.h"
#include "datafiles/model/text/text_config.h"
#include "platform/display/fonts.h"
#include "platform/system/fixture.h"
#include "services/assets/shapes/shapes_list.h"
#include "services/model/assets/assets_config.h"
#include "services/model/assets/device_tasks.h"
#include "services/model/logger/logger.h"

namespace model {
namespace {

/// The game's own files, installed as links, and read as the game reads them.
class DataConfigTest : public SystemTest {
protected:
    void SetUp() override {
        SystemTest::SetUp();
        // The installation path has to change before the context is configured, so that whatever
        // reads files from then on finds the temporary directory.
        File::setInstallation(installed_.path());
        // The links lead into the current directory, so the test must be run from the directory
        // that contains asseets.
        link("asseets/data/text", std::filesystem::current_path() / "asseets/data/text");
        link("asseets/workspace", std::filesystem::current_path() / "asseets/workspace");
        link("asseets/fonts/Comfortaa-Bold.ttf",
             "/usr/share/fonts/truetype/comfortaa/Comfortaa-Bold.ttf");
        link("asseets/fonts/MTLmr3m.ttf",
             "/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf");
        link("asseets/fonts/NanumSquareRoundEB.ttf",
             "/usr/share/fonts/truetype/nanum/NanumSquareRoundEB.ttf");
        // The list of atlases is written here rather than linked, which gives the test a known
        // content: the group "game" with the single texture "apple".
        installed_.at("asseets/data/generated/atlases.xml")
            .write(std::string_view(
                "<atlases><group name='game'><texture>apple</texture></group></atlases>"));

        auto& injector = context_->injector();
        injector.map<assets::PlatformConnectionType>().toValue(
            assets::PlatformConnectionType::DESKTOP);
        injector.map<text::ILocaleDevice>().toValue(make<Device>());
        injector.map<text::ILocale>().toSingleton();
        injector.map<IAssets>().toSingleton<DesktopAssets>();
        injector.map<IAssetTasksFabric>().toSingleton<AssetTasksFabricMobileImpl>();
        context_->configure<logger::LoggerConfig>();
        context_->configure<DataConfig>();
        context_->configure<AssetsConfig>();
        context_->configure<text::TextConfig>();
        // Starting the static data sends this notification, and the mapped command does the
        // loading.
        context_->commands().map<NtfRequestStaticData, LoadViewStaticData>();
        context_->configure(make<config::ConfigEnvironment>(config::ApplicationMode::NORMAL,
                                                            "pomki", "1.0", "1.0.1"));
    }
    void TearDown() override {
        SystemTest::TearDown();
        // The earlier path is put back before the directory is removed, so File never points at a
        // deleted installation.
        File::setInstallation(before_);
        installed_.remove();
    }

    // Creates the missing parent directories first, because create_symlink() doesn't. It doesn't
    // check the target either: a missing font or directory shows up only when something reads it.
    // An existing link of the same name makes it throw.
    void link(const std::string& path, const std::filesystem::path& target) {
        const std::filesystem::path full = installed_.path() + "/" + path;
        std::filesystem::create_directories(full.parent_path());
        std::filesystem::create_symlink(target, full);
    }

    // German is reported as the language and no stored choice exists, which is why the test
    // expects "Schließen" for the close button.
    class Device final : public text::ILocaleDevice {
        std::vector<std::string> preferredLanguages() const override { return {"de"}; }
        std::string interfaceLocale() const override { return "de"; }
        std::optional<std::string> readLanguage() const override { return {}; }
        void writeLanguage(const std::string&) override {}
    };

    // Taken when the fixture is constructed, before SetUp() replaces the installation.
    const std::string before_ = File::installation().path();
    const File installed_ = File::makeTemporary();
    Ref<Context> context_ = make<Context>();
};

TEST_F(DataConfigTest, TheGameHasItsTextsItsFontsAndItsListOfAtlases) {
    const auto data = context_->injector().get<IStaticData>();
    data->start();
    // Waits for at most 100 steps of 10, and stops as soon as the data is ready. If it never is,
    // the assertion prints the collected errors.
    for (int i = 0; i < 100 && !data->readyStatus()->triggerValue(); ++i) pass(10);
    ASSERT_TRUE(data->readyStatus()->triggerValue()) << reported_;

    const auto atlases = context_->injector().get<assets::AtlasesAssetsList>();
    EXPECT_EQ(atlases->getAtlas("game")->texures(), std::vector<std::string>{"apple"});
    const auto texts = context_->injector().get<text::ITextStorage>();
    EXPECT_EQ(texts->getText("text", {"button", "close"})->render(), "Schließen");
    const auto shapes = context_->injector().get<assets::ShapesList>();
    EXPECT_TRUE(shapes->getShape("world_1_location_1"));
    EXPECT_GT(Fonts::glyph(U'あ').advance, 0);
    EXPECT_EQ(Fonts::style("msdf_outline_white").glowColor, 0xFFFFFFu);
}

}  // namespace
}  // namespace model
