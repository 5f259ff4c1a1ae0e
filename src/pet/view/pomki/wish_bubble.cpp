/*
 * Shows the pet's wishes as a slide show in a bubble over its head. The list of wishes feeds the
 * pictures, while a trigger made of three conditions switches presence_, from which each tick
 * works out the bubble's visibility, alpha and place. A wish that ends sends off a separate
 * picture, which runs on the same clock and takes itself away when it is through.
 */
#include "pet/view/pomki/wish_bubble.h"

#include <cmath>
#include <numbers>

#include "screens/model/displayImage/just_image.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/functional/ease.h"
#include "utils/trigger/trigger_handler.h"

namespace view::pomki {
namespace {

constexpr double SECONDS_FOR_A_WISH = 2.5;

/// The sign that a wish has ended. A fulfilled one rises and fades; one that came to nothing hops
/// and falls out of the world.
class WishEnd final : public IAnimatable {
public:
    WishEnd(Ref<Container> place, const Ref<model::displayImage::IImage>& picture, Ref<Clock> clock,
            bool fulfilled)
        : place_(std::move(place)),
          picture_(picture->display(place_.get())->pivot(PointByRatio::CENTER)),
          clock_(std::move(clock)),
          fulfilled_(fulfilled) {}

    void init() override { show(0); }

    void advanceTime(double seconds) override {
        // Time starts to count when the picture has loaded, so a slow load doesn't eat up the
        // animation.
        if (!picture_->loaded()->triggerValue()) return;
        passed_ += seconds;
        show(std::min(passed_ / SECONDS, 1.0));
        if (passed_ < SECONDS) return;
        clock_->remove(this);
        picture_->release();
        place_->removeFromParent(true);
    }

private:
    static constexpr double SECONDS = 1.3;

    // The first quarter is the start, with `rest` at 0; after it `rest` runs from 0 to 1, so t =
    // 0.625 gives (2.5 - 1) / 3 = 0.5. A failed wish hops to -100 in that quarter and then falls
    // from there to 5000, so the two halves of its path meet without a jump.
    void show(double t) {
        const bool begins = t <= 0.25;
        const double rest = begins ? 0 : (4 * t - 1) / 3;
        place_->setAlpha(1 - rest);
        if (fulfilled_) {
            place_->setY(-200 * easeOut(rest));
            place_->setScale(1 + t / 2);
        } else {
            place_->setY(begins ? -100 * easeOut(4 * t) : -100 + 5100 * easeIn(rest));
        }
    }

    // Must stay declared before picture_: members are built in this order, and picture_ is
    // displayed in place_ after the argument has been moved away.
    const Ref<Container> place_;
    const Ref<model::displayImage::IImageHandle> picture_;
    const Ref<Clock> clock_;
    const bool fulfilled_;
    double passed_ = 0;
};

Point placeOf(const DisplayObject* object) {
    return {object->x(), object->y()};
}

}  // namespace

// The homes are read now, before advanceTime starts to overwrite the positions of both parts.
PomkiWishMediator::PomkiWishMediator(Inject in)
    : view_(in),
      wishes_(in),
      application_(in),
      clock_(in),
      loader_(in),
      clip_(ui::character_bubble::create(in.injector())),
      smallHome_(placeOf(clip_->ui_bubble_1())),
      bigHome_(placeOf(clip_->ui_bubble_2())),
      pictures_(make<model::displayImage::SlideShowImage>(clock_, SECONDS_FOR_A_WISH)) {}

void PomkiWishMediator::init() {
    DisplayObject* bubble = clip_->clip();
    bubble->setVisible(false);
    view_->bubbleContainer()->addChild(bubble);
    pictures_->display(clip_->picturePlace())->withBounds();

    const Ref<IListView> wishes = wishes_->wishesList();
    hold(make<ListViewWrapper>(
        wishes, [this](IWish& wish) { pictures_->addImage(wish.image(), &wish); },
        [this](IWish& wish) { pictures_->removeImage(wish.image().get()); }));
    const auto wishful = make<ListViewTrigger>(wishes, [](const Value&) { return true; });
    const auto alone = notTrue(application_->windowsQueue().hasWindows());
    // Shown while there is a wish, no window is open and the current act leaves room for the
    // bubble.
    hold(make<TriggerHandler>(allTrue(wishful, alone, view_->bubbleAllowed()), [this](bool shown) {
             presence_->setActive(shown);
         })->keepValueOnRelease());

    wishes_->onWishCompleted.add(this, [this] { tellEnd("ui_bubble_wish_done.png", true); });
    wishes_->onWishFaulted.add(this, [this] { tellEnd("ui_bubble_wish_fault.png", false); });
    clip_->ui_bubble_2()->clicked.add(this, [this] {
        if (auto* wish = dynamic_cast<IWish*>(pictures_->currentBindingObject())) {
            wish->applyAction();
        }
    });
    clock_->add(this);
}

void PomkiWishMediator::advanceTime(double seconds) {
    time_ += seconds;
    const bool moved = presence_->advanceTime(seconds);
    DisplayObject* bubble = clip_->clip();
    // Stays visible after presence_ turns inactive until the closing movement has ended.
    bubble->setVisible(moved || presence_->active());
    if (!bubble->visible()) return;
    const double share = presence_->active() ? easing::easeOutElastic(presence_->position())
                                             : easeIn(presence_->position());
    bubble->setAlpha(share);
    const Point bob{0, share};
    // At share 0 both parts lie at the origin, and they spread to their homes as it grows. At 0.5
    // a home of (40, -60) gives (20, -30), with a bob of at most 5 here and 10 below, a quarter
    // turn apart.
    clip_->ui_bubble_1()->setPosition(smallHome_ * share +
                                      bob * (10 * std::sin(time_ - std::numbers::pi / 2)));
    clip_->ui_bubble_2()->setPosition(bigHome_ * share + bob * (20 * std::sin(time_)));
}

void PomkiWishMediator::tellEnd(const std::string& picture, bool fulfilled) {
    const auto place = make<Container>();
    place->setTouchable(false);
    // Hung beside the bubble and not inside it, so the sign is seen even when the last wish has
    // gone and the bubble hides.
    view_->bubbleContainer()->addChild(place);
    clock_->add(make<WishEnd>(place, make<model::displayImage::JustImage>(loader_, picture), clock_,
                              fulfilled));
}

void PomkiWishMediator::onDestroy() {
    clock_->remove(this);
}

}  // namespace view::pomki
