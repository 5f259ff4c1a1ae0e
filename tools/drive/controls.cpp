/*
 * Shows the controls of a compiled layout on one screen, filled with sample data. Pictures
 * supplies the textures, partly from an atlas and partly drawn here pixel by pixel; the layout
 * builder and the spinner's cards both take them from it. Controls builds the layout, fits it to
 * the window, fills it and connects handlers last, so changes made while filling don't reach them.
 * The handlers write into a log on the screen or update the displays of progress.
 */
#include "gallery/controls.h"

#include <algorithm>
#include <cmath>

#include "gallery.h"
#include "platform/controls/label_row.h"
#include "platform/display/fonts.h"
#include "platform/display/stage.h"
#include "platform/system/file.h"

namespace {

constexpr double DESIGN_WIDTH = 2048;
constexpr double DESIGN_HEIGHT = 1536;

/// A rounded box that is lighter at its top, within an edge.
Picture drawBox(int size, double radius, uint32_t top, uint32_t bottom, uint32_t edge) {
    constexpr double edgeWidth = 6;
    Picture picture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            // Distances are taken from the middle of each pixel to the middle of the box. Adding
            // the radius makes dx and dy positive just where the rounding of a corner begins.
            const double half = size / 2.0;
            const double dx = std::abs(x + 0.5 - half) - half + radius;
            const double dy = std::abs(y + 0.5 - half) - half + radius;
            // How deep the pixel lies within the outline, negative outside. For size 110 and
            // radius 40, the leftmost pixel of a middle row has dx 39.5 and is 0.5 deep, while the
            // corner pixel has hypot(39.5, 39.5), about 55.9, and lies 15.9 outside. The last term
            // adds the depth beyond the radius, and gives the whole depth when the radius is 0.
            const double inside = radius - std::hypot(std::max(dx, 0.0), std::max(dy, 0.0)) -
                                  std::min(std::max(dx, dy), 0.0);
            // The outline fades over one pixel: a depth of -0.5 is clear and 0.5 is opaque. The
            // line below does the same 6 pixels further in, where the edge turns into the body.
            const double alpha = std::clamp(inside + 0.5, 0.0, 1.0);
            const double fill = std::clamp(inside - edgeWidth + 0.5, 0.0, 1.0);
            const double down = static_cast<double>(y) / size;
            for (int i = 0; i < 3; ++i) {
                // Red is i = 0, shifted by 16, then green by 8 and blue by 0: 0xFFF9EA gives 255,
                // 249 and 234.
                const auto channel = [i](uint32_t rgb) { return rgb >> (16 - 8 * i) & 0xFF; };
                const double body = channel(top) * (1 - down) + channel(bottom) * down;
                const double colour = channel(edge) * (1 - fill) + body * fill;
                // The colour is multiplied by alpha, so half covered pixels of the outline are
                // stored darker. A pixel takes four bytes, with alpha as the last.
                picture.pixels[static_cast<size_t>((y * size + x) * 4 + i)] =
                    static_cast<uint8_t>(colour * alpha);
            }
            picture.pixels[static_cast<size_t>((y * size + x) * 4 + 3)] =
                static_cast<uint8_t>(alpha * 255);
        }
    }
    return picture;
}

/// Pieces of the board, and boxes for controls.
class Pictures final : public ILayoutAssets {
public:
    Pictures() {
        const File folder = File::installation().at("asseets/images_rgba");
        const std::string name = "game_atlas_items_x1";
        // The picture and its description share one name and differ in the ending.
        pieces_ = make<TextureAtlas>(
            Texture::fromPicture(Picture::decode(folder.at(name + ".png").read(), name)),
            folder.at(name + ".xml").readText(), name);
        const auto add = [this](const char* box, Picture picture) {
            boxes_[box] = Texture::fromPicture(std::move(picture));
        };
        add("panel", drawBox(110, 40, 0xFFF9EA, 0xFBEBCB, 0xC9A877));
        add("card", drawBox(110, 40, 0xE7F6FF, 0xB5DCF2, 0x5B9CC4));
        add("button", drawBox(110, 40, 0x8FE06A, 0x45A83A, 0x2C7A2E));
        // A radius of 54 in a box whose half is 55 makes nearly a circle. The photo below has
        // radius 0 and stays square; its mask rounds it later.
        add("close", drawBox(110, 54, 0xFF8E78, 0xD8432F, 0x9C2517));
        add("bar_full", drawBox(64, 32, 0xFFD76B, 0xF09A24, 0xB2660F));
        add("bar_empty", drawBox(64, 32, 0xD8C7A4, 0xE9DCC0, 0xB59A6C));
        add("photo", drawBox(150, 0, 0xF58FB8, 0x5A6FD6, 0xFFFFFF));
    }

    Ref<Texture> getTexture(const std::string& name) override {
        const auto box = boxes_.find(name);
        // Boxes come first, so a box hides a piece of the atlas with the same name. A name that
        // neither knows throws here instead of giving a null texture to the layout.
        const Ref<Texture> texture = box == boxes_.end() ? pieces_->texture(name) : box->second;
        if (!texture) throw Error("There is no texture " + name);
        return texture;
    }
    bool textureExists(const std::string& name) override {
        return boxes_.contains(name) || pieces_->texture(name);
    }
    // Searches the atlas alone; the drawn boxes aren't found by a prefix.
    std::vector<Ref<Texture>> getTextures(const std::string& prefix) override {
        return pieces_->textures(prefix);
    }

private:
    Ref<TextureAtlas> pieces_;
    std::map<std::string, Ref<Texture>> boxes_;
};

/// One card of the spinner.
class Card final : public ListRow {
public:
    explicit Card(ILayoutAssets& pictures) : pictures_(pictures) {}

    void init() override {
        setWidth(240);
        setHeight(230);
        // The middle part begins at 0.4 of the picture, which is pixel 44 of 110. The corners with
        // their radius of 40 thus lie outside it.
        setBackgroundSkin(
            make<SlicedImage>(pictures_.getTexture("card"), Rectangle{0.4, 0.4, 0.2, 0.2}));
        const auto button = make<ContainerButton>();
        button->addChild(picture_);
        button->setPosition(46, 40);
        button->clicked.add(this, [this] { trigger(); });
        addChild(button);
    }
    void setData(const Value& data) override {
        ListRow::setData(data);
        // A row can be given no data; it then keeps its last picture.
        if (data.isNone()) return;
        // The spinner's numbers from 0 run through six pictures: 0 gives item1, 5 gives item6, 6
        // gives item1 again and 19 gives item2.
        picture_->setTexture(
            pictures_.getTexture("game_match3_item" + std::to_string(data.toInt() % 6 + 1)));
        picture_->readjustSize();
    }

private:
    ILayoutAssets& pictures_;
    // Made together with the card and not in init(), so that setData() doesn't depend on init()
    // having run.
    const Ref<Image> picture_ = make<Image>();
};

class Controls final : public virtual Object {
public:
    explicit Controls(Display& display) : stage_(display.stage()) {}

    // The fonts are set before the layout is built, and clip_ has to exist before fill() and
    // follow() use it.
    void init() override {
        useFonts();
        stage_.setColor(0x7DC4A6);
        const auto builder = make<LayoutBuilder>(pictures_, File(GALLERY_LAYOUTS));
        clip_ = CompiledLayout::build<gallery::controls>(*builder, "gallery");
        room_->setLayout(make<AnchorLayout>());
        room_->addChild(clip_->clip());
        stage_.addChild(room_);
        stage_.on(DisplayEvent::Type::Resize, this, [this] { fit(); });
        fit();
        fill();
        follow();
    }

private:
    static void useFonts() {
        const std::string folder = "/usr/share/fonts/truetype/";
        Fonts::setFiles({{folder + "comfortaa/Comfortaa-Bold.ttf", 0.012},
                         {folder + "motoya-l-maruberi/MTLmr3m.ttf", 0.012},
                         {folder + "nanum/NanumSquareRoundEB.ttf"}});
        Fonts::add("normal_ui", {});
        Fonts::add("basic", {0x666666, 2, 1});
        Fonts::add("ui_48_outline", {0x916227, 2, 1});
        Fonts::add("ui_80_outline", {0x287542, 2, 1});
        Fonts::add("msdf_outline_magenta", {0x933AB9, 2, 1});
        Fonts::add("msdf_outline_red", {0xB80801, 8, 0.35});
        Fonts::add("msdf_outline_brown", {0x6F5239, 8, 0.5});
    }

    /// The design fits into the window and has more room where that is wider or higher.
    void fit() {
        const double width = stage_.stageWidth(), height = stage_.stageHeight();
        // The smaller ratio wins, so that nothing is cut off. A window of 1920 by 1080 gives
        // min(0.9375, 0.703), and the design is then 1440 wide with 480 pixels to spare. The room
        // still gets the size of the whole window.
        room_->setScale(std::min(width / DESIGN_WIDTH, height / DESIGN_HEIGHT));
        room_->setWidth(width);
        room_->setHeight(height);
    }

    void fill() {
        const auto rows = make<ArrayList>();
        for (int i = 1; i <= 10000; ++i) rows->addItem("Row " + std::to_string(i));
        clip_->list()->setItems(rows);

        std::vector<Value> pieces;
        for (int i = 1; i <= 6; ++i) {
            const std::string name = "item" + std::to_string(i);
            // The row maker below asks for the fields "name" and "thumbnail", so the keys have to
            // stay the same in both places.
            pieces.push_back(Value::makeRecord(
                {{"name", name}, {"thumbnail", pictures_->getTexture("game_match3_" + name)}}));
        }
        clip_->groups()->setItemRowMaker([] {
            auto row = make<LabelRow>();
            row->setTextField("name");
            row->setIconField("thumbnail");
            row->setIconSize(56, 56);
            return row;
        });
        clip_->groups()->setGroups({{"Berries", {pieces[0], pieces[1], pieces[2]}},
                                    {"Leaves", {pieces[3], pieces[4], pieces[5]}}});

        clip_->picker()->setPrompt("Pick");
        clip_->picker()->setItems(make<ArrayList>(
            std::vector<Value>{"One", "Two", "Three", "Four", "Five", "Six", "Seven"}));
        clip_->input()->setPrompt("Your name");
        clip_->input()->setMaxLength(12);

        const auto cards = make<ArrayList>();
        for (int i = 0; i < 20; ++i) cards->addItem(i);
        // The cards keep a reference to the pictures, which therefore have to live as long as they
        // do.
        clip_->spinner()->setRowMaker([this] { return make<Card>(*pictures_); });
        clip_->spinner()->setItems(cards);
        // A cast to a reference throws when the layout gives the spinner another kind of layout,
        // so such a change shows at once.
        dynamic_cast<BoxLayout&>(*clip_->spinner()->layout()).setGap(16);
        dynamic_cast<BoxLayout&>(*clip_->spinner()->layout()).setVerticalAlign(VerticalAlign::Top);

        const auto mask = make<Canvas>();
        mask->beginFill();
        // The ellipse measures 150 both ways, as the photo box does.
        mask->drawEllipse(0, 0, 150, 150);
        clip_->photo()->setMask(mask);
        clip_->depth()->setTurn(0.3, 0.7);
        clip_->clip_()->play();
        stage_.clock().add(clip_->clip_());
        levels_->add(Ref<Toggle>(clip_->easy()));
        levels_->add(Ref<Toggle>(clip_->hard()));
    }

    void follow() {
        clip_->bind(this,
                    {{"more_clicked", [this] { progress(0.1); }},
                     {"less_clicked", [this] { progress(-0.1); }},
                     {"input_changed", [this] { log("Written: " + clip_->input()->text()); }}});
        clip_->spinner()->on(DisplayEvent::Type::Change, this, [this] { showChosen(); });
        clip_->picker()->on(DisplayEvent::Type::Change, this,
                            [this] { log("Picked: " + clip_->picker()->text()); });
        clip_->list()->itemTriggered.add(this, [this](const Value& item) { log(item.text()); });
        // The handlers above hear of later changes, so the first choice has to be shown by hand.
        showChosen();
        log("Whatever happens is written here.");
    }

    // The progress bar itself keeps the value, and the pie, the percentage and the coins are
    // derived from it. From 0.5 a change of 0.1 gives "60 %" and 180 coins; at 0.95 it stops at 1,
    // with 300. Rounding hides that repeated tenths don't add up exactly.
    void progress(double change) {
        const double now = std::clamp(clip_->progress()->progress() + change, 0.0, 1.0);
        clip_->progress()->setProgress(now);
        clip_->pie()->setProgress(now);
        clip_->percent()->setText(std::to_string(std::lround(now * 100)) + " %");
        clip_->coins()->setText(std::to_string(std::lround(now * 300)));
    }
    void showChosen() {
        // The item is the number that fill() put in, so the first card is called "Card 0".
        clip_->chosen()->setText("Card " + clip_->spinner()->selectedItem().toText());
    }
    void log(const std::string& line) { clip_->log()->append(line + "\n"); }

    Stage& stage_;
    const Ref<Pictures> pictures_ = make<Pictures>();
    const Ref<LayoutGroup> room_ = make<LayoutGroup>();
    const Ref<ToggleGroup> levels_ = make<ToggleGroup>();
    Ref<gallery::controls> clip_;
};

}  // namespace

// The result refers to the display's stage, so the display has to outlive it.
Ref<Object> showControls(Display& display) {
    return make<Controls>(display);
}
