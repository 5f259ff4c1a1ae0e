/*
 * Loads small XML files through the whole static data chain and checks when it reports ready and
 * how it names errors. Starting IStaticData sends a notification, which runs LoadBaskets; that
 * command registers the storages and the text library, and the tests answer the resulting file
 * tasks by hand. Baskets refer to fruits in another file, so the storages have to find each
 * other's items. Uncaught errors are gathered in reported_, where the tests with wrong data look
 * for them.
 */
#include "services/model/data/static_data.h"

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/model/text/text_config.h"
#include "services/model/assets/fixture.h"
#include "services/model/data/data_files.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model {
namespace {

class Fruit final : public assets::AssetItem {
public:
    // The price is read in the constructor, so a fruit without a price element fails while it is
    // being built.
    Fruit(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), price(getFirstInt("price")) {}
    const int price;
};
class Fruits final : public assets::AssetStorage<Fruit> {
public:
    Fruits(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "fruit") {}
};
/// Each basket names a fruit of the other file.
class Basket final : public assets::AssetItem {
public:
    // Looks up the fruit named by the element's text in the other storage. An error in building
    // that fruit surfaces here, which puts the basket's own file and name in front of the message.
    Basket(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), fruit(assetFromStorage<Fruits>("fruit")) {}
    const Ref<Fruit> fruit;
};
class Baskets final : public assets::AssetStorage<Basket> {
public:
    Baskets(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "basket") {}
};
// A second reader for fruits.xml, there to show that two readers of one file cause a single
// request.
class Prices final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
};

class LoadBaskets final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

private:
    // Baskets are registered before the fruits they need, so the links mustn't depend on the order
    // of registration. The "%s" in the text path is replaced by the language, here "en".
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<Baskets>(assets().xmlDataFile("baskets.xml"));
        appendXMLStorage<Fruits>(assets().xmlDataFile("fruits.xml"));
        appendXMLStorage<Prices>(assets().xmlDataFile("fruits.xml"));
        appendTextLibrary("text/%s/fruits.xml");
    }
};

class StaticDataTest : public AssetsTest {
protected:
    StaticDataTest() : context_(make<Context>()) {
        auto& injector = context_->injector();
        // The context shares the logger and assets of the base fixture, so its file requests
        // appear in tasks_.
        injector.map<ILogger>().toValue(logger_);
        injector.map<IGameAssets>().toValue(assets_);
        injector.map<assets::PlatformConnectionType>().toValue(
            assets::PlatformConnectionType::DESKTOP);
        injector.map<assets::AssetEnvironmentRoot>().toSingleton();
        injector.map<text::ILocaleDevice>().toValue(make<Device>());
        injector.map<text::ILocale>().toSingleton();
        injector.map<text::IDataFiles>().toSingleton<DataFiles>();
        injector.map<IStaticData>().toSingleton();
        context_->configure<text::TextConfig>();
        context_->commands().map<NtfRequestStaticData, LoadBaskets>();
        uncaught::setHandler([this](std::exception_ptr error) { reported_ += messageOf(error); });
    }
    // The handler refers to this fixture and must not outlive it.
    ~StaticDataTest() override { uncaught::setHandler(nullptr); }

    /// Loads everything from these files and tells whether the data became ready.
    bool load(const std::string& fruits, const std::string& baskets) {
        const auto data = context_->injector().get<IStaticData>();
        data->start();
        // A second start must not request the files again; the count of tasks in the first test
        // depends on it.
        data->start();
        arrive("fruits.xml", fruits);
        arrive("baskets.xml", baskets);
        // Both data files have been answered, but the texts are still on their way, so the data
        // can't be ready yet.
        EXPECT_FALSE(data->readyStatus()->triggerValue());
        arrive("text/en/fruits.xml", "<texts><key name='text:apple'>Apple</key></texts>");
        pass(100);
        return data->readyStatus()->triggerValue();
    }
    // Empty content stands for a file that can't be loaded: the task fails with "no such file"
    // instead of succeeding with an empty text.
    void arrive(const std::string& file, const std::string& content) {
        TestTask& task = tasks_->task("asseets/data/" + file);
        if (content.empty()) {
            task.fail("no such file");
        } else {
            task.succeed(content);
        }
    }

    class Device final : public text::ILocaleDevice {
        std::vector<std::string> preferredLanguages() const override { return {"en"}; }
        std::string interfaceLocale() const override { return "en"; }
        std::optional<std::string> readLanguage() const override { return {}; }
        void writeLanguage(const std::string&) override {}
    };

    Ref<Context> context_;
    std::string reported_;
};

const std::string FRUITS = "<data><fruit name='apple'><price>5</price></fruit></data>";
const std::string BASKETS = "<data><basket name='small'><fruit>apple</fruit></basket></data>";

TEST_F(StaticDataTest, IsReadyWhenEveryFileWasReadAndEveryTextIsThere) {
    ASSERT_TRUE(load(FRUITS, BASKETS)) << reported_;
    // The three are fruits.xml, baskets.xml and the English texts. Two starts and two readers of
    // fruits.xml add nothing.
    EXPECT_EQ(tasks_->made.size(), 3u) << "two readers share a file";
    auto& injector = context_->injector();
    // Compares references: the basket has to hold the very object of the storage, not an equal
    // copy.
    EXPECT_EQ(injector.get<Baskets>()->getAsset("small")->fruit,
              injector.get<Fruits>()->getAsset("apple"));
    EXPECT_EQ(injector.get<text::ITextStorage>()->getText("text", {"apple"})->render(), "Apple");
}

TEST_F(StaticDataTest, TextsLoadInTheBackgroundAndMayBeMissing) {
    const auto loading = injector_->create<DataFiles>()->load(nullptr, "text/de/fruits.xml",
                                                              [](const std::string*) {});
    // Loading a text file leaves the working state off, and the request is optional, so a language
    // may lack the file.
    EXPECT_FALSE(assets_->isWorking()->triggerValue());
    EXPECT_TRUE(tasks_->task("asseets/data/text/de/fruits.xml").params().optional());
    loading->release();
}

TEST_F(StaticDataTest, NoDataIsReadyAtTheNextTurn) {
    // Without the command nothing answers the request for data. The data still becomes ready, but
    // not within start() itself, so listeners added right after it aren't too late.
    context_->commands().unmap<NtfRequestStaticData, LoadBaskets>();
    const auto data = context_->injector().get<IStaticData>();
    data->start();
    EXPECT_FALSE(data->readyStatus()->triggerValue());
    pass(1);
    EXPECT_TRUE(data->readyStatus()->triggerValue());
}

// The two file contents go to load(), where an empty one means a failed request. The error is only
// a part of the expected message.
struct WrongCase {
    std::string fruits;
    std::string baskets;
    std::string error;
};
class WrongDataTest : public StaticDataTest, public testing::WithParamInterface<WrongCase> {};

TEST_P(WrongDataTest, IsNamedWithItsFileElementAndReason) {
    EXPECT_FALSE(load(GetParam().fruits, GetParam().baskets));
    EXPECT_NE(reported_.find(GetParam().error), std::string::npos) << reported_;
}
// The cases go from the file to its content: a failed request, broken XML, a missing element, an
// error inside a linked item, and a duplicate name. In the fourth the missing price is reported
// through the basket that asked for the apple, so both files are named in turn. In the last the
// empty prices are accepted, and the second "a" is what fails.
INSTANTIATE_TEST_SUITE_P(
    StaticData, WrongDataTest,
    testing::Values(
        WrongCase{FRUITS, "", "asseets/data/baskets.xml: no such file"},
        WrongCase{FRUITS, "<data><basket></data>",
                  "parse asseets/data/baskets.xml XML: Start-end tags mismatch in line 1"},
        WrongCase{FRUITS, "<data><basket name='small'/></data>",
                  "asseets/data/baskets.xml, basket \"small\": Tag fruit not found in"},
        WrongCase{"<data><fruit name='apple'/></data>", BASKETS,
                  "asseets/data/baskets.xml, basket \"small\": asseets/data/fruits.xml, fruit "
                  "\"apple\": Tag price not found in"},
        WrongCase{"<data><fruit name='a'><price/></fruit><fruit name='a'><price/></fruit></data>",
                  "<data/>", "asseets/data/fruits.xml, fruit \"a\": Entity a already in"}));

}  // namespace
}  // namespace model
