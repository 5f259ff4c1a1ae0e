/*
 * Gives tests a shared renderer and the fonts, and turns between stages, pictures and single
 * colours. Renderer and fonts are set up at first use and kept for the rest of the process, so
 * tests share one GL context. A usual test fills a Stage, passes it to draw and reads pixels back
 * with colourAt, while paint makes pictures to draw or compare.
 */
#pragma once

#include <cstdlib>

#include "platform/display/fonts.h"
#include "platform/display/renderer.h"
#include "platform/display/stage.h"
#include "platform/display/texture.h"
#include "platform/system/window.h"

/// What tests draw with: a window that nobody sees, and the game's fonts.
inline Renderer& testRenderer() {
    // Runs once, at the first call. The window comes before the renderer and is static too, so
    // that it outlives this function.
    static Renderer* renderer = [] {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        static const Ref<Window> window = make<Window>("test", 64, 64);
        return new Renderer;
    }();
    return *renderer;
}

inline void useFonts() {
    const std::string folder = "/usr/share/fonts/truetype/";
    // The initialiser runs only once, so any test may call useFonts without adding the fonts
    // twice.
    static const bool ready = [&] {
        Fonts::setFiles({{folder + "comfortaa/Comfortaa-Bold.ttf", 0.012},
                         {folder + "motoya-l-maruberi/MTLmr3m.ttf", 0.012},
                         {folder + "nanum/NanumSquareRoundEB.ttf"}});
        Fonts::add("plain", {});
        Fonts::add("basic", {0x666666, 2, 1});
        Fonts::add("ui_48_outline", {0x916227, 2, 1});
        Fonts::add("ui_80_outline", {0x287542, 2, 1});
        Fonts::add("msdf_outline_magenta", {0x933AB9, 2, 1});
        Fonts::add("msdf_outline_white", {0xFFFFFF, 8, 0.35});
        Fonts::add("msdf_outline_red", {0xB80801, 8, 0.35});
        Fonts::add("msdf_outline_brown", {0x6F5239, 8, 0.5});
        return true;
    }();
    (void)ready;
}

inline Picture draw(Stage& stage) {
    // Fractions of a unit in the stage's size are cut off.
    return testRenderer().capture(stage, static_cast<int>(stage.stageWidth()),
                                  static_cast<int>(stage.stageHeight()));
}

/// 0xRRGGBB
inline uint32_t colourAt(const Picture& picture, int x, int y) {
    const uint8_t* pixel = picture.pixel(x, y);
    // Drops the alpha, the fourth byte.
    return static_cast<uint32_t>(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
}

/// A picture whose pixels come out of a function: (x, y) to 0xAARRGGBB, not multiplied.
template <class Colour>
Picture paint(int width, int height, Colour colour) {
    Picture picture(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const uint32_t argb = colour(x, y);
            const uint32_t alpha = argb >> 24;
            uint8_t* pixel = &picture.pixels[static_cast<size_t>(y * width + x) * 4];
            for (int i = 0; i < 3; ++i) {
                // The shifts 16, 8 and 0 pick red, green and blue. Multiplying before dividing
                // keeps precision: 0xFF at alpha 0x80 gives 255 * 128 / 255 = 128.
                pixel[i] = static_cast<uint8_t>((argb >> (16 - 8 * i) & 0xFF) * alpha / 255);
            }
            pixel[3] = static_cast<uint8_t>(alpha);
        }
    }
    return picture;
}
