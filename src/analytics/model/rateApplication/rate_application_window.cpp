#include "analytics/model/rateApplication/rate_application_window.h"

#include "home/view/home/home_view.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/profile/profile_services.h"
#include "story/model/diary/dialog_request.h"
#include "story/model/diaryCharacters/characters.h"

namespace model::rateApplication {
namespace {

using diary::IReplicAction;

constexpr const char* SPEAKER = "nova";

/// The question follows all else that the home screen has to show.
class DisplayRateApplicationWindow final : public Command, public IAsyncQueueTask {
public:
    explicit DisplayRateApplicationWindow(Inject in)
        : injector_(in.injector()), request_(in), service_(in) {}

    void execute() override {
        if (service_->needToDisplay()->triggerValue()) request_->register_<view::HomeView>(this);
    }

    int priority() const override { return std::numeric_limits<int>::max(); }
    void start(const Ref<ISuspended>& done) override {
        const auto lines = make<diary::ReplicsFactory>(
            "rate_application", true,
            std::vector<Ref<diary::IReplic>>{injector_.create<RateApplicationReplic>()});
        injector_.get<diary::IDialogWindow>()->display(lines)->result()->handle(
            nullptr, [service = service_, done](auto&&...) {
                service->displayResult(false);
                done->release();
            });
    }

private:
    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<IRateApplicationService> service_;
};

class RegisterRateApplicationService final : public Command {
public:
    explicit RegisterRateApplicationService(Inject in) : services_(in) {}
    void execute() override { services_->map<IRateApplicationService>(); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

}  // namespace

RateApplicationReplic::RateApplicationReplic(Inject in)
    : texts_(in),
      service_(in),
      navigator_(in),
      character_(in.get<diaryCharacters::ICharacters>()->getCharacter(SPEAKER)) {}

Ref<text::ITextItem> RateApplicationReplic::textOf(const std::string& key) const {
    return texts_->getText("text", {"rate_application", key});
}

Ref<Object> RateApplicationReplic::enterReplic(const Ref<diary::IReplicContext>& dialog) {
    const Ref<ISuspended> question = dialog->stickReplic(this);
    const auto refuse = [=, service = service_] {
        question->release();
        service->displayResult(false);
        dialog->nextReplic();
    };
    const auto agree = [=, service = service_, navigator = navigator_] {
        question->release();
        dialog->nextReplic();
        service->displayResult(true);
        navigator->navigate();
    };
    // The two buttons leave with the line.
    dialog->registerDialogAction(make<IReplicAction>(textOf("no"), false, refuse));
    dialog->registerDialogAction(make<IReplicAction>(textOf("yes"), true, agree));
    return nullptr;
}

void RateApplicationConfig::configure() {
    variables::VariablesProvider::mapToInjector(injector(), "rateMe");
    map<IRateApplicationNavigator>().toSingleton<RateApplicationNavigator>();
    map<IRateApplicationService>().toSingleton();
    command<profile::NtfRequestProfileServices, RegisterRateApplicationService>();
    command<displayScreen::NtfRequestScreenEnterTasks, DisplayRateApplicationWindow>();
}

}  // namespace model::rateApplication
