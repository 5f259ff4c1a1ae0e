/*
 * Builds a test screen for effects: panels that appear and vanish, coins that fly to a purse, and
 * food that can be dragged to two pets. Objects that are to be found later carry names beginning
 * with `#`, and the purse and the pets count what reaches them, so the outcome can be read as
 * text. `showEffects` makes the screen current before it fills it. The presentations, the purse's
 * bump and the pets' figures then run on the clock that the screen was given.
 */
#include "gallery.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/utils/display/display_presentation.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/effects/track_effects.h"
#include "screens/view/effects/tween_presentation.h"

namespace {

using namespace module::display::dragndrop;
using namespace module::display::flyaway;
using namespace utils;
using namespace view;
using model::displayAnimation::IDisplayAnimation;

constexpr uint32_t MEADOW = 0xBFE3A0;
constexpr uint32_t SHADE = 0xA5CF85;
constexpr uint32_t CAPTION_COLOUR = 0x6F5239;

// The position is the middle of the text, not its corner, because the pivot is aligned first.
Ref<TextField> makeCaption(const std::string& text, const Point& centre) {
    const auto caption = make<TextField>(330, 70, text, "ui_60", 30, CAPTION_COLOUR);
    caption->alignPivot();
    caption->setPosition(centre);
    return caption;
}

/// Says under itself how often something has happened to it.
class Counter : public Container {
public:
    // A derived class that has its own `init` must call this one too, or its number is never
    // shown. The field is named after its owner: `#purse` gets `#purse_count`.
    void init() override {
        count_->setName(name() + "_count");
        addChild(count_);
    }

protected:
    Counter(const std::string& name, const Point& place) {
        setName(name);
        setPosition(place);
    }
    // Adds one before it writes, so the first event shows 1.
    void count() { count_->setText(std::to_string(++times_)); }

private:
    const Ref<TextField> count_ = makeCaption("0", {0, 90});
    int times_ = 0;
};

// The place where the coins land. It offers itself as a target when asked, and each arrival makes
// its icon bump and its number grow.
class Purse final : public Counter, public IFlyAwayTarget {
public:
    Purse(Inject in, const Ref<Texture>& picture)
        : Counter("#purse", {1850, 880}), request_(in), clock_(in), icon_(make<Image>(picture)) {}
    void init() override {
        Counter::init();
        icon_->alignPivot();
        addChild(icon_);
        // The bump is put on the clock once, and each arrival merely enables it for one more run.
        clock_->add(bump_);
        // Registers on request, so the purse needn't know who starts a flight or when.
        request_->add(this, [this](IFlyAwayTargetRequest& request) { request.register_(this); });
    }

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return icon_.get();
    }
    void flyAwayItemReceived(const std::string&) override {
        bump_->enableOnce();
        count();
    }

private:
    const Ref<NtfRequestFlyAwayTarget> request_;
    const Ref<Clock> clock_;
    const Ref<Image> icon_;
    const Ref<TrackEffect> bump_ = make<FlyAwayTargetDropAnimation>(icon_.get());
};

// A picture that hides while it is on its way to the target and comes back to its old place
// afterwards, so the same coins can fly again.
class Coin final : public Image, public IFlyAwayItem {
public:
    using Image::Image;

    DisplayObject* flyAwayDisplayObject() override { return this; }
    std::string flyAwayDropTargetGroup() override { return "common_coins"; }
    void flyAwayStarted(IFlyAwayTarget&) override { setVisible(false); }
    void flyAwayDropComplete(IFlyAwayTarget& target) override {
        // The coin tells the target itself. Without this call the purse would neither bump nor
        // count.
        target.flyAwayItemReceived(flyAwayDropTargetGroup());
        setVisible(true);
    }
};

// Both the thing that is dragged and the model that the drop target receives.
class Food final : public Container, public IDragItem {
public:
    DisplayObject* dragDisplayObject() override { return this; }
    Object* dragModel() override { return this; }
    bool canStartDrag() override { return true; }
    // Shrinks to nothing at its place while it is dragged. It returns to full size whatever the
    // result, so it can be dragged again.
    void dragStart() override { setScale(0); }
    void dragComplete(IDragNDropResult&) override { setScale(1); }
};

// Takes whatever is dropped on it, cheers while something hovers over it, and counts the drags
// completed on it.
class Pet final : public Counter, public IDropTarget {
public:
    Pet(const std::string& skin, const Point& place, Ref<IDisplayAnimation> figure)
        : Counter("#" + skin, place), skin_(skin), figure_(std::move(figure)) {}
    void init() override {
        Counter::init();
        addChild(figure_->displayObject());
        // The skin is set once the figure reports that it is ready, not at once in `init`.
        onTriggered(this, figure_->ready(), [this] { figure_->setSkin(skin_); });
    }

    DisplayObject* dropDisplayObject() override { return this; }
    bool canDrop(Object*) override { return true; }
    // Loops until the object leaves again, when the idle animation takes over.
    void dropEnter(Object*) override { figure_->playAnimation("win", true); }
    void dropExit(Object*) override { figure_->playAnimation("idle", true); }
    void dragComplete(Object*) override { count(); }

private:
    const std::string skin_;
    const Ref<IDisplayAnimation> figure_;
};

class EffectsScreen final : public Container, public IScreenView {
public:
    explicit EffectsScreen(Inject in)
        : injector_(in.injector()),
          atlases_(in),
          loader_(in),
          figures_(in),
          flight_(in),
          clock_(in) {}

    std::string screenName() const override { return "effects"; }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }

    /// Called once this is the screen: what moves runs on the screen's clock.
    void fill() {
        // Added first, so it lies beneath all the rest.
        addChild(make<Quad>(2048, 1536, MEADOW));
        addPresentations();
        addCoins();
        addPets();
    }

private:
    static constexpr double SECONDS = 0.5;

    Ref<Button> addButton(const std::string& name, const Point& place) {
        const auto button = make<ContainerButton>();
        button->setName("#" + name);
        button->addChild(make<Quad>(240, 100, 0xFFF6E0));
        // The middle of the button's 240 by 100.
        button->addChild(makeCaption(name, {120, 50}));
        button->setPosition(place);
        addChild(button);
        return button;
    }

    /// A picture over the mark of its place.
    Ref<DisplayObject> addPanel(const std::string& name) {
        // Six panels to a row, 340 apart both ways. The eighth has index 7, which gives column 1
        // and row 1, so it stands at 450, 430.
        const Point place{110.0 + panels_ % 6 * 340, 90.0 + panels_ / 6 * 340};
        ++panels_;
        const auto panel = make<Image>(atlases_->getTexture("ui_button_options2"));
        // The mark has the size and place of the panel but isn't animated with it, so it shows
        // where the panel belongs while that is moved or hidden.
        const auto mark = make<Quad>(panel->width(), panel->height(), SHADE);
        panel->setName("#" + name);
        panel->setPosition(place);
        mark->setPosition(place);
        addChild(mark);
        addChild(makeCaption(name, place + Point{panel->width() / 2, panel->height() + 95}));
        // Comes last, so the panel covers its mark.
        addChild(panel);
        return panel;
    }

    void addPresentations() {
        std::vector<Ref<IPresentation>> all;
        for (SlideDirection* side : SlideDirection::getList()) {
            all.push_back(make<Presentation>(clock_, addPanel(side->name()),
                                             make<SlideEffect>(side, easing::linear), SECONDS));
        }
        all.push_back(make<Presentation>(clock_, addPanel("drop_down"),
                                         make<DropDownEffect>(easing::linear), SECONDS));
        all.push_back(make<Presentation>(clock_, addPanel("swing"),
                                         make<SlideFromTopWithRotation>(), SECONDS));
        const auto fading = make<TweenPresentation>();
        fading->animate(addPanel("tween"), "alpha", 0, 1, SECONDS);
        // The other presentations are given the clock when they are made. This one isn't, and has
        // to be added to it to move.
        clock_->add(fading);
        all.push_back(fading);
        // Kept apart from the list, so it isn't hidden with the others below and changes by its
        // own state.
        const Ref<DisplayPresentation> tip =
            hold(make<DisplayPresentation>(addPanel("tip"), clock_));

        // All in the list begin hidden, so the first press of `present` shows them and the next
        // hides them. The screen holds them because they are used long after this method has
        // returned.
        for (const Ref<IPresentation>& each : all) hold(each)->hide(true);
        // The list is captured by value, as the local one is gone when the button is pressed.
        addButton("present", {60, 820})->clicked.add(this, [all, tip] {
            for (const Ref<IPresentation>& each : all) each->setVisible(!each->visible());
            tip->setVisible(!tip->visible());
        });
    }

    void addCoins() {
        const Ref<Texture> picture = atlases_->getTexture("icon_coin");
        addChild(injector_.create<Purse>(atlases_->getTexture("top_coin_icon")));
        std::vector<Ref<Coin>> coins;
        for (int i = 0; i < 4; ++i) {
            coins.push_back(make<Coin>(picture));
            // At 60, 90, 120 and 150 across, all at the same height.
            coins.back()->setPosition(60 + 30 * i, 1330);
            addChild(coins.back());
        }
        addButton("fly", {60, 960})->clicked.add(this, [this, coins] {
            // All four coins are registered before the flight is applied once, so they go as one
            // group. Each press registers them anew.
            for (const Ref<Coin>& each : coins) flight_->register_(each.get());
            flight_->apply();
        });
    }

    void addPets() {
        // Each skin with its place across. The skin also names the pet, so the counters are
        // `#citrus_count` and `#blue_count`.
        for (const auto& [skin, x] : {std::pair("citrus", 1150.0), std::pair("blue", 1650.0)}) {
            addChild(make<Pet>(skin, Point{x, 1400},
                               figures_->getCharacterWithClock("character_lim_tiny_wing", clock_)));
        }
        const auto food = make<Food>();
        // The name is on the container, which is what gets dragged. The picture is put into it
        // below, with its pivot in the centre.
        food->setName("#food");
        food->setPosition(650, 1380);
        addChild(food);
        make<model::displayImage::JustImage>(loader_, "ui_top_life_icon.png")
            ->display(food.get())
            ->pivot(PointByRatio::CENTER);
    }

    // A plain reference, so the injector must outlive the screen.
    Injector& injector_;
    const Ref<model::display::IScreenAssetsGroup> atlases_;
    const Ref<model::IGameAssets> loader_;
    const Ref<model::displayAnimation::IDisplayAnimationsFactory> figures_;
    const Ref<IFlyAway> flight_;
    const Ref<Clock> clock_;
    // The number of panels so far, from which the next one gets its place in the grid.
    int panels_ = 0;
};

}  // namespace

void showEffects(Injector& injector) {
    const auto screen = injector.create<EffectsScreen>();
    injector.get<IApplicationView>()->setScreen(screen);
    screen->fill();
}
