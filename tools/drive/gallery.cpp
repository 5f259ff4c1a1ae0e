#include "gallery.h"

#include <numbers>

#include "platform/display/effects.h"
#include "platform/display/fonts.h"
#include "platform/display/frame_clip.h"
#include "platform/display/images.h"
#include "platform/display/skeleton.h"
#include "platform/display/text_field.h"
#include "platform/display/tween.h"
#include "platform/system/file.h"

namespace {

constexpr uint32_t CREAM = 0xFFF6E0;
constexpr uint32_t BROWN = 0x6F5239;
constexpr uint32_t GREEN = 0x5DBB46;

Ref<TextureAtlas> readAtlas(const std::string& picture, const std::string& regions) {
    const File folder = File::installation().at("asseets");
    return make<TextureAtlas>(
        Texture::fromPicture(Picture::decode(folder.at(picture).read(), picture)),
        folder.at(regions).readText(), regions);
}

class Gallery final : public virtual Object {
public:
    explicit Gallery(Display& display) : stage_(display.stage()) {}

    void init() override {
        Fonts::setFiles({{"/usr/share/fonts/truetype/comfortaa/Comfortaa-Bold.ttf", 0.012}});
        Fonts::add("basic", {0x666666, 2, 1});
        stage_.setColor(0x7DC4A6);
        addFigures();
        addClip();
        addCounter();
        addPiece();
        addCurves();
    }

private:
    /// Every animation of two figures on bones.
    void addFigures() {
        const Ref<TextureAtlas> atlas =
            readAtlas("character/1x/match3_game_atlas.png", "character/1x/match3_game_atlas.atlas");
        Point place{130, 140};
        for (const std::string name : {"match3_bomb", "match3_blender"}) {
            const std::string path = "character/" + name + ".json";
            const auto data = make<SkeletonData>(
                File::installation().at("asseets").at(path).readText(), atlas, path);
            for (const SkeletonData::Animation& each : data->animations()) {
                const auto figure = make<Skeleton>(data);
                figure->setName("#" + name + "_" + each.name);
                figure->setPosition(place);
                figure->play(each.name, true);
                stage_.addChild(figure);
                stage_.clock().add(figure);
                addText(place + Point{-115, 85}, each.name);
                place = place.x < 1800 ? Point{place.x + 199, place.y} : Point{130, place.y + 230};
            }
        }
    }

    void addClip() {
        const Ref<TextureAtlas> atlas =
            readAtlas("images_rgba/game_atlas_items_x1.png", "images_rgba/game_atlas_items_x1.xml");
        const auto clip = make<FrameClip>(atlas->textures("game_m3anim_item1_"));
        clip->setName("#clip");
        clip->alignPivot();
        clip->setPosition(250, 820);
        clip->play();
        stage_.addChild(clip);
        stage_.clock().add(clip);
        piece_ = atlas->texture("game_match3_item1");
    }

    /// A button that counts.
    void addCounter() {
        const auto button = make<Container>();
        button->setName("#counter");
        button->setTouchGroup(true);
        button->setPosition(500, 750);
        button->addChild(make<Quad>(400, 140, GREEN));
        const auto count = make<TextField>(400, 140, "0", "basic", 60);
        button->addChild(count);
        button->on<TouchEvent>(
            this, [this, button = button.get(), text = count.get()](TouchEvent& event) {
                const Touch* touch = event.touch(button, Touch::Phase::Ended);
                if (touch && touch->tapCount > 0) text->setText(std::to_string(++count_));
            });
        stage_.addChild(button);
    }

    /// A piece to drag about. Let go, it flies home.
    void addPiece() {
        const auto piece = make<Image>(piece_);
        piece->setName("#piece");
        piece->alignPivot();
        piece->setPosition(HOME);
        piece->on<TouchEvent>(this, [this, piece = piece.get()](TouchEvent& event) {
            const Touch* touch = event.touch(piece);
            if (!touch) return;
            if (touch->phase == Touch::Phase::Moved) piece->setPosition(touch->position);
            if (touch->phase != Touch::Phase::Ended) return;
            const auto flight = make<Tween>(piece, 0.5, easing::easeOutBack);
            flight->moveTo(HOME.x, HOME.y);
            stage_.clock().add(flight);
        });
        stage_.addChild(piece);
    }

    /// The way of each easing, drawn by a dot that leaves others behind.
    void addCurves() {
        double x = 100;
        for (const char* name : {"linear", "easeIn", "easeOut", "easeInOut", "easeOutBack",
                                 "easeOutElastic", "easeOutBounce"}) {
            stage_.addChild(addQuad(x, 1060, 230, 300, CREAM));
            addText({x, 1370}, name);
            const Easing curve = easing::named(name);
            for (int i = 0; i <= 40; ++i)
                addQuad(x + 12 + i * 5, 1300 - 180 * curve(i / 40.0), 5, 5, BROWN);
            const auto dot = addQuad(x + 212, 1300, 16, 16, GREEN);
            const auto tween = make<Tween>(dot.get(), 1, curve);
            tween->animate(Tween::Y, 1120).setRepeatCount(0).setRepeatDelay(0.3);
            stage_.clock().add(tween);
            x += 260;
        }
    }

    Ref<Quad> addQuad(double x, double y, double width, double height, uint32_t rgb) {
        const auto quad = make<Quad>(width, height, rgb);
        quad->setPosition(x, y);
        stage_.addChild(quad);
        return quad;
    }
    void addText(const Point& place, const std::string& words) {
        const auto text = make<TextField>(230, 50, words, "basic", 26);
        text->setPosition(place);
        text->setTouchable(false);
        stage_.addChild(text);
    }

    static constexpr Point HOME{1200, 820};

    Stage& stage_;
    Ref<Texture> piece_;
    int count_ = 0;
};

}  // namespace

Ref<Object> showGallery(Display& display) {
    return make<Gallery>(display);
}
