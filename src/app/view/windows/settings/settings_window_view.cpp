/*
 * Fills and runs the two pages of the settings window. init() prepares the second page and the
 * login first, then has toggleFactory_ fill the first: it gets this window as its
 * ISettingsToggleDisplay, and display() makes a toggle for each request that comes back. Diagnosis
 * supplies the names for the description, from the build's environment and from values taken when
 * it is made. toggles_ holds what the factory returned until destroyWindow() or onDestroy()
 * releases it.
 */
#include "app/view/windows/settings/settings_window_view.h"

#include "platform/system/machine.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/utils/screen/screen_resolution.h"
#include "services/config/build_settings.h"
#include "services/config/config_environment.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/platform/device_class.h"
#include "services/model/platformAB/ab_test_status.h"
#include "services/model/service/service.h"
#include "ui/settings_line.h"
#include "ui/settings_toggle.h"
#include "ui/window_settings.h"
#include "utils/text/format.h"

namespace view {
namespace {

/// A letter for each that holds: connected, error at the login, success at the login.
Value stateOf(const Ref<model::service::IService>& server) {
    // No service gives false, which tells it from a service of which nothing holds: that gives an
    // empty text. Connected and logged in gives "cs".
    if (!server) return false;
    std::string letters;
    if (server->connectionStatus()->triggerValue()) letters += 'c';
    if (server->loginError()->triggerValue()) letters += 'e';
    if (server->loginSuccess()->triggerValue()) letters += 's';
    return letters;
}

/// All that the description may name, as it is when the window opens.
class Diagnosis final : public virtual Object {
public:
    explicit Diagnosis(Inject in) : build_(in) {
        const Ref<IScreenResolution> screen = in;
        const Ref<model::platformAB::IABTestStatus> experiments = in.optional();
        // These values are read once, here, while build_ is asked anew at each lookup.
        values_ = Value::makeRecord({
            {"width", toInt32(screen->width())},
            {"height", toInt32(screen->height())},
            {"deviceWidth", toInt32(screen->deviceWidth())},
            {"deviceHeight", toInt32(screen->deviceHeight())},
            {"deviceDPI", screen->deviceDPI()},
            {"scaleFactor", screen->scaleFactor()},
            {"RAM", format("%.1f", machine::memoryInUse())},
            {"ABStatus", experiments ? Value(experiments->asQueryString()) : Value(nullptr)},
            {"internetServices", stateOf(in.optional())},
            {"freeText", in.get<model::display::IAsyncScreenTasksQueue>()->statusAsText()},
        });
    }

    bool hasProperty(std::string_view name) const override {
        return sourceOf(name).hasProperty(name);
    }
    Value getProperty(std::string_view name) const override {
        return sourceOf(name).getProperty(name);
    }

private:
    // The build comes first, so a name that is in both is taken from there. One that is in neither
    // goes to values_, which then answers for the unknown name.
    const Object& sourceOf(std::string_view name) const {
        return build_->hasProperty(name) ? *build_ : *values_.object();
    }

    Ref<config::ConfigEnvironment> build_;
    Value values_;
};

}  // namespace

SettingsWindowView::SettingsWindowView(Inject in, const Ref<ui::window_settings>& layout,
                                       Ref<ISettingsToggleFactory> toggles,
                                       SettingsLicenseRequest::Lines lines)
    : LayoutWindow(layout),
      injector_(in.injector()),
      layout_(layout),
      toggleFactory_(std::move(toggles)),
      lines_(std::move(lines)) {}

void SettingsWindowView::init() {
    develop().setVisible(injector_.get<config::IClientVersion>()->developerMode);
    fillSecondPage();
    showLogin();
    // turnPage() only flips both pages, so one of them has to start hidden; with both in sight the
    // first turn would hide them both.
    layout_->page_2()->setVisible(false);
    toggles_ = toggleFactory_->display(*this);
    layout_->bind(this, {{"infoButton_clicked", [this] { turnPage(); }},
                         {"button_close_clicked", [this] { close(); }}});
}

void SettingsWindowView::destroyWindow() {
    // The exchange leaves NoSuspended behind, so that onDestroy() doesn't release the same toggles
    // a second time.
    std::exchange(toggles_, NoSuspended::INSTANCE)->release();
}

Ref<ISuspended> SettingsWindowView::display(const Ref<model::displayImage::IImage>& image,
                                            const Ref<model::text::ITextItem>& text,
                                            std::function<void()> command) {
    return make<SettingsToggle>(*layout_->togglesGroup(), ui::settings_toggle::create(injector_),
                                image, text, std::move(command));
}

LayoutGroup& SettingsWindowView::develop() const {
    return *layout_->develop();
}

void SettingsWindowView::fillSecondPage() {
    layout_->description()->setTextEnv(injector_.create<Diagnosis>());
    for (const Ref<model::text::ITextItem>& each : lines_) {
        const auto line = ui::settings_line::create(injector_);
        line->text()->setLocalizableText(each);
        layout_->descriptionContainer()->addChild(line->clip());
    }
    const auto build = injector_.value<config::BuildSettings>();
    link(*layout_->privacy_policy_button(), build.privacyPolicy);
    link(*layout_->terms_of_service_button(), build.termsOfService);
}

void SettingsWindowView::showLogin() {
    using model::dataStorageRemote::IDataConnection;
    // Without a data connection the login is empty: the text still gets its id, an empty one, and
    // the copy button stays hidden.
    const std::string login =
        injector_.has<IDataConnection>() ? injector_.get<IDataConnection>()->userLogin() : "";
    layout_->userId()->setTextEnv(Value::makeRecord({{"id", login}}).object());
    const bool copies = injector_.get<model::platform::IDeviceClass>()->allowsClipboard();
    layout_->userIdButton()->setVisible(copies && !login.empty());
    // The handler takes a copy of login, as the local is gone by the time of a click.
    layout_->userIdButton()->clicked.add(this, [login] { machine::setClipboardText(login); });
}

// An empty address hides the button, so a build without such a page shows no dead link.
void SettingsWindowView::link(Button& button, const std::string& address) {
    button.setVisible(!address.empty());
    button.clicked.add(this, [address] { machine::openLink(address); });
}

void SettingsWindowView::turnPage() {
    for (LayoutGroup* page : {layout_->page_1(), layout_->page_2()}) {
        page->setVisible(!page->visible());
    }
}

}  // namespace view
