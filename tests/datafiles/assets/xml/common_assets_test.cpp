/*
 * Checks small shared records: time intervals, settings, atlas lists and random items. Each is
 * built from a short piece of XML and then asked for its values, with attention to limits,
 * repeated entries and errors. Random items also need a storage mapped in the injector, which
 * turns their item names into records.
 */
#include <cmath>

#include "datafiles/assets/xml/atlases_assets_list.h"
#include "datafiles/assets/xml/config_assets.h"
#include "datafiles/assets/xml/fixture.h"
#include "datafiles/assets/xml/interval_asset.h"
#include "datafiles/assets/xml/random_items.h"

namespace assets {
namespace {

using CommonAssetsTest = DataFileTest;

TEST_F(CommonAssetsTest, IntervalsHaveUnits) {
    const auto interval = [&](const char* text) {
        // The parsed document is kept by the fixture, because the record is built on a reference
        // to its element.
        documents_.push_back(XmlElement::parse(text));
        return make<IntervalAsset>(*root_, *documents_.back());
    };
    const auto day = interval("<i units='day'>1</i>");
    // A day is 86400000 ms, so from 1000 it ends at 86401000. That very moment doesn't count as
    // passed; one millisecond later does.
    EXPECT_FALSE(day->isTimePassedFromTo(Date(1000), Date(86401000)));
    EXPECT_TRUE(day->isTimePassedFromTo(Date(1000), Date(86401001)));
    EXPECT_EQ(interval("<i units='hour'>1.5</i>")->ms(), 5400000);
    // An amount that isn't a number gives an interval that has not passed even since time zero.
    EXPECT_FALSE(interval("<i units='sec'>soon</i>")->isTimePassedFrom(Date(0)));
    EXPECT_TRUE(messageOf([&] { interval("<i>1</i>"); }).starts_with("Attribute units not found"));
    // Units must match a known name exactly: "day" is accepted and "days" is not.
    EXPECT_THROW(interval("<i units='days'>1</i>"), Error);
}

TEST_F(CommonAssetsTest, SettingsOfOneNameFormAList) {
    documents_.push_back(XmlElement::parse(
        "<item xmlns:d='urn:pomki:data'>"
        "<Config name='drop'>a</Config><Config name='size'>3</Config><Config name='drop'>b</Config>"
        "<Config name='web'>x<d:platform>web</d:platform></Config></item>"));
    const ConfigAssets config(*root_, *documents_.back());
    // Values of one name keep their order in the file, even with another setting between them.
    EXPECT_EQ(config.values("drop"), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(config.count("drop"), 2);
    EXPECT_EQ(config.firs("size"), "3");
    // A setting meant for another platform is left out as if it weren't in the file.
    EXPECT_FALSE(config.has("web"));
    EXPECT_EQ(messageOf([&] { config.firs("timeout"); }), "Property timeout not exists");
}

TEST_F(CommonAssetsTest, AtlasesListWhatTheyMustHold) {
    const auto atlases = read<AtlasesAssetsList>(
        "<group name='home'><texture>b</texture><texture>a</texture><texture>b</texture>"
        "<font>f</font></group><group name='empty'/>");
    // The texture named twice stays twice: the list neither sorts nor merges.
    EXPECT_EQ(atlases->getAtlas("home")->texures(), (std::vector<std::string>{"b", "a", "b"}));
    EXPECT_EQ(atlases->getAtlas("home")->fonts().size(), 1u);
    EXPECT_TRUE(atlases->getAtlas("empty")->texures().empty());
}

TEST_F(CommonAssetsTest, RandomItemsNameRecordsOfTheInventory) {
    class Inventory final : public AssetStorage<AssetItem> {
    public:
        Inventory(IAssetsContainer& container, XmlElement& element)
            : AssetStorage(container, element, "item") {}
    };
    // Mapped before any item is asked for, since item<Inventory>() finds its storage through the
    // injector.
    injector_->map<Inventory>().toValue(read<Inventory>("<item name='apple'/>"));
    const auto items = read<RandomItems>(
        "<RandomItem><item>apple</item><chance>0.5</chance></RandomItem>"
        "<RandomItem><item>pear</item><chance>3</chance></RandomItem>");
    ASSERT_EQ(items->size(), 2);
    EXPECT_EQ(items->list()[0]->item<Inventory>()->name(), "apple");
    EXPECT_EQ(items->list()[1]->chance(), 3);
    // Names are resolved on request: the unknown pear was read without complaint and its chance is
    // available, but asking for its record throws.
    EXPECT_THROW(items->list()[1]->item<Inventory>(), Error);
}

}  // namespace
}  // namespace assets
