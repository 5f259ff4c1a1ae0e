/*
 * Asks for agreement to the handling of data before the login, and later adds a line to the
 * settings for those who gave it. GdprConfig registers the producer with the remote storage and
 * maps the settings request to a command. The producer makes the window through askAtStart, and
 * the command looks up the same accept key that the producer reports.
 */
#include "screens/view/windows/consent/gdpr_window.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/system/machine.h"
#include "screens/view/windows/language/language_choose_window.h"
#include "screens/view/windows/settings/settings.h"
#include "screens/view/windows/start_window.h"
#include "services/model/dataStorageRemote/remote_data_storage_connection.h"
#include "ui/gdpr_window.h"

namespace view {
namespace {

class GdprWindowView final : public StartWindow {
public:
    GdprWindowView(Inject in, const Ref<ui::gdpr_window>& layout, std::string policyUrl)
        : StartWindow(layout), layout_(layout), languages_(in), policyUrl_(std::move(policyUrl)) {}

    void init() override {
        // Without an address there is nothing to open, so the button is hidden.
        layout_->policy()->setVisible(!policyUrl_.empty());
        // Only the accept button answers. The other two open something else and leave the question
        // standing.
        layout_->bind(this, {{"accept_clicked", [this] { answer(WindowResult::SUCCESS); }},
                             {"policy_clicked", [this] { machine::openLink(policyUrl_); }},
                             {"language_clicked", [this] { languages_->display(); }}});
    }

private:
    Ref<ui::gdpr_window> layout_;
    Ref<ILanguageChooseWindow> languages_;
    const std::string policyUrl_;
};

class RegisterGdprLine final : public Command {
public:
    explicit RegisterGdprLine(Inject in) : request_(in), connection_(in), texts_(in) {}

    void execute() override {
        // Players who were never asked, or haven't agreed yet, get no line in the settings.
        if (!connection_->hasAccepted(GdprLicenseWindowProducer::LICENSE_ACCEPT_KEY)) return;
        request_->register_(data::Ui::window_settings_GFPR_text(*texts_));
    }

private:
    Ref<ISettingsLicenseRequest> request_;
    Ref<model::dataStorageRemote::IRemoteDataStorageConnection> connection_;
    Ref<model::text::ITextStorage> texts_;
};

}  // namespace

Ref<IAsyncResult> GdprLicenseWindowProducer::produceLicenseWindow(Injector& injector) {
    // The address is copied into the callback, which therefore doesn't depend on this producer.
    // The injector is captured by reference and must outlive the callback.
    return askAtStart(injector, [&injector, policyUrl = policyUrl_] {
        return injector.create<GdprWindowView>(ui::gdpr_window::create(injector), policyUrl);
    });
}

void GdprConfig::configure() {
    const std::string policyUrl = injector().value<config::BuildSettings>().privacyPolicy;
    context().configure(
        make<model::dataStorageRemote::RemoteDataStorageConfigWithLicenseAgreement>()
            ->registerLicense(make<GdprLicenseWindowProducer>(policyUrl)));
    // The command is run for each request of the settings, so it goes by what has been accepted at
    // that moment.
    command<NtfRequestSettingsLicense, RegisterGdprLine>();
}

}  // namespace view
