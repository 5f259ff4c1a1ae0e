#include "app/view/developer/developers_config.h"

#include "app/view/developer/server_time_develop_panel.h"
#include "app/view/preloader/start_logo.h"
#include "platform/core/time.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/developer/developer_panel.h"
#include "services/model/logger/console_log.h"
#include "services/model/logger/logger.h"
#include "services/model/service/error_reports.h"
#include "utils/text/format.h"

namespace view {
namespace {

/// Lets the back key close what developers have opened. While that is shown it is the newest thing
/// on the screen, whatever lies under it.
class OverlayMediator : public Mediator, public IBackButtonReciever {
public:
    Ref<ITrigger> backButtonEnabled() const override { return always_; }
    Ref<ITrigger> backButtonVisible() const override { return always_; }

protected:
    explicit OverlayMediator(Inject in) : backButton_(in) {}
    void follow(Trigger& shown) {
        shown.triggerSignal().add(this, [this](ITrigger& now) {
            now.triggerValue() ? backButton_->registerReciever(this)
                               : backButton_->removeReciever(this);
        });
    }
    void onDestroy() override { backButton_->removeReciever(this); }

private:
    const Ref<IBackButtonService> backButton_;
    const Ref<Trigger> always_ = make<Trigger>(true);
};

/// Writes the log to its view, which opens by itself at an error.
class LoggerMediator final : public OverlayMediator {
public:
    explicit LoggerMediator(Inject in)
        : OverlayMediator(in), view_(in), traced_(in), happened_(in), logo_(in) {}

    void init() override {
        follow(*view_->shown);
        traced_->add(this, [this](Class speaker, LogLevel level, const std::string& message) {
            if (level == LogLevel::Debug) return;
            if (level == LogLevel::Error) {
                view_->setOpen(true);
                logo_->hide();
            }
            write(model::logger::nameOf(speaker), message);
        });
        happened_->add(this, [this](const std::exception_ptr& error) {
            view_->peek();
            write(model::service::nameOf(error), messageOf(error));
        });
    }

    void backButtonClicked() override { view_->setOpen(false); }

protected:
    void onDestroy() override {
        view_->setOpen(false);
        OverlayMediator::onDestroy();
    }

private:
    void write(const std::string& who, const std::string& what) {
        view_->appendLine(format("%d %s %s", TimeSource::current().uptimeMs(), who, what));
    }

    Ref<LoggerView> view_;
    Ref<model::logger::NtfLoggerTraced> traced_;
    Ref<model::logger::NtfErrorHappend> happened_;
    Ref<StartLogo> logo_;
};

/// Collects the tools of all services that are made from now on.
class DeveloperPanelMediator final : public OverlayMediator {
public:
    explicit DeveloperPanelMediator(Inject in)
        : OverlayMediator(in), injector_(in.injector()), panel_(in) {}

    void init() override {
        follow(*panel_->shown);
        injector_.map<IDeveloperPanel>().toValue(panel_);
        injector_.constructed.add(this, [this](Object& made) {
            // The server's clock knows nothing of views, so its tool is named here.
            if (dynamic_cast<model::time::IServerTime*>(&made)) {
                Timers::once(this, 0, [this] {
                    panel_->registerComponent(injector_.create<ServerTimeDevelopPanel>());
                });
            }
            const Ref provider(dynamic_cast<IDeveloperPanelProvider*>(&made));
            if (!provider) return;
            // The tool will ask for the service, which isn't in the container yet.
            Timers::once(this, 0, [this, provider] {
                panel_->registerComponent(provider->createDeveloperPanelItem(injector_));
            });
        });
    }

    void backButtonClicked() override { panel_->toggle(); }

protected:
    void onDestroy() override {
        injector_.unmap<IDeveloperPanel>();
        OverlayMediator::onDestroy();
    }

private:
    Injector& injector_;
    Ref<DeveloperPanelView> panel_;
};

}  // namespace

void DevelopersConfig::configure() {
    mediator<LoggerView, LoggerMediator>();
    mediator<DeveloperPanelView, DeveloperPanelMediator>();
}

}  // namespace view
