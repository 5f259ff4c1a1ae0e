/*
 * Parses XML into a tree of `XmlElement`, changes it, and compares its printed form with exact
 * text. `document` and `printed` are the same content before and after printing, so together they
 * fix what the parser drops and how the printer lays things out.
 */
#include "platform/core/encoding/xml.h"

#include <gtest/gtest.h>

#include "damage.h"

namespace {

constexpr const char* document = R"(<?xml version="1.0"?>
<!-- a level -->
<Level  movesLimit = '25' note="a &lt; &quot;b&quot;">
  <Row><Cell type="item"/> <!-- empty --> <Cell type="none"></Cell></Row>
  <?skip this?>
  <Task type="collect"> <count>  12
  </count><text><![CDATA[a & b]]></text></Task>
</Level>)";

constexpr const char* printed = R"(<Level movesLimit="25" note="a &lt; &quot;b&quot;">
  <Row>
    <Cell type="item"/>
    <Cell type="none"/>
  </Row>
  <Task type="collect">
    <count>12</count>
    <text>a &amp; b</text>
  </Task>
</Level>)";

// The declaration, comments and processing instruction vanish, the text around 12 is trimmed, and
// CDATA comes back as escaped text. Printing the printed form again must change nothing.
TEST(Xml, ReadsWhatMattersAndPrintsItBack) {
    const Ref<XmlElement> level = XmlElement::parse(document);
    EXPECT_EQ(level->toString(), printed);
    EXPECT_EQ(XmlElement::parse(printed)->toString(), printed);
    EXPECT_EQ(*level->attribute("note"), "a < \"b\"");
    EXPECT_EQ(level->attribute("rank"), nullptr);
    EXPECT_EQ(level->first("Task")->first("count")->text, "12");
    EXPECT_EQ(level->first("Row")->all("Cell").size(), 2u);
    EXPECT_EQ(level->first("row"), nullptr);
}

// The copy is deep: changes made to `first` afterwards don't reach it, while `first` itself stays
// the same child of `row`.
TEST(Xml, ChangesInPlaceAndKeepsIdentity) {
    const Ref<XmlElement> row = make<XmlElement>("Row");
    XmlElement& first = row->append("Cell");
    first.setAttribute("type", "item");
    row->append("Mark", "1");
    const Ref<XmlElement> copy = row->copy();
    first.setAttribute("type", "none");
    first.text = "x";
    EXPECT_EQ(copy->toString(), "<Row>\n  <Cell type=\"item\"/>\n  <Mark>1</Mark>\n</Row>");
    EXPECT_EQ(row->first("Cell"), &first);
    row->removeAll("Mark");
    // The copy's cell is no child of `row`, so this removes nothing, even though the names match.
    row->remove(copy->first("Cell"));
    EXPECT_EQ(row->toString(), "<Row>\n  <Cell type=\"none\">x</Cell>\n</Row>");
    row->remove(&first);
    EXPECT_EQ(row->toString(), "<Row/>");
}

// A prefixed name is stored as "{uri}name", so the bare name doesn't find it, yet printing
// restores the prefix.
TEST(Xml, KeepsNamesOfOtherNamespacesApart) {
    const char* text =
        "<data xmlns:d=\"urn:data\">\n  <item>\n    <d:platform d:id=\"1\">ios</d:platform>\n  "
        "</item>\n</data>";
    const Ref<XmlElement> root = XmlElement::parse(text);
    XmlElement* item = root->first("item");
    EXPECT_EQ(item->first("platform"), nullptr);
    EXPECT_EQ(item->first("{urn:data}platform")->text, "ios");
    EXPECT_EQ(*item->first("{urn:data}platform")->attribute("{urn:data}id"), "1");
    EXPECT_EQ(root->toString(), text);

    // The prefix is declared on the root, so printing `item` alone has to bring the declaration
    // along.
    const Ref<XmlElement> alone = XmlElement::parse(item->toString());
    EXPECT_EQ(alone->first("{urn:data}platform")->text, "ios") << "outside of its document, too";
}

TEST(Xml, RefusesDamage) {
    // Blank text gives a null reference, whereas a lone comment below is an error.
    EXPECT_EQ(XmlElement::parse(" \n"), nullptr);
    for (const char* bad : {"text", "<a>", "<a></b>", "<a/><b/>", "<a b=c/>", "<a", "<!-- -->"}) {
        EXPECT_THROW(XmlElement::parse(bad), DataError) << bad;
    }
    std::string deep;
    for (int i = 0; i < 100000; ++i) deep += "<a>";
    for (int i = 0; i < 100000; ++i) deep += "</a>";
    EXPECT_THROW(XmlElement::parse(deep), DataError);
    EXPECT_GT(readDamaged(document, [](const std::string& text) { XmlElement::parse(text); }), 0);
    try {
        XmlElement::parse("<a>\n<b>\n</c></a>");
        FAIL();
    } catch (const DataError& error) {
        EXPECT_NE(error.message().find("line 3"), std::string::npos) << error.message();
    }
}

}  // namespace
