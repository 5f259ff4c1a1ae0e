/*
 * Connects the application view with the injector, the clocks, the clouds and the screen size.
 * init() publishes the view first, then subscribes to its screen signals and the resolution,
 * publishes the clocks and the working status, and finally announces that the view is ready. From
 * then on the view's signals drive screenAdded() and screenRemoved(), which keep the mapping of
 * the active screen in step with its mediators. onDestroy() takes back the mappings that init()
 * made.
 */
#include "screens/view/application/application_mediator.h"

#include "screens/utils/display/cut_box.h"
#include "screens/view/application/virtual_clock.h"
#include "screens/view/developer/developer_panel.h"
#include "services/config/application_mode.h"
#include "utils/workflow/finally.h"

namespace view {

ApplicationMediator::ApplicationMediator(Inject in)
    : injector_(in.injector()),
      mediators_(in.get<Context>()->mediators()),
      logger_(in),
      view_(in),
      mainClock_(in.named(MAIN_CLOCK)),
      resolution_(in),
      clouds_(in),
      cutScene_(in),
      ready_(in),
      added_(in),
      removed_(in) {}

void ApplicationMediator::init() {
    injector_.map<IApplicationView>().toValue(view_);
    view_->setBackgroundSkin(make<Quad>(100, 100));
    view_->setClounds(clouds_);
    view_->screenAddedSignal.add(this, [this](IScreenView& screen) { screenAdded(screen); });
    view_->screenRemovedSignal.add(this, [this](IScreenView& screen) { screenRemoved(screen); });
    // This calls updateResolution() at once, which puts the bars into the view's parent, so the
    // view must already have one.
    hold(resolution_->handle(this));
    mainClock_->add(view_);
    if (view_->debug()) {
        const auto log = make<LoggerView>();
        view_->addChild(log);
        // The level editor has no use for the game's tools, and its own controls are in their
        // place.
        if (injector_.get<config::ApplicationMode>() != config::ApplicationMode::MATH3_EDITOR) {
            view_->addChild(make<DeveloperPanelView>(log, resolution_->scale()));
        }
    }

    hold(make<TriggerHandler>(cutScene_->status(),
                              [this](bool runs) { view_->cutBoxContainer().setActive(runs); }));
    lockLayersUnderClouds();

    injector_.map<Clock>().toValue(make<VirtualClock>(view_.get()));
    injector_.map<Clock>(APPLICATION_CLOCK).toValue(view_->clock());
    injector_.map<IScreenWorkingStatus>().toValue(working_);
    // Comes after the mappings, so that whoever hears it can already inject the clocks and the
    // working status.
    ready_->call();
    // Under the clouds the lock of the layers takes over, and windows above them work.
    hold(make<SuspendableOnTriggered>(view_->inputSuspender(), this,
                                      allTrue(working_->status(), clouds_->clearStatus())));
}

void ApplicationMediator::lockLayersUnderClouds() {
    hold(make<TriggerHandler>(notTrue(clouds_->clearStatus()), [this](bool clouded) {
        view_->screenContentContainer().setTouchable(!clouded);
        view_->effectsContainer().setTouchable(!clouded);
        view_->windowsEffectsContainer().setTouchable(!clouded);
    }));
}

void ApplicationMediator::onDestroy() {
    injector_.unmap<IApplicationView>();
    injector_.unmap<Clock>();
    injector_.unmap<Clock>(APPLICATION_CLOCK);
    injector_.unmap<IScreenWorkingStatus>();
    mainClock_->remove(view_.get());
}

void ApplicationMediator::screenAdded(IScreenView& screen) {
    // Mapped before mediating, so that the screen's mediators can inject it.
    injector_.map<IActiveScreen>().toValue(&screen);
    mediators_.mediate(screen);
    logger_->debug("Экран {0} зарегистрирован", {&screen});
    added_->call(screen);
}

void ApplicationMediator::screenRemoved(IScreenView& screen) {
    // Runs when the method is left, even by an exception. Listeners of removed_ therefore still
    // find the screen mapped and mediated, and the next screen meets a clean slate.
    const Finally forget([&] {
        working_->drop();
        mediators_.unmediate(screen);
        injector_.unmap<IActiveScreen>();
        logger_->debug("Экран {0} удален", {&screen});
    });
    removed_->call(screen);
}

void ApplicationMediator::updateResolution(const Resolution& resolution) {
    const auto& [scale, x, y, width, height, screenWidth, screenHeight] = resolution;
    const double right = x + scale * width;
    const double bottom = y + scale * height;
    // In the order of bars_. On a screen of 1920 × 1080 with only a left indent of 44, right is
    // 1920 and bottom 1080, so just the last bar has an area, 44 × 1080.
    const Rectangle places[] = {{0, 0, screenWidth, y},
                                {right, 0, screenWidth - right, screenHeight},
                                {0, bottom, screenWidth, screenHeight - bottom},
                                {0, 0, x, screenHeight}};
    for (size_t i = 0; i < bars_.size(); ++i) {
        if (!bars_[i]) {
            bars_[i] = make<Quad>(16, 16, 0x000000);
            // Directly above the view, so that the bars cover what it draws beyond the content
            // area.
            view_->parent()->addChildAt(bars_[i], view_->parent()->childIndex(view_.get()) + 1);
        }
        bars_[i]->setPosition(places[i].x, places[i].y);
        // Rounding in right and bottom can leave a tiny negative rest.
        bars_[i]->setWidth(std::max(0.0, places[i].width));
        bars_[i]->setHeight(std::max(0.0, places[i].height));
    }
    view_->setScale(scale);
    view_->setPosition(x, y);
    view_->setWidth(width * scale);
    view_->setHeight(height * scale);
}

}  // namespace view
