/*
 * Replaces the current screen by a chain of delayed steps: execute(), closeClouds(),
 * dropOldScreen(), load() and show(), with unload() when the new screen ends. The steps hand over
 * through triggers, a timer and load handlers wrapped by step(), which sends an exception to
 * fail(). Two things must be given back on both the good and the bad way: the cover over the
 * screen, and the mark in the injector that makes other changes drop out.
 */
#include "screens/controller/show_screen_base.h"

#include "platform/core/time.h"
#include "screens/model/display/error_message.h"
#include "screens/view/application/notify.h"
#include "screens/view/screen/preloader_screen_view.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/workflow/finally.h"

namespace controller {
namespace {

/// Mapped for as long as a change runs, to the name of its command.
constexpr const char* WAIT_MARK = "ShowScreenBaseWait";
/// Between the end of the old screen and the loading of the new one.
constexpr double PAUSE_MS = 100;

}  // namespace

ShowScreenBase::ShowScreenBase(Inject in, std::vector<std::string> atlasGroups)
    : injector_(in.injector()),
      logger_(in),
      view_(in),
      clouds_(in),
      suspender_(in),
      assets_(in),
      atlasGroups_(std::move(atlasGroups)) {}

void ShowScreenBase::addMapping(const Mapping& mapping) {
    // The list has to stay fixed from here on, because show() maps from it and unmapScreen() later
    // walks the same list.
    if (executed_) throw IllegalOperationError("Метод должен быть вызван до execute");
    mappings_.push_back(mapping);
}

void ShowScreenBase::execute() {
    executed_ = true;
    if (!checkConditions()) {
        logger_->debug("Отменено");
        return;
    }
    // The mark lives in the shared injector, so it is seen by other commands of this kind. It is
    // set only after this test, and a dropped command leaves the mark of the running one alone.
    if (injector_.has<std::string>(WAIT_MARK)) {
        logger_->debug("Отменено из-за ожидания {0}", {injector_.value<std::string>(WAIT_MARK)});
        return;
    }
    logger_->debug("Ожидание");
    injector_.map<std::string>(WAIT_MARK).toValue(toString());
    onTriggered(view_.get(), notTrue(suspender_->suspended()), step(&ShowScreenBase::closeClouds));
}

std::function<void()> ShowScreenBase::step(void (ShowScreenBase::*next)()) {
    // The captured reference keeps the command alive until the step has run. These calls come from
    // outside execute(), so an exception has to be caught here to reach fail().
    return [self = Ref(this), next] {
        try {
            (self.get()->*next)();
        } catch (...) {
            self->fail(std::current_exception());
        }
    };
}

void ShowScreenBase::closeClouds() {
    std::string groups;
    // Joins the names for the log: "a" and "b" give "a, b", and an empty list gives an empty text.
    for (const std::string& each : atlasGroups_) groups.append(groups.empty() ? "" : ", ") += each;
    logger_->debug("Старт контроллера. Загрузка групп атласов: {0}", {groups});
    // Held in the member until show() or fail() releases it, since the steps between return long
    // before the screen is there.
    cover_ = clouds_->request(this);
    onTriggered(view_.get(), clouds_->closedStatus(), step(&ShowScreenBase::dropOldScreen));
}

void ShowScreenBase::dropOldScreen() {
    // The old screen goes before the new one loads: the atlases of two are never held together.
    view_->setScreen(make<view::PreloaderScreenView>());
    Timers::once(view_.get(), PAUSE_MS, step(&ShowScreenBase::load));
}

void ShowScreenBase::load() {
    const Ref<ScreenResources> resources = resources_ = injector_.create<ScreenResources>();
    // Registered before anything is added or started; releaseResources() takes it out again, also
    // when loading fails halfway.
    assets_->addGroup(resources);
    prepareScreenGroup(*resources);
    for (const std::string& each : atlasGroups_) resources->addAtlasGroup(each);
    resources->addCompleteHandler(view_.get(), step(&ShowScreenBase::show));
    resources->start();
}

void ShowScreenBase::show() {
    resources_->check();
    logger_->debug("Контроллер загружен");
    const Ref<view::IScreenView> screen = createScreen(*resources_);
    // Mapped before the screen is set, so whatever reacts to the new screen can already get it
    // from the container.
    for (const Mapping& each : mappings_) each.map(injector_, screen);
    view_->setScreen(screen)->addScreenResultHandler(
        nullptr, [self = Ref(this)](view::IScreenView*) { self->unload(); });
    // The screen may have ended while it was being set; unload() has then cleared the resources
    // and there is nothing to pass on.
    if (resources_) onScreenAdded(*screen, *resources_);
    cover_->release();
    injector_.unmap<std::string>(WAIT_MARK);
}

void ShowScreenBase::unload() {
    // Reached from the screen's own result and from fail(), which can both happen in one change.
    if (std::exchange(unloaded_, true)) return;
    logger_->debug("Попытка выгрузки контроллера");
    // Runs last, so the mappings still stand during onScreenResult(), and they go even if that
    // throws.
    const Finally unmap([this] { unmapScreen(); });
    releaseResources();
    onScreenResult();
    logger_->debug("Контроллер выгружен");
}

void ShowScreenBase::releaseResources() {
    if (!resources_) return;
    assets_->removeGroup(resources_);
    // The member is emptied before the release, so a nested call returns at the null check.
    std::exchange(resources_, nullptr)->release();
}

void ShowScreenBase::unmapScreen() {
    for (const Mapping& each : mappings_) injector_.unmap(each.type);
}

void ShowScreenBase::fail(const std::exception_ptr& error) {
    // Guarded by itself, so that trouble in logging can't keep the player from the message below.
    uncaught::guard([&] {
        logger_->error("Экран {0} не показан: {1}", {toString(), messageOf(error)});
    });
    // The clouds stay over the emptiness while the player reads, and no longer whatever happens.
    const auto end = [self = Ref(this)] {
        self->cover_->release();
        self->injector_.unmap<std::string>(WAIT_MARK);
    };
    const bool told = uncaught::guard([&] {
        view_->setScreen(make<view::PreloaderScreenView>());
        unload();
        injector_.get<model::display::IErrorMessage>()->requestNoScreen()->result()->handle(
            view_.get(), [end, home = injector_.get<view::NtfRequestHomeScreen>()](auto&&...) {
                // The mark must go before the call home: a screen command started by it would
                // otherwise be dropped in execute().
                end();
                home->call();
            });
    });
    // If any part of the recovery threw, no answer to the message can be relied on, so the clouds
    // and the mark go at once.
    if (!told) end();
}

}  // namespace controller
