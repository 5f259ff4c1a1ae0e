/*
 * Reads one JSON record per line, compares its share of wins with the band that fits the level's
 * name and sentence, and collects a dot for the chart. Lines outside their band are printed and
 * make the result false, but the reading goes on. The grid and the labels come after the loop,
 * because their extent depends on the highest level that was played.
 */
#include "levels/plot.h"

#include <iostream>

#include "levels/design_rules.h"
#include "platform/core/encoding/json.h"

namespace match3::design {
namespace {

int plotX(int level) {
    return 50 + 3 * level;
}
// SVG counts y downwards, so 100 percent lies at 40, above 0 percent at 440.
int plotY(int percent) {
    return 440 - 4 * percent;
}

std::string plotLabel(int x, int y, const std::string& text, const char* colour = "#555") {
    return format("<text x=\"%s\" y=\"%s\" fill=\"%s\">%s</text>\n", x, y, colour, text);
}

constexpr const char* easyColour = "#2E9E4F";
constexpr const char* usualColour = "#3B74C9";
constexpr const char* hardColour = "#D6453D";

}  // namespace

bool plot(const LevelShelf& shelf, std::istream& botLines, const std::filesystem::path& svg) {
    std::string dots;
    int last = 0;
    bool allInside = true;
    for (std::string line; std::getline(botLines, line);) {
        const Value run = parseJson(line);
        if (!run.record()) throw Error("The bot doesn't write " + line);
        const auto number = [&](const char* key) {
            return toInt32(run.record()->get(key).toNumber());
        };
        const LevelName name{"", number("level")};
        const int games = number("games");
        // Without games there is no rate to judge: the band stays the default one, and the test
        // below stops before it divides by zero.
        const WinBand band = games > 0 ? winBandOf(name, shelf.sentenceOf(name)) : WinBand();
        if (games == 0 || !band.holds(100.0 * number("wins") / games)) {
            std::cout << "not within " << band.least << "-" << band.most << ": " << line << "\n";
            allInside = false;
        }
        // Such a line has been reported by now, but it gets no dot and doesn't lengthen the axis.
        if (games == 0) continue;
        last = std::max(last, name.index);
        dots += format("<circle cx=\"%s\" cy=\"%s\" r=\"3\" fill=\"%s\"/>\n", plotX(name.index),
                       plotY(100 * number("wins") / games),
                       band.least >= 60  ? easyColour
                       : band.most <= 40 ? hardColour
                                         : usualColour);
    }

    // The heading and the colour key need 640, whatever the levels. From level 187 on the chart
    // gets wider: 50 + 3 * 187 + 30 = 641.
    const int width = std::max(plotX(last) + 30, 640);
    std::string text = format(
        "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%s\" height=\"480\" "
        "font-family=\"sans-serif\" font-size=\"14\">\n"
        "<rect width=\"%s\" height=\"480\" fill=\"#FFF\"/>\n",
        width, width);
    for (int percent = 0; percent <= 100; percent += 20) {
        text += format("<path d=\"M%s %sH%s\" stroke=\"#DDD\"/>\n", plotX(0), plotY(percent),
                       plotX(last));
        text += plotLabel(16, plotY(percent) + 5, std::to_string(percent));
    }
    for (int level = 0; level <= last; level += 50) {
        text += plotLabel(plotX(level) - 8, 464, std::to_string(level));
    }
    text += plotLabel(50, 22, "The bot’s wins in 100 games, by level:") +
            plotLabel(340, 22, "first ten and rests", easyColour) +
            plotLabel(490, 22, "usual", usualColour) + plotLabel(550, 22, "hard", hardColour);
    // SVG paints in document order, so the dots come last to lie over the grid lines.
    replaceFile(svg, text + dots + "</svg>\n");
    return allInside;
}

}  // namespace match3::design
