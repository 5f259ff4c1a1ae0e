/*
 * Builds one large still picture that shows what the display can draw: texts, sliced and tiled
 * images, masks, shadows, turned cards, a free strip and particles. The textures are computed
 * pixel by pixel from distances to a shape, so no image files are needed for them. Each `add`
 * function puts its own part into one shared container at fixed coordinates, made for a stage 1536
 * high. `showDrawing` loads the fonts first, then calls them in turn and scales the container to
 * the height of the stage.
 */
#include "platform/display/drawing.h"

#include <cmath>
#include <numbers>

#include "gallery.h"
#include "platform/display/effects.h"
#include "platform/display/images.h"
#include "platform/display/particles.h"
#include "platform/display/text_field.h"

namespace {

// The distance from a point to the edge of a box with round corners, negative inside. In a box of
// 96 by 96 with radius 30 the centre gives -30, the middle of a side 0, and the sharp corner about
// 12.4, so it is cut off. Deep inside the value stays at -radius, so a border can't be measured
// deeper than that.
double roundedBox(double x, double y, double width, double height, double radius) {
    const double dx = std::max(std::abs(x - width / 2) - width / 2 + radius, 0.0);
    const double dy = std::max(std::abs(y - height / 2) - height / 2 + radius, 0.0);
    return std::hypot(dx, dy) - radius;
}

// Puts the opacity into the top byte, which must be empty in `rgb`. The edge fades over one pixel:
// a distance of -0.5 is opaque, 0 gives 127 and 0.5 nothing.
uint32_t cover(uint32_t rgb, double distance) {
    const double alpha = std::clamp(0.5 - distance, 0.0, 1.0);
    return static_cast<uint32_t>(alpha * 255) << 24 | rgb;
}

/// A panel: cream within a brown edge.
Ref<Texture> panel() {
    return Texture::fromPicture(paint(96, 96, [](int x, int y) {
        // The half moves the measure to the middle of the pixel, which keeps the shape symmetric.
        const double distance = roundedBox(x + 0.5, y + 0.5, 96, 96, 30);
        // The outer 8 pixels are the edge, the rest is the filling.
        return cover(distance > -8 ? 0x8A6A45 : 0xFFF6E0, distance);
    }));
}

Ref<Texture> ball() {
    return Texture::fromPicture(paint(148, 148, [](int x, int y) {
        // 73.5 is the middle of the pixel indexes 0 to 147. The radius of 70 leaves a clear margin
        // for the soft edge.
        const double distance = std::hypot(x - 73.5, y - 73.5) - 70;
        const double light = std::hypot(x - 50, y - 45);
        // The rim of 6 pixels is tested first, then the light spot of radius 16 up on the left,
        // and what remains has the plain colour.
        return cover(distance > -6 ? 0xA03020 : light < 16 ? 0xFFE0D0 : 0xE85040, distance);
    }));
}

Ref<Texture> photo() {
    return Texture::fromPicture(paint(200, 200, [](int x, int y) {
        // Red grows to the right and green downwards, so a turned or shifted picture can be
        // recognised. Both run from 40 to 239 and stay within their bytes. The blue part makes
        // squares of 20 pixels.
        return 0xFF000000u | static_cast<uint32_t>(x + 40) << 16 |
               static_cast<uint32_t>(y + 40) << 8 | ((x / 20 + y / 20) % 2 ? 0xA0u : 0x60u);
    }));
}

Ref<TextField> text(double x, double y, double width, double height, const std::string& words,
                    const std::string& font, double size, uint32_t rgb = 0xFFFFFF) {
    auto made = make<TextField>(width, height, words, font, size, rgb);
    made->setPosition(x, y);
    return made;
}

/// Nine languages, ten looks.
void addTexts(Container& stage) {
    const char* languages[] = {
        "Feed the pet, then play!",       "Füttere dein Tierchen – größer!",
        "Où êtes-vous, garçon ? Ça va !", "¡Mañana más, niño! ¿Sí?",
        "Perché no? È già così!",         "Não há ações sem coração",
        "Съешь ещё этих мягких булок",    "ペットに餌をあげましょう。遊ぼう！",
        "반려동물에게 먹이를 주세요"};
    // Runs in parallel with the languages, so both lists must keep the nine entries that the loop
    // below reads.
    const char* fonts[] = {"basic",
                           "ui_48_outline",
                           "ui_80_outline",
                           "msdf_outline_magenta",
                           "msdf_outline_red",
                           "msdf_outline_brown",
                           "plain",
                           "ui_80_outline",
                           "msdf_outline_brown"};
    // Lines are 74 apart, so the last one ends at 676, just above the numbers at 680.
    for (int i = 0; i < 9; ++i) {
        stage.addChild(text(20, 10 + i * 74, 1000, 74, languages[i], fonts[i], 48));
        // The field just added is the last child, and the container knows it only as a display
        // object, hence the cast.
        static_cast<TextField&>(*stage.childAt(stage.numChildren() - 1))
            .setHAlign(HorizontalAlign::Left);
    }
    stage.addChild(text(20, 680, 700, 110, "12 345 / 80", "ui_80_outline", 80));
    stage.addChild(text(620, 680, 420, 110, "Level 7", "msdf_outline_white", 80, 0x933AB9));
    stage.addChild(
        text(20, 800, 500, 40, "Small words in a small size: 24", "plain", 24, 0x6F5239));

    auto paragraph = text(
        40, 1220, 760, 300,
        "昔々、小さな惑星に、耳の大きな生き物が住んでいました。「お腹がすいた！」と言いました。",
        "plain", 44, 0x5A4632);
    paragraph->setHAlign(HorizontalAlign::Left);
    stage.addChild(paragraph);
    // Aligned to the right, as a counterpart to the Japanese paragraph on the left.
    auto korean =
        text(840, 1220, 700, 300,
             "옛날 옛적 작은 행성에 귀가 큰 생명체가 살았습니다. 배가 고파요! 라고 말했습니다.",
             "plain", 44, 0x5A4632);
    korean->setHAlign(HorizontalAlign::Right);
    stage.addChild(korean);
}

void addImages(Container& stage) {
    // Panels and what they are made of.
    auto box = make<SlicedImage>(panel(), Rectangle{0.4, 0.4, 0.2, 0.2});
    // The middle part begins at 0.4 of the panel, at 38.4 of its 96 pixels. That is past the
    // corner radius of 30, so the round corners stay outside the part that stretches.
    box->setPosition(1060, 20);
    box->setWidth(620);
    box->setHeight(330);
    stage.addChild(box);
    auto words =
        text(1090, 40, 560, 290,
             "Ein langer Satz bricht dort um, wo zwischen den Wörtern Platz ist, und bleibt "
             "in seinem Kasten.",
             "plain", 60, 0x6F5239);
    words->setAutoScale(true);
    stage.addChild(words);
    for (int i = 0; i < 3; ++i) {
        // The middle part takes the whole height here, so the bar is divided only from left to
        // right.
        auto bar = make<SlicedImage>(panel(), Rectangle{0.4, 0, 0.2, 1});
        bar->setPosition(1060 + i * 210, 370);
        // The widths are 20, 140 and 200. The first is less than the two ends of the panel
        // together, which take 76.8 pixels, so it shows what happens when there is no room for a
        // middle.
        bar->setWidth(i == 0 ? 20 : 60 * i + 80);
        bar->setHeight(50 + 20 * i);
        stage.addChild(bar);
    }
    // Neither side is a multiple of the ball's 148 pixels, so the tiles at the edge are cut.
    auto tiles = make<TiledImage>(ball(), 330, 250);
    tiles->setPosition(1700, 20);
    stage.addChild(tiles);

    // Turned, tinted, additive, half transparent.
    const auto round = ball();
    for (int i = 0; i < 6; ++i) {
        auto image = make<Image>(round);
        image->alignPivot();
        image->setPosition(1120 + i * 160, 560);
        image->setRotation(i * 0.5);
        image->setScale(1 - 0.12 * i);
        // The remainder picks the look and the half of the row picks the opacity, so they combine:
        // 0 is plain, 1 tinted, 2 additive, 3 half transparent, 4 tinted and half transparent, 5
        // additive and half transparent.
        if (i % 3 == 1) image->setColor(0x60A0FF);
        if (i % 3 == 2) image->setBlendMode(BlendMode::Additive);
        if (i > 2) image->setAlpha(0.5);
        stage.addChild(image);
    }
}

/// An ellipse beside its picture, a pie in the picture's own space, one inside another, a soft one.
void addMasks(Container& stage) {
    const auto face = photo();
    for (int i = 0; i < 3; ++i) {
        auto image = make<Image>(face);
        image->setPosition(1060 + i * 220, 660);
        auto mask = make<Canvas>();
        mask->beginFill(0xFF00FF);
        if (i == 0) {
            mask->drawEllipse(0, 0, 200, 200);
            // This mask is a child of the stage beside its picture, so it needs the same position.
            // The pies below have no parent and are drawn in the picture's coordinates.
            mask->setPosition(image->x(), image->y());
            stage.addChild(image);
            stage.addChild(mask);
            image->setMask(mask);
            continue;
        }
        // The pie starts at the middle of the picture and takes six points 60 degrees apart, from
        // the top clockwise through 300 degrees. The missing piece lies between the top and the
        // upper left. With a radius of 115 the straight sides come to about 99.6 from the middle,
        // close to the picture's edge at 100.
        std::vector<Point> pie{{100, 100}};
        for (int k = 0; k <= 5; ++k) {
            const double angle = k * std::numbers::pi / 3 - std::numbers::pi / 2;
            pie.push_back({100 + 115 * std::cos(angle), 100 + 115 * std::sin(angle)});
        }
        mask->drawPolygon(pie);
        image->setMask(mask);
        if (i == 1) {
            stage.addChild(image);
            continue;
        }
        // The picture keeps its pie, and the container around it gets a square 25 pixels inside
        // the picture's edges. Only what lies in both is seen.
        auto inside = make<Container>();
        inside->addChild(image);
        auto outer = make<Quad>(150, 150);
        outer->setPosition(image->x() + 25, image->y() + 25);
        inside->setMask(outer);
        stage.addChild(inside);
    }
    auto soft = make<PixelMaskContainer>();
    soft->setPosition(1720, 660);
    soft->addChild(make<Image>(face));
    auto shape = make<Image>(ball());
    // 148 times 1.35 is 199.8, so the ball covers almost the whole width of the photo.
    shape->setScale(1.35);
    soft->setMask(shape);
    stage.addChild(soft);
}

/// Shadows of a hidden object, and cards that turn.
void addCards(Container& stage) {
    auto card = make<Container>();
    auto front = make<SlicedImage>(panel(), Rectangle{0.4, 0.4, 0.2, 0.2});
    front->setWidth(200);
    front->setHeight(260);
    card->addChild(front);
    card->addChild(text(0, 0, 200, 260, "Karte", "msdf_outline_brown", 60));
    // The card itself isn't seen. It is the one source for all six shadows below.
    card->setVisible(false);
    stage.addChild(card);
    auto shadow = make<DisplayObjectShadow>(card);
    shadow->setPosition(60, 900);
    shadow->setRotation(-0.15);
    stage.addChild(shadow);
    for (int i = 0; i < 5; ++i) {
        auto depth = make<DepthContainer>();
        depth->addChild(make<DisplayObjectShadow>(card));
        // Half of the card's 200 by 260, so it turns about its middle.
        depth->setPivot(100, 130);
        depth->setPosition(460 + i * 230, 1030);
        // The second angle grows from 0 to 1.4, a little less than a quarter turn, at which the
        // card would be seen from its edge. The last card is turned by both angles at once.
        depth->setTurn(i == 4 ? 0.8 : 0, i * 0.35);
        stage.addChild(depth);
    }
}

/// A strip that repeats along free corners, and glowing dust.
void addEffects(Container& stage) {
    const auto round = ball();
    auto strip = make<FreeQuad>(round);
    // The corners go row by row: upper left, upper right, lower left, lower right. The second pair
    // is the place in the texture, and 3.5 goes beyond its end, so the ball repeats three and a
    // half times along the strip.
    strip->setCorner(0, {1650, 900}, {0, 0});
    strip->setCorner(1, {2030, 980}, {3.5, 0});
    strip->setCorner(2, {1640, 1000}, {0, 1});
    strip->setCorner(3, {2020, 1080}, {3.5, 1});
    stage.addChild(strip);
    ParticleSystem::Emitter emitter;
    emitter.rate = 60;
    emitter.life = {1, 2};
    emitter.speed = {30, 140};
    emitter.size = {0.1, 0.3};
    emitter.opacity = {0, 1, 0};
    emitter.additive = true;
    auto dust = make<ParticleSystem>(emitter, round);
    dust->setPosition(1800, 1300);
    dust->start();
    // Ninety steps of a sixtieth are 1.5 seconds, so the cloud has already spread when it is first
    // shown. The steps are fixed, so their number doesn't depend on the speed of the machine.
    for (int i = 0; i < 90; ++i) dust->advanceTime(1.0 / 60);
    stage.addChild(dust);
}

}  // namespace

Ref<Object> showDrawing(Display& display) {
    useFonts();
    Stage& stage = display.stage();
    stage.setColor(0x7DC4A6);
    const auto all = make<Container>();
    addTexts(*all);
    addImages(*all);
    addMasks(*all);
    addCards(*all);
    addEffects(*all);
    stage.addChild(all);
    // A stage 768 high gives a scale of 0.5. The listener holds a plain pointer, so it doesn't
    // keep the container alive by itself.
    const auto fit = [&stage, all = all.get()] { all->setScale(stage.stageHeight() / 1536); };
    stage.on(DisplayEvent::Type::Resize, all.get(), fit);
    // The listener hears only later changes of size, so the first fit is made by hand.
    fit();
    return all;
}
