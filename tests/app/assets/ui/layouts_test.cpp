#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/assets/ui/vantor_ui_builder.h"
#include "datafiles/assets/xml/atlases_assets_list.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/controls/list.h"
#include "screens/assets/ui/atlas_image_loader.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/utils/display/sprites.h"
#include "screens/view/player.h"
#include "ui/all_layouts.h"

namespace assets {
namespace {

using model::text::Language;

struct Known {
    std::string name;
    std::function<Ref<ClipBinding>(Injector&, const std::string& textRoot)> create;
};
#define KNOWN(layout) {ui::layout::NAME, &ui::layout::create},
const Known LAYOUTS[] = {ALL_LAYOUTS(KNOWN)};

/// Layouts that show the texts of others, by the beginning of their names. The rest shows its own,
/// or those of its family.
const std::map<std::string, std::vector<std::string>> TEXT_ROOTS = {
    {"banner_window",
     {"update_window", "update_congratulations", "return_reward_window", "crown_banner",
      "piggy_banner"}},
    {"bank_item_set", {"bank_item"}},
    {"chapter_reward_window", {"reward_window"}},
    {"notification_line",
     {"winner_notification_line", "shuffle_notification_line", "fault_notification_line",
      "waiting_notification_line", "no_moves_notification_line"}},
};

/// Keys that have no text of their own, with one that code brings instead.
const std::map<std::string, std::string> REPLACED = {
    {"text:settings_line:description", "text:window_settings:GFPR"},
    {"text:error_no_web_connection_window:description", "message:error:no_web_connection"},
    {"text:window_store_confirm:title", "text:label:quantity"},
    {"text:window_store_confirm:description", "text:buy_decor_note:description"},
    {"text:window_sell_confirm:title", "inventory_title:plant_3_1"},
};

/// Fields that show a text of the data files, with the beginning of its key.
const struct {
    const char* layout;
    const char* field;
    const char* keys;
} BROUGHT[] = {
    {"offer_item", "#product_text", "inventory_title:"},
    {"window_sell_confirm", "#title", "inventory_title:"},
    {"game_powerup_buy_confirm", "#title", "inventory_title:powerup_"},
    {"game_powerup_buy_confirm", "#description", "inventory_description:powerup_"},
    {"window_cauldron_recept", "#message", "inventory_description:formula_"},
    {"locked_location_window", "#unlockTitle", "quest_chapter_title:chapter_"},
    {"window_achievement_item", "#title_text", "quest_title:achievements:"},
    {"banner_window", "#description", "quest_chapter_holiday_baner:"},
    {"friend_offer_item", "#profile_name", "full_name:"},
    {"gift_offer_item", "#profile_name", "full_name:"},
    {"gift_offer_item", "#giftTitle", "gift_type_title:"},
};

/// Code gives this one its text and a box to match.
const std::string FITTED = "text:error_line_window:description";

std::vector<std::string> textRootsOf(const std::string& layout) {
    for (const auto& [beginning, roots] : TEXT_ROOTS) {
        if (layout.starts_with(beginning)) return roots;
    }
    for (const std::string skin : {"_normal", "_hard", "_special", "_simple"}) {
        if (layout.ends_with(skin)) return {layout.substr(0, layout.size() - skin.size())};
    }
    return {layout};
}

/// A large number for each value that texts name.
Value largeNumbers() {
    const Value values = Value::makeRecord();
    for (const char* name :
         {"value", "amount", "displayAmount", "size", "item", "quantity", "id", "day"}) {
        values.record()->set(name, 1888);
    }
    for (const char* name : {"selectedPageNumber", "pagesCount"}) values.record()->set(name, 88);
    return values;
}

class LayoutsTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        arriveHome();
        const auto atlases = injector().create<model::display::ScreenResources>();
        for (const auto& each : injector().get<AtlasesAssetsList>()->list()) {
            atlases->addAtlasGroup(each->name());
        }
        injector().get<model::display::IScreenAssetsGroup>()->addGroup(atlases);
        atlases->start();
        wait(1);
    }
};

/// To be made at all, a layout needs its pictures, and controls of the kinds that code expects.
TEST_F(LayoutsTest, EachIsCompleteAndItsTextsFitInEveryLanguage) {
    std::vector<std::pair<std::string, Ref<ClipBinding>>> made;
    for (const Known& each : LAYOUTS) {
        for (const std::string& root : textRootsOf(each.name)) {
            try {
                made.emplace_back(each.name, each.create(injector(), root));
            } catch (const Error& error) {
                ADD_FAILURE() << each.name << ": " << error.message();
            }
        }
    }
    const Value values = largeNumbers();
    const auto texts = injector().get<model::text::ITextStorage>();
    int checked = 0;
    for (Language* language : Language::getList()) {
        speak(language);
        for (const auto& [name, layout] : made) {
            const std::string where = name + " in " + language->name();
            layout->clip()->validate();
            forEachText(*layout->clip(), [&](TextField& shown) {
                auto* field = dynamic_cast<LocalizableTextField*>(&shown);
                if (!field || !field->localizableText() || field->shownText() == FITTED) return;
                field->setTextEnv(values.object());
                if (REPLACED.contains(field->shownText())) {
                    field->setLocalizableText(texts->getText(REPLACED.at(field->shownText())));
                }
                ++checked;
                EXPECT_FALSE(field->shownText().starts_with("text:"))
                    << where << ": " << field->shownText();
                EXPECT_EQ(flawOf(*field), "") << where;
            });
        }
    }
    EXPECT_GT(checked, 9 * 20);
    for (const auto& [name, layout] : made) layout->dispose();
}

TEST_F(LayoutsTest, TextsOfTheDataFilesFitInEveryLanguage) {
    std::vector<std::string> keys;
    for (const auto& file : std::filesystem::directory_iterator("asseets/data/text/en")) {
        if (!file.is_regular_file()) continue;
        std::ostringstream xml;
        xml << std::ifstream(file.path()).rdbuf();
        for (const auto& key : XmlElement::parse(xml.str())->all("key")) {
            keys.push_back(*key->attribute("name"));
        }
    }
    std::vector<Ref<ClipBinding>> made;
    for (const auto& each : BROUGHT) {
        const auto known = std::ranges::find(LAYOUTS, each.layout, &Known::name);
        ASSERT_NE(known, std::end(LAYOUTS)) << each.layout;
        made.push_back(known->create(injector(), textRootsOf(each.layout)[0]));
    }
    const Value values = largeNumbers();
    const auto texts = injector().get<model::text::ITextStorage>();
    for (Language* language : Language::getList()) {
        speak(language);
        for (size_t i = 0; i < made.size(); ++i) {
            auto* field = made[i]->getElement<LocalizableTextField>(BROUGHT[i].field);
            ASSERT_TRUE(field) << BROUGHT[i].layout << " " << BROUGHT[i].field;
            made[i]->clip()->validate();
            field->setTextEnv(values.object());
            int checked = 0;
            for (const std::string& key : keys) {
                if (!key.starts_with(BROUGHT[i].keys)) continue;
                field->setLocalizableText(texts->getText(key));
                EXPECT_EQ(flawOf(*field), "") << BROUGHT[i].layout << " in " << language->name();
                ++checked;
            }
            EXPECT_GT(checked, 0) << BROUGHT[i].keys;
        }
    }
    for (const auto& layout : made) layout->dispose();
}

TEST_F(LayoutsTest, OneIsBoundToWhoeverAnswersItsButtons) {
    const auto layout = ui::banner_window::create(injector(), "update_window");
    EXPECT_EQ(layout->title()->shownText(), "Something new!");
    EXPECT_EQ(layout->getElement("#title"), layout->title());
    layout->clip()->setScale(0.25);
    stage().addChild(layout->clip());
    wait(0.1);

    const auto mediator = make<Mediator>();
    int clicks = 0;
    layout->bind(mediator.get(), {{"button_close_clicked", [&] { ++clicks; }}});
    tap(*layout->button_close());
    layout->unbind(mediator.get());
    tap(*layout->button_close());
    EXPECT_EQ(clicks, 1);
    EXPECT_THROW(layout->bind(mediator.get(), {{"button_help_clicked", [] {}}}), Error);
}

TEST_F(LayoutsTest, OneCanSayHowScenesScrollTurnAndFit) {
    const LayoutDescription description(R"({"layout": {"cls": "Container", "children": [
        {"cls": "SpriteWithDeepSorting", "params": {"name": "world"}},
        {"cls": "RotateSprite", "params": {"name": "hand", "rotationTime": 5}},
        {"cls": "List", "params": {"name": "cards", "clipping": false, "deceleration": 0.99}},
        {"cls": "Scroller",
         "params": {"name": "scene", "width": 100, "height": 100, "elastic": false,
                    "wholeUnits": true, "horizontalPolicy": "on", "verticalPolicy": "off"},
         "children": [{"cls": "Quad", "params": {"width": 300, "height": 300}}]},
        {"cls": "AtlasImageLoader",
         "params": {"name": "photo", "width": 60, "height": 200, "fit": "fit", "align": "bottom",
                    "source": "ui_dw_button_lang_small.png"}}]}})",
                                        "scene");
    stage().addChild(injector().create<VantorUIBuilder>()->build(description, "scene"));
    wait(1);
    EXPECT_TRUE(dynamic_cast<utils::SpriteWithDeepSorting*>(stage().findByName("world")));
    EXPECT_EQ(dynamic_cast<utils::RotateSprite&>(*stage().findByName("hand")).rotationTime(), 5);
    EXPECT_FALSE(dynamic_cast<::List&>(*stage().findByName("cards")).clipping());
    EXPECT_EQ(dynamic_cast<::List&>(*stage().findByName("cards")).deceleration(),
              Scroller::FAST_DECELERATION);
    const Scroller& scene = dynamic_cast<Scroller&>(*stage().findByName("scene"));
    EXPECT_TRUE(scene.wholeUnits() && !scene.elastic());
    EXPECT_EQ((Point{scene.maxScrollX(), scene.maxScrollY()}), (Point{200, 0}));
    EXPECT_EQ(dynamic_cast<AtlasImageLoader&>(*stage().findByName("photo")).contentRect(),
              (Rectangle{0, 140, 60, 60}));
}

TEST_F(LayoutsTest, ABoxShowsTheLastPictureThatItWasGiven) {
    const auto box = make<AtlasImageLoader>();
    box->setWidth(200);
    box->setHeight(200);
    stage().addChild(box);
    box->setSource("ui_lang_de.png");
    box->setSource("ui_dw_button_lang_small.png");
    wait(1);
    ASSERT_EQ(box->numChildren(), 1);
    EXPECT_EQ(box->contentRect(), (Rectangle{40, 40, 120, 120}));

    box->setImagePivot(Point{0.5, 1});
    wait(0.1);
    EXPECT_EQ(box->parentBounds(), (Rectangle{-60, -120, 120, 120}));
    box->setSource("nobody_drew_this.png");
    wait(1);
    EXPECT_FALSE(box->imageLoaded());
}

}  // namespace
}  // namespace assets
