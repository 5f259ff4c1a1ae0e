/*
 * Runs the first screen from its pictures to the call for the home screen.
 * StaticPreloaderScreenMediator loads two pictures, puts them in place of the start logo and opens
 * a StartErrorsView at the first error. StaticProfilePreloaderMediator starts the static data,
 * gives each of five services a TapView in the row and calls requestHome_ soon after all of them
 * are ready. A TapView tips on the clock until its own trigger holds.
 */
#include "app/view/preloader/static_preloader.h"

#include <numbers>

#include "app/view/preloader/start_errors_view.h"
#include "app/view/preloader/start_logo.h"
#include "platform/core/random.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "player/model/profile/profile_data.h"
#include "screens/model/display/display_data.h"
#include "screens/utils/geom/rectangle_strategies.h"
#include "services/model/data/static_data.h"
#include "services/model/dataStorage/data_storage.h"
#include "social/model/social/social_data.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace view {
namespace {

constexpr const char* LOGO = "system/preloader_screen_basic.png";
constexpr const char* ICON = "system/preloader_screen_icon_basic.png";

constexpr uint32_t WAITING_TINT = 0x00CCAE;
constexpr uint32_t DONE_TINT = 0x0075AE;
/// The longest that an icon leans to one side.
constexpr double TIP_SECONDS = 2;

}  // namespace

void StaticPreloaderScreenView::init() {
    root_->addChild(content_);
    root_->addChild(windows_);
}

StaticPreloaderScreenMediator::StaticPreloaderScreenMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      loader_(in),
      resolution_(in),
      errorHappened_(in),
      startLogo_(in),
      application_(in),
      fatalAction_(in.value<model::display::FatalAction>("fatalAction")) {}

void StaticPreloaderScreenMediator::init() {
    // Listens before the loading starts, so that an error reported during it isn't missed.
    errorHappened_->add(this, [this](const std::exception_ptr& error) { showError(error); });
    pictures_ = hold(make<model::AssetsGroup>(loader_));
    for (const auto& [alias, name] : {std::pair("logo", LOGO), std::pair("icon", ICON)}) {
        const model::ResourceParam picture(loader_->assets().imageFileSource(name),
                                           model::ResourceType::IMAGE);
        pictures_->addResource(picture.withAlias(alias).asBackground());
    }
    pictures_->addCompleteHandler(this, [this] { showPictures(); });
    pictures_->start();
}

void StaticPreloaderScreenMediator::showPictures() {
    const auto texture = [this](const char* alias, const char* name) {
        const Ref<Texture> loaded = pictures_->getResource<model::IImageResource>(alias)->texture();
        return loaded ? loaded : Texture::missing(name);
    };
    startLogo_->hide();
    logo_ = make<Image>(texture("logo", LOGO));
    logo_->setIncludeInLayout(false);
    // Only now, because updateResolution() needs logo_.
    hold(resolution_->handle(this));
    // Both lie under the errors, should there be any.
    view_->contentRoot().addChildAt(logo_, 0);
    view_->contentRoot().addChildAt(make<StaticProfilePreloaderView>(texture("icon", ICON)), 1);
}

void StaticPreloaderScreenMediator::updateResolution(const Resolution& resolution) {
    // The fit starts from ownBounds(), the picture's own size, so that a second call doesn't build
    // on the width and height set by the first.
    const Rectangle content{0, 0, resolution.width, resolution.height};
    const Rectangle place = RectangleAlignStrategy::CENTER->apply(
        content, RectangleFitStragegy::FIT->apply(content, logo_->ownBounds()));
    logo_->setPosition(place.x, place.y);
    logo_->setWidth(place.width);
    logo_->setHeight(place.height);
}

// The first error opens the window, later ones add a line to it. fail keeps the first one, so that
// is what fatalAction_ gets, whether the player closes the window or the application ends.
void StaticPreloaderScreenMediator::showError(const std::exception_ptr& error) {
    if (!errors_) {
        const auto fail = [this, error] { fatalAction_(error); };
        errors_ = injector_.create<StartErrorsView>();
        errors_->closed.add(this, fail);
        application_->ending.add(this, fail);
        view_->contentRoot().addChild(errors_);
    }
    errors_->add(error);
}

void TapView::init() {
    phase_ = Random::shared().next() * TIP_SECONDS;
    direction_ = Random::shared().below(2) == 0 ? 1 : -1;
    // The pivot is in the middle and the place moved by as much, so the icon turns and shrinks
    // about its centre. One of 100 by 80 gets (50, 40) for both, and at scale 0.8 covers 10 to 90
    // across.
    icon_->alignPivot();
    icon_->setPosition(icon_->pivotX(), icon_->pivotY());
    icon_->setColor(WAITING_TINT);
    icon_->setScale(0.8);
    addChild(icon_);
    clock_->add(this);
    // Comes after the clock has the icon: should ready_ hold already, the removal must not run
    // before the adding.
    onTriggered(this, ready_, [this] {
        clock_->remove(this);
        icon_->setColor(DONE_TINT);
        icon_->setScale(1);
        icon_->setRotation(0);
    });
}

// Tips to the other side once phase_ passes TIP_SECONDS. The new phase is drawn: 0.75 starts it at
// 1.5 and leaves half a second until the next tip. The lean is 0.1 pi, about 0.314 radians, and a
// second draw of 0.5 adds 0.05, so 0.364 one way and -0.264 the other.
void TapView::advanceTime(double seconds) {
    phase_ += seconds;
    if (phase_ <= TIP_SECONDS) return;
    phase_ = Random::shared().next() * TIP_SECONDS;
    direction_ = -direction_;
    icon_->setRotation(direction_ * 0.1 * std::numbers::pi + Random::shared().next() * 0.1);
}

// An icon may go before ready_ holds, while the clock still has it.
void TapView::dispose() {
    clock_->remove(this);
    Container::dispose();
}

void StaticProfilePreloaderView::init() {
    const auto row = make<HorizontalLayout>();
    row->setGap(25);
    row->setHorizontalAlign(HorizontalAlign::Center);
    row->setVerticalAlign(VerticalAlign::Center);
    setLayout(row);
    setLayoutData({.left = 0, .right = 0, .bottom = 50});
}

StaticProfilePreloaderMediator::StaticProfilePreloaderMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      staticData_(in),
      clock_(in.named(MAIN_CLOCK)),
      requestHome_(in) {}

void StaticProfilePreloaderMediator::init() {
    uncaught::guard([this] { staticData_->start(); });
    // Each status gets an icon in this order, and the same list makes the AndTrigger, so a service
    // added here is both shown and waited for.
    const std::vector<Ref<ITrigger>> services = {
        staticData_->readyStatus(),
        injector_.get<model::display::IDisplayData>()->readyStatus(),
        injector_.get<model::dataStorage::IDataStorage>()->readyStatus(),
        injector_.get<model::social::ISocialData>()->readyStatus(),
        injector_.get<model::profile::IProfileData>()->readyStatus(),
    };
    for (const Ref<ITrigger>& each : services) view_->addTaskTrigger(clock_, each);
    // The player gets to see the last icon done.
    onTriggered(this, make<AndTrigger>(services),
                [this] { Timers::once(this, 100, [this] { requestHome_->call(); }); });
}

}  // namespace view
