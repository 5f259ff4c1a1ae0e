/*
 * Checks how records read typed values from XML elements and how storages collect, name and filter
 * such records. Small documents are parsed through the fixture, then readers are called on a probe
 * record or lookups on a list of them. Much of it fixes the difference between a missing tag, an
 * empty one and a wrong value, and the exact text of the errors. The last tests follow names into
 * another storage and errors back to the place in the file.
 */
#include "datafiles/assets/xml/asset_storage.h"

#include <gtest/gtest.h>

#include <cmath>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/fixture.h"

namespace assets {
namespace {

/// A record that lets a test call the readers on its element.
class Probe : public AssetItem {
public:
    using AssetItem::AssetItem;
    // Reads nothing by itself, so an error comes from the reader that a test calls.
    void init() override {}

    using AssetItem::assetFromStorage;
    using AssetItem::assetsFromStorage;
    using AssetItem::findAttrubute;
    using AssetItem::findFirst;
    using AssetItem::getAssetsList;
    using AssetItem::getAttrubute;
    using AssetItem::getAttrubuteFrom;
    using AssetItem::getDictionary;
    using AssetItem::getEnumList;
    using AssetItem::getFirst;
    using AssetItem::getFirstAssetItem;
    using AssetItem::getFirstAssetItemAttr;
    using AssetItem::getFirstBool;
    using AssetItem::getFirstEnum;
    using AssetItem::getFirstInt;
    using AssetItem::getFirstNumber;
    using AssetItem::getPropertyList;
    using AssetItem::getValue;
};

// Collects the "a" elements as probes and passes over other tags. Repeated names are refused
// unless mayRepeat is set.
class ProbeList final : public AssetStorage<Probe> {
public:
    ProbeList(IAssetsContainer& container, XmlElement& element, bool mayRepeat = false)
        : AssetStorage(container, element, "a", ClassFabric<Probe>(),
                       mayRepeat ? Names::MayRepeat : Names::Unique) {}
};

class AssetStorageTest : public DataFileTest {
protected:
    Ref<Probe> probe(const std::string& children) { return read<Probe>(children); }
    Ref<ProbeList> list(const std::string& children, bool mayRepeat = false) {
        return read<ProbeList>(children, mayRepeat);
    }
};

TEST_F(AssetStorageTest, ReadsTypedValues) {
    const auto item = probe(
        "<amount/><part>12.9</part><below>-3.9</below><hex>0x10</hex><word>abc</word>"
        "<yes>\n True </yes><one>1</one><part>7</part><blank> \n </blank>");
    // The default stands in for a missing tag only: an empty tag reads as 0, not 5.
    EXPECT_EQ(item->getFirstInt("amount", 5), 0);
    EXPECT_EQ(item->getFirstInt("none", 5), 5);
    // Fractions are cut towards zero, so 12.9 gives 12 and -3.9 gives -3, where rounding down
    // would give -4.
    EXPECT_EQ(item->getFirstInt("part"), 12);
    EXPECT_EQ(item->getFirstInt("below"), -3);
    EXPECT_EQ(item->getFirstInt("word"), 0);
    // The same word that reads as 0 for an integer is not a number here, so callers can detect it.
    EXPECT_TRUE(std::isnan(item->getFirstNumber("word")));
    EXPECT_EQ(item->getFirstNumber("hex"), 16);
    // Blanks around the word and its case don't matter. The "1" below is not true, and its default
    // of true is ignored because the tag exists.
    EXPECT_TRUE(item->getFirstBool("yes"));
    EXPECT_FALSE(item->getFirstBool("one", true));
    EXPECT_TRUE(item->getFirstBool("none", true));
    EXPECT_EQ(item->getFirst("yes"), "True");
    EXPECT_EQ(item->getFirst("blank", "x"), "");
    EXPECT_EQ(item->getFirst("none", "x"), "x");
    // All tags of the name are listed in document order, even with others between them.
    EXPECT_EQ(item->getPropertyList("part"), (std::vector<std::string>{"12.9", "7"}));
}

TEST_F(AssetStorageTest, TellsMissingFromEmpty) {
    const auto item = probe("<a units=''><b/></a>")->getFirstAssetItem<Probe>("a");
    // An empty result means that the tag or attribute exists without text; nullopt means that it
    // isn't there.
    EXPECT_EQ(item->findFirst("b"), "");
    EXPECT_EQ(item->findFirst("c"), std::nullopt);
    EXPECT_EQ(item->findAttrubute("units"), "");
    EXPECT_EQ(item->findAttrubute("name"), std::nullopt);
}

TEST_F(AssetStorageTest, ARecordFindsWhatItLiesIn) {
    auto all = list("<a name='outer'><b/></a>");
    const Ref<Probe> outer = all->getAsset("outer");
    const auto inner = outer->getFirstAssetItem<Probe>("b");
    EXPECT_EQ(inner->enclosing<Probe>(), outer.get());
    EXPECT_EQ(inner->enclosing<ProbeList>(), all.get());
    // The search starts above the record, so a probe doesn't find itself.
    EXPECT_EQ(outer->enclosing<Probe>(), nullptr);
    // Both records are still held, yet the list goes away: a record's link upwards doesn't own
    // what encloses it.
    all = nullptr;
    EXPECT_EQ(inner->enclosing<ProbeList>(), nullptr);
}

TEST_F(AssetStorageTest, ReadsConstants) {
    using Type = PlatformConnectionType;
    const auto item = probe("<a>web</a><a>ios</a><b/><c>WEB</c>");
    EXPECT_EQ(item->getFirstEnum<Type>("a"), Type::WEB);
    // For a constant, unlike an integer, an empty tag gives the default.
    EXPECT_EQ(item->getFirstEnum("b", Type::IOS), Type::IOS);
    EXPECT_EQ(item->getFirstEnum<Type>("none", nullptr), nullptr);
    EXPECT_EQ(item->getEnumList<Type>("a"), (std::vector<Type*>{Type::WEB, Type::IOS}));
    // Values are compared with their case, so "WEB" is refused where "web" is known. A default
    // doesn't cover a wrong value.
    EXPECT_EQ(messageOf([&] { item->getFirstEnum("c", Type::IOS); }),
              "Value 'WEB' not exists in [class PlatformConnectionType]");
    // In a list an empty tag is an error, although getFirstEnum would accept it with a default.
    EXPECT_THROW(item->getEnumList<Type>("b"), Error);
}

TEST_F(AssetStorageTest, ReadsAttributes) {
    const auto item = probe("<a x='1'/><a/><a x='2'>t</a><b/>");
    // Joins the attribute over all tags of the name: "1", nothing and "2" make "12".
    EXPECT_EQ(item->getAttrubuteFrom("a", "x"), "12");
    EXPECT_EQ(item->getAttrubuteFrom("b", "x", "-"), "-");
    EXPECT_EQ(item->getFirstAssetItemAttr("a", "x"), "1");
    EXPECT_EQ(item->getAttrubute("units", "day"), "day");
    // The attribute is the key and the text is the value. A tag without the attribute goes under
    // the empty key.
    EXPECT_EQ(item->getDictionary("a", "x"),
              (std::map<std::string, std::string>{{"1", ""}, {"", ""}, {"2", "t"}}));
}

TEST_F(AssetStorageTest, NamesWhatIsMissing) {
    const auto item = probe("<b/>");
    const std::string text = item->toString();
    EXPECT_TRUE(text.starts_with("[asset #") && text.ends_with("Probe]")) << text;
    EXPECT_EQ(messageOf([&] { item->getAttrubute("units"); }),
              "Attribute units not found is " + text);
    // This message names the tag, while the others name the whole record.
    EXPECT_EQ(messageOf([&] { item->getAttrubuteFrom("b", "x"); }), "Attribute x not found in b");
    EXPECT_EQ(messageOf([&] { item->getFirst("a"); }), "Tag a not found in " + text);
    // The tag is there, but without the attribute it is reported like a missing tag.
    EXPECT_EQ(messageOf([&] { item->getFirstAssetItemAttr("b", "x"); }),
              "Tag b not found in " + text);
    EXPECT_EQ(messageOf([&] { item->getFirstAssetItem<Probe>("a"); }),
              "Tag a not found in " + text);
    EXPECT_EQ(item->getFirstAssetItem<Probe>("a", nullptr), nullptr);
}

TEST_F(AssetStorageTest, FindsRecordsByName) {
    const auto records = list("<a name='x'/><b name='b'/><a/><a name='y'/>");
    // The "b" element is left out, while the "a" without a name counts as a record that can't be
    // found by name.
    ASSERT_EQ(records->size(), 3);
    EXPECT_EQ(records->getAsset("y"), records->list()[2]);
    EXPECT_FALSE(records->hasAsset(""));
    EXPECT_FALSE(records->hasAsset("b"));
    // Negative because x stands before y in the file.
    EXPECT_LT(records->compareByOrder(records->getAsset("x").get(), records->getAsset("y").get()),
              0);
    EXPECT_EQ(records->getAssetIndex(nullptr), -1);
    EXPECT_EQ(messageOf([&] { records->getAsset("b"); }),
              "Значение b не найдено в хранилище " + records->toString());
    EXPECT_TRUE(list("")->empty());
}

TEST_F(AssetStorageTest, RefusesASecondRecordOfAName) {
    const std::string twice = "<a name='x'><v>1</v></a><a name='x'><v>2</v></a>";
    EXPECT_TRUE(messageOf([&] { list(twice); }).starts_with("Entity x already in [storage "));
    const auto records = list(twice, true);
    EXPECT_EQ(records->size(), 2);
    // When names may repeat, a lookup gives the first record in the file.
    EXPECT_EQ(records->getAsset("x"), records->list()[0]);
    // The two checks differ for a repeated name: hasAsset accepts it and exists doesn't.
    EXPECT_TRUE(records->hasAsset("x"));
    EXPECT_FALSE(records->exists("x"));
}

TEST_F(AssetStorageTest, TakesOnlyWhatIsMeantForThePlatform) {
    const auto platform = [](const std::string& text) {
        return "<a name='x'><d:platform>" + text + "</d:platform></a>";
    };
    // The fixture runs as ios, so the android record is dropped. One matching name between the
    // bars is enough to keep the other.
    EXPECT_EQ(list(platform("android") + platform("ios|desktop"))->size(), 1);
    // Empty text or a star admits every platform, and a star after some letters matches the
    // beginning of a name.
    for (const char* kept : {"", "*", "io*", "android|ios", "web|i*"}) {
        EXPECT_EQ(list(platform(kept))->size(), 1) << kept;
    }
    EXPECT_TRUE(list(platform("andr*"))->empty());
    // Without the "d" prefix the tag is ordinary data and filters nothing.
    EXPECT_EQ(list("<a><platform>web</platform></a>")->size(), 1);
    EXPECT_EQ(messageOf([&] { list(platform("*s")); }), "Template <*s> is not supported");
    // An empty name after a bar is an error, although wholly empty text is accepted.
    EXPECT_EQ(messageOf([&] { list(platform("web|")); }), "can't match empty template");
}

/// A file may name records of another one, which is read when it is first asked for.
TEST_F(AssetStorageTest, ResolvesNamesFromOtherFiles) {
    injector_->map<ProbeList>().toValue(list("<a name='x'/><a name='y'/>"));
    const auto& records = injector_->get<ProbeList>()->list();
    const auto item = probe("<ref>y</ref><ref>x</ref><bad>z</bad>");
    EXPECT_EQ(item->assetFromStorage<ProbeList>("ref"), records[1]);
    // The result follows the order of the references, y before x, and not that of the storage.
    EXPECT_EQ(item->assetsFromStorage<ProbeList>("ref"),
              (std::vector<Ref<Probe>>{records[1], records[0]}));
    EXPECT_EQ(item->assetFromStorage<ProbeList>("none", nullptr), nullptr);
    EXPECT_THROW(item->assetFromStorage<ProbeList>("bad"), Error);
}

TEST_F(AssetStorageTest, TellsWhereAFileIsWrong) {
    class Cell final : public AssetItem {
    public:
        Cell(IAssetsContainer& container, XmlElement& element) : AssetItem(container, element) {
            // Read in the constructor, so the error arises while the level is building its list
            // and can be given the cell's place.
            getFirstInt("row");
        }
    };
    class Level final : public AssetItem {
    public:
        Level(IAssetsContainer& container, XmlElement& element) : AssetItem(container, element) {
            getAssetsList<Cell>("Cell");
        }
    };
    const auto fault = [&](const char* text) {
        return messageOf([&] { root_->read<Level>("levels/1.xml", *XmlElement::parse(text)); });
    };
    // Places count from one and only among tags of the same name: the "x" between the cells is
    // skipped, so the second cell is "Cell 2".
    EXPECT_TRUE(fault("<Level><Cell><row/></Cell><x/><Cell/></Level>")
                    .starts_with("levels/1.xml, Cell 2: Tag row not found in [asset #"));
    // A record that has a name is reported by it instead of by its number.
    EXPECT_TRUE(fault("<Level><Cell name='c'/></Level>").starts_with("levels/1.xml, Cell \"c\": "));
}

}  // namespace
}  // namespace assets
