/*
 * Sets up the holidays and, on entering the home screen, shows banners for the new ones, one at a
 * time. The command registers itself as a task of that screen; when its turn comes it looks for a
 * new holiday, shows it, notes it as seen and looks again until none is left.
 */
#include "events/model/questsHolidays/holidays_config.h"

#include <algorithm>
#include <limits>

#include "events/view/questsHolidays/holiday_icons.h"
#include "home/view/home/home_view.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/model/windows/banner_window.h"
#include "services/model/variables/variables.h"

namespace model::questsHolidays {
namespace {

constexpr const char* seenBanners = "holidayBanners";

/// After all else that greets the player at home: a banner for each holiday that he hasn't heard
/// of, once its first quest has come. Only he who closes a banner has seen it.
class ShowNewHolidayBanner final : public Command, public IAsyncQueueTask {
public:
    explicit ShowNewHolidayBanner(Inject in)
        : request_(in), holidays_(in), quests_(in), seen_(in.named(seenBanners)), banner_(in) {}

    void execute() override {
        // The request is let go with this call, so a command object can be executed only once.
        std::exchange(request_, nullptr)->register_<view::HomeView>(Ref<IAsyncQueueTask>(this));
    }
    int priority() const override { return std::numeric_limits<int32_t>::max(); }

    void start(const Ref<ISuspended>& done) override {
        const auto all = holidays_->list();
        const auto next =
            std::ranges::find_if(all, [this](const auto& each) { return isNew(*each); });
        // Also ends the rounds that the handler below begins. With two new holidays, the first
        // round shows one, the second the other, and the third comes here and lets the queue go
        // on.
        if (next == all.end()) return done->release();
        const Ref<IHolidayChapter> holiday = *next;
        banner_->display(holiday->title(), holiday->description(), holiday->bannerImage())
            ->result()
            ->handle(done.get(), [self = Ref(this), holiday, done](const Value&, const Value&) {
                // Written before the next round, or start() would find the same holiday again and
                // never finish.
                self->seen_->writeBool(holiday->id(), true);
                self->start(done);
            });
    }

private:
    bool isNew(const IHolidayChapter& holiday) const {
        return holiday.timer()->isRunning() && !seen_->readBoolDef(holiday.id(), false) &&
               std::ranges::any_of(quests_->quests(), [&](const Ref<quests::IQuest>& quest) {
                   return quest->chapter()->id() == holiday.id();
               });
    }

    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<IHolidays> holidays_;
    Ref<quests::IQuestsList> quests_;
    Ref<variables::IVariables> seen_;
    Ref<windows::IBannerWindow> banner_;
};

}  // namespace

void QuestsHolidaysConfig::configure() {
    map<IHolidays>().toSingleton();
    // The name has to be the one under which the banner command asks for its variables.
    variables::VariablesProvider::mapToInjector(injector(), seenBanners);
    map<quests::IQuestBunchFactory>("holidays").toSingleton<HolidaysChainFactory>();
    mediator<panelNotifies::IPanelNotifyView, view::questsHolidays::HolidaysNotifyMediator,
             panelNotifies::IsLeftPanel>();
    command<displayScreen::NtfRequestScreenEnterTasks, ShowNewHolidayBanner>();
}

}  // namespace model::questsHolidays
