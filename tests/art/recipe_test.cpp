/*
 * Checks how drawings become pictures and how pictures share an atlas. Expressions in braces are
 * filled in from variables; a drawing read from disk yields one picture for each member of its
 * families, with the shared parts it refers to copied in; packing then gives each region its
 * place. The drawing tests write small files into a folder of their own and read them back, while
 * the others work in memory.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "atlas.h"
#include "drawing.h"

namespace fs = std::filesystem;

TEST(Expression, Computes) {
    // Values are strings, and arithmetic reads them as numbers: 07 stays 07 when inserted, but
    // frame + 1 gives 8.
    const art::Variables variables{{"frame", "07"}, {"frame.t", "0.5"}, {"kind", "moss"}};
    // Some results traced: 2 + 12 - 2.5 is 11.5; the minus binds before %, so 3 % 2 is 1; sin
    // takes degrees, so round(100 * 0.5) is 50. Half of FF is 127.5, which rounds up to 80 in
    // hexadecimal. pick counts from 0, and an index beyond either end takes the nearest choice.
    const std::pair<const char*, const char*> cases[]{
        {"grow_{kind}_{frame}", "grow_moss_07"},
        {"{frame + 1}", "8"},
        {"{2 + 3 * 4 - 10 / 4}", "11.5"},
        {"{-(2 - 5) % 2}", "1"},
        {"{frame > 6 && kind == 'moss' ? 'yes' : 'no'}", "yes"},
        {"{frame < 6 || kind != 'moss'}", "0"},
        {"{round(100 * sin(30))} {mix(10, 20, frame.t)}", "50 15"},
        {"{mix('#000000', '#FF8040', .5)}", "#804020"},
        {"{pick(1, 'a', 'b')}{pick(9, 'a', 'b')}{pick(-1, 'a', 'b')}", "bba"},
    };
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(art::fillIn(text, variables), expected) << text;
    }
    // In order: an unknown variable, a missing operand, an open bracket, an open brace, a pick
    // without choices, and two values with no operator between them.
    for (const auto* wrong : {"{unknown}", "{1 +}", "{sin(1}", "{1", "{pick(1)}", "{1 2}"}) {
        EXPECT_THROW(art::fillIn(wrong, variables), std::runtime_error) << wrong;
    }
}

class Drawing : public testing::Test {
protected:
    // The process id keeps test programs that run side by side out of each other's files.
    Drawing() : folder_(fs::temp_directory_path() / ("drawing" + std::to_string(getpid()))) {
        fs::create_directories(folder_ / "parts");
    }
    ~Drawing() override { fs::remove_all(folder_); }

    std::vector<art::Picture> read(const std::string& parts, const std::string& drawing) {
        // Both streams are temporaries that close at the end of their statements, so the files are
        // complete before readDrawing() opens them. A second call in one test overwrites them.
        std::ofstream(folder_ / "parts/parts.svg") << "<svg>" << parts << "</svg>";
        std::ofstream(folder_ / "still.svg") << drawing;
        return art::readDrawing(folder_ / "still.svg", art::Parts(folder_ / "parts"));
    }

    fs::path folder_;
};

TEST_F(Drawing, ListsItsFamily) {
    const auto pictures = read("", R"(<svg width="9" height="9">
        <family name="{kind}{level}_{frame}" kind="ice moss" level="1 2" frame="08..10"/>
        <family name="extra" kind="none" level="0" frame="1"/>
        <g if="kind == 'ice'" repeat="i 1..{level}" x="{i}"/></svg>)");
    // Two kinds, two levels and the frames 08, 09 and 10 make 12 pictures, and the second family
    // adds one. The frame changes fastest and the kind slowest, so index 5 is ice2_10 and index 6
    // is the first moss.
    ASSERT_EQ(pictures.size(), 13u);
    EXPECT_EQ(pictures.front().name, "ice1_08");
    EXPECT_EQ(pictures[5].name, "ice2_10");
    EXPECT_NE(pictures[5].svg.find(R"(<g x="1"/><g x="2"/>)"), std::string::npos);
    EXPECT_EQ(pictures[6].svg.find("<g"), std::string::npos);
    EXPECT_EQ(pictures.back().name, "extra");
}

TEST_F(Drawing, TakesWhatItNeedsFromTheParts) {
    const auto pictures = read(
        R"svg(<a id="red"/><b id="unused"/><g id="ball"><x id="in"/><y fill="url(#in)" at="{n}"/></g>)svg",
        R"svg(<svg width="9" height="9"><z fill="url(#red)"/>
                <draw part="ball" n="1"/><draw part="ball" n="2"/></svg>)svg");
    const auto& svg = pictures.at(0).svg;
    // Without a family there is one picture, named after the file.
    EXPECT_EQ(pictures[0].name, "still");
    EXPECT_NE(svg.find(R"svg(<a id="red"/>)svg"), std::string::npos);
    EXPECT_EQ(svg.find("unused"), std::string::npos);
    // Each drawn copy gets its own suffix on ids and on the references to them. Otherwise the
    // second ball would repeat the id of the first within one document.
    EXPECT_NE(svg.find(R"svg(<x id="in-1"/><y fill="url(#in-1)" at="1"/>)svg"), std::string::npos);
    EXPECT_NE(svg.find(R"svg(<x id="in-2"/><y fill="url(#in-2)" at="2"/>)svg"), std::string::npos);
    EXPECT_THROW(read("", R"svg(<svg width="9" height="9"><z fill="url(#gone)"/></svg>)svg"),
                 std::runtime_error);
}

TEST_F(Drawing, RefusesTwoPartsOfOneName) {
    // The second honey sits inside a group, so nested ids count as well as those at the top.
    EXPECT_THROW(read(R"(<g id="honey"/><g><a id="honey"/></g>)", R"(<svg width="9" height="9"/>)"),
                 std::runtime_error);
}

TEST(Atlas, KeepsPicturesApart) {
    std::vector<art::Region> regions;
    for (int i = 0; i < 60; ++i) {
        // Widths run from 10 to 59 and heights from 10 to 49, in a mixed order.
        const art::Surface picture(10 + i * 7 % 50, 10 + i * 13 % 40);
        for (int y = 0; y < picture.height(); ++y) {
            std::fill_n(const_cast<std::uint32_t*>(picture.row(y)), picture.width(),
                        0xFF000001u + static_cast<unsigned>(i % 50));
        }
        regions.push_back({std::to_string(i), picture, art::visiblePart(picture)});
    }
    // Packing writes x and y into the regions, which is why they are not const and are read again
    // below.
    const auto atlas = art::pack(regions);
    for (const auto& region : regions) {
        // Each picture is filled with one colour, so its first pixel stands for the whole of it,
        // border included.
        const auto colour = region.picture.row(0)[0];
        // Two more pixels on each side belong to the picture as well.
        for (int y = -2; y < region.picture.height() + 2; ++y) {
            for (int x = -2; x < region.picture.width() + 2; ++x) {
                ASSERT_EQ(atlas.row(region.y + y)[region.x + x], colour) << region.name;
            }
        }
    }
}
