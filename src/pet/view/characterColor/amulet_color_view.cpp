/*
 * Lets the player turn a row of skins and put one on the pet. The enabled skins come first, and
 * the list starts at the one the pet wears, while the layout shrinks each row by its distance from
 * the middle. Scrolling hides the use button; a change of selection or the end of a scroll decides
 * anew whether to show it. Pressing it hands the selected skin to the pet and closes the window.
 */
#include "pet/view/characterColor/amulet_color_view.h"

#include <algorithm>
#include <cmath>

#include "screens/view/effects/presentation_effects.h"

namespace view::characterColor {
namespace {

constexpr double SMALLEST = 0.75;

}  // namespace

Layout::Result ScalableSelectedItemSpinnerLayout::layout(const Items& items, const ViewPort& port) {
    const Result result = SpinnerLayout::layout(items, port);
    for (DisplayObject* each : items) {
        const double half = each->width() / 2;
        // Without scroll and pivot, x is the row's left edge in the port. For a row 200 wide, 0
        // away from the middle gives scale 1, 50 away gives 1 - 0.5 * 0.25 = 0.875, and 100 or
        // more gives 0.75. A width of 0 takes that last branch too, so nothing is divided by zero.
        const double centre = each->x() - port.scrollX - each->pivotX() + half;
        const double away = std::abs(centre - port.explicitWidth / 2);
        const double scale = away < half ? 1 - away / half * (1 - SMALLEST) : SMALLEST;
        dynamic_cast<AmuletColorItemView&>(*each).scalableDisplayObject()->setScale(scale);
    }
    return result;
}

AmuletColorItemView::AmuletColorItemView(Injector& injector, Ref<ICharacterInfo> pet)
    : clip_(ui::amulet_color_item::create(injector)), pet_(std::move(pet)) {}

void AmuletColorItemView::init() {
    addChild(clip_->clip());
    clip_->amulet_button()->setScaleWhenDown(1);
    clip_->amulet_button()->clicked.add(this, [this] { trigger(); });
    pet_->propertyChangedSignal().add(this, [this] { setData(data()); });
}

void AmuletColorItemView::setData(const Value& data) {
    ListRow::setData(data);
    // The field is emptied here because a row without a skin returns below before it gets a new
    // picture.
    if (picture_) std::exchange(picture_, nullptr)->release();
    const auto* skin = data.object<ISkin>();
    for (const Ref<DisplayObject>& each : clip_->amulet_icon()->children()) {
        each->setVisible(skin && each->name() == skin->name());
    }
    clip_->amulet_lock()->setVisible(skin && !skin->enabled());
    clip_->amulet_used()->setVisible(skin && pet_->skin()->name() == skin->name());
    if (!skin) return;
    picture_ = skin->amuletImage()->display(clip_->picturePlace());
    picture_->withBounds(RectangleFitStragegy::FIT, RectangleAlignStrategy::BOTTOM);
}

AmuletColorView::AmuletColorView(Inject in)
    : AmuletColorView(in, ui::amulet_color_window::create(in.injector())) {}

// The base class is built first and copies `clip`, so moving it into clip_ afterwards is fine.
AmuletColorView::AmuletColorView(Inject in, Ref<ui::amulet_color_window> clip)
    : LayoutWindow(clip),
      injector_(in.injector()),
      skins_(in),
      pet_(in),
      clock_(in),
      clip_(std::move(clip)) {}

void AmuletColorView::init() {
    SpinnerList& list = *clip_->scroll_container();
    list.setLayout(make<ScalableSelectedItemSpinnerLayout>());
    list.setRowMaker([this] { return make<AmuletColorItemView>(injector_, pet_); });

    std::vector<Ref<ISkin>> skins = skins_->list();
    // Stable, so each group keeps its order: locked A, owned B, locked C, owned D become B, D, A,
    // C.
    std::ranges::stable_partition(skins, [](const Ref<ISkin>& each) { return each->enabled(); });
    list.setItems(make<ArrayList>(std::vector<Value>(skins.begin(), skins.end())));
    list.setSelectedItem(pet_->skin());

    DisplayObject* button = clip_->product_use_button();
    button_ = hold(make<Presentation>(clock_, button, make<DropDownEffect>()));
    button_->hide(true);
    list.on(DisplayEvent::Type::Change, this, [this] { updateButton(); });
    list.on(DisplayEvent::Type::ScrollComplete, this, [this] { updateButton(); });
    list.on(DisplayEvent::Type::ScrollStart, this, [this] { button_->hide(); });
    clip_->product_use_button()->clicked.add(this, [this] { use(); });
}

ISkin* AmuletColorView::chosen() const {
    return clip_->scroll_container()->selectedItem().object<ISkin>();
}

void AmuletColorView::updateButton() {
    const ISkin* skin = chosen();
    button_->setVisible(skin && skin->enabled() && skin->name() != pet_->skin()->name());
}

// Checks nothing itself: updateButton offers the button just for a skin that is there, enabled and
// not yet worn.
void AmuletColorView::use() {
    button_->hide();
    pet_->setSkin(chosen());
    close(WindowResult::SUCCESS);
}

}  // namespace view::characterColor
