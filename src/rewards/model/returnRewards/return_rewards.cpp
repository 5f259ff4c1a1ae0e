/*
 * Checks, when the player comes home, how long he has been away by the server's clock, and greets
 * him with a reward after fourteen days. The screen-enter notice runs the command, which queues
 * itself for the home screen. When its turn comes, it asks the producer, shows the window and pays
 * once the window has closed. The moment of the last return is the state they share: a short
 * absence overwrites it at once, a rewarded one only together with the payment. A second command
 * registers a reminder with the same number of days, and a third loads the choices from XML.
 */
#include "rewards/model/returnRewards/return_rewards.h"

#include <algorithm>

#include "home/view/home/home_view.h"
#include "level/model/gameStatistic/player_class.h"
#include "rewards/model/offersDiscount/discounts.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/time/time.h"
#include "services/model/variables/variables.h"
#include "ui/banner_window.h"
#include "ui/return_reward_banner.h"
#include "utils/async/async_results.h"
#include "utils/workflow/finally.h"

namespace model::returnRewards {
namespace {

using rewards::IDisplayReward;

// The longest that entering home waits for the server's time, in milliseconds. When it runs out,
// the check goes on with whatever the clock knows by then.
constexpr int CLOCK_TIMEOUT_MS = 2000;
// Both the reward and the reminder count with this number, so a change moves them together.
constexpr int DAYS_AWAY = 14;

/// Looks at the server's clock each time a screen is entered.
class ReturnRewardProducer final : public virtual Object {
public:
    /// The absence is the player's, not that of one of his devices.
    static constexpr const char* VARIABLES_GROUP = "returnReward";

    explicit ReturnRewardProducer(Inject in)
        : clock_(in), record_(in.named(VARIABLES_GROUP)), playerClass_(in), choices_(in) {}

    /// Succeeds with a `ReturnDiscountAsset` when the player was away long enough.
    Ref<IAsyncResult> getReward() {
        // A clock that is already set needs no request, so the check can follow at once. Otherwise
        // the server is asked first.
        const Ref<IAsyncResult> known = clock_->readyStatus()->triggerValue()
                                            ? Ref<IAsyncResult>(SuccessedAsyncResult::TRUE)
                                            : clock_->updateFromServer();
        const auto result = make<PromiseResult>();
        // The handler ignores how the wait ended, since success, failure and timeout all lead to
        // `check()`, which looks at the clock itself. If the clock is still unset then, nothing is
        // written, and a later visit home can still find the same absence.
        make<AsyncResultWithTimeout>(known, CLOCK_TIMEOUT_MS)
            ->handle(this, [this, result](auto&&...) {
                const auto choice = check();
                // Having no reward is reported as an error, so whoever handles the promise has to
                // treat an error as the ordinary case.
                choice ? result->complete(choice) : result->error("no reward");
            });
        return result;
    }

    /// The absence is over: it was rewarded, or it was too short.
    void settle() { record_->writeFloat(LAST_RETURN, clock_->ms()); }

private:
    static constexpr const char* LAST_RETURN = "last_return";

    /// A clock that nobody has set tells nothing, and costs the player nothing.
    Ref<ReturnDiscountAsset> check() {
        if (!clock_->readyStatus()->triggerValue()) return nullptr;
        const double now = clock_->ms();
        // Without a record the default is the present moment, so a new player has been away for 0
        // ms. He gets no reward, and `settle()` below writes his first record.
        const double away = now - record_->readFloatDef(LAST_RETURN, now);
        // Fourteen days are 14 * 86,400,000 = 1,209,600,000 ms, and exactly that many suffice.
        // After 13 days the test fails, the record moves to now, and the count starts again from
        // this visit.
        if (away >= IntervalUnits::DAY->toMS(DAYS_AWAY)) {
            const auto choice =
                choices_->getReturnRewardDiscount(playerClass_->className().value());
            // Returns without `settle()`, so the old record stays until the reward is given.
            // Settling here would lose the reward if the game ended while the window was open.
            if (choice) return choice;
        }
        // Reached after a short absence, and also after a long one for which the list holds no
        // choice at all. Either way the absence is used up.
        settle();
        return nullptr;
    }

    Ref<time::IServerTime> clock_;
    Ref<variables::IVariables> record_;
    Ref<gameStatistic::IPlayerClass> playerClass_;
    Ref<ReturnDiscountAssetsList> choices_;
};

class ReturnRewardContext final : public journal::IEventContext {
public:
    ReturnRewardContext() : IEventContext("return_reward") {}
};

/// The greeting: a picture with what lies ready for the player. It is his however he closes it.
class ReturnRewardWindowView final : public view::LayoutWindow,
                                     public rewards::IDisplayRewardsContainer {
public:
    // Creates the clip and the banner first and passes them on, because the base class and `clip_`
    // both need the same clip.
    ReturnRewardWindowView(Inject in, const Ref<ReturnDiscountAsset>& choice)
        : ReturnRewardWindowView(ui::banner_window::create(in.injector(), "return_reward_window"),
                                 ui::return_reward_banner::create(in.injector()), choice) {}

    void init() override {
        // Leaves the confirm button as the one to press. The type of result makes no difference
        // later, as the reward is given after any of them.
        clip_->button_close()->setVisible(false);
        clip_->button_confirm()->clicked.add(
            this, view::CloseWindowWith(*this, view::WindowResult::CLOSE));
        clip_->bannerPlace()->addChild(banner_->clip());
        choice_->bgImage()->display(banner_->banner());
        // The window is itself the reward area, so this call comes back through
        // `clearDisplayRewards` and `appendDisplayReward`. The banner that holds the places has to
        // exist by then.
        choice_->displayRewards->display(*this);
    }

    void clearDisplayRewards() override {
        // The list is emptied before the first release, so the next picture that is appended
        // counts from the first place again.
        for (const auto& each : std::exchange(pictures_, {})) each->release();
    }
    void appendDisplayReward(const Ref<IDisplayReward>& reward, bool) override {
        Container* const places[] = {banner_->item1(), banner_->item2(), banner_->item3()};
        // The number of pictures shown so far picks the place: with two shown, the third goes to
        // index 2. From three on the index is 0, which keeps it inside the array.
        const size_t next = pictures_.size() < std::size(places) ? pictures_.size() : 0;
        pictures_.push_back(
            reward->getImage(rewards::RewardImageSize::INVENTORY_ITEM)->display(places[next]));
        pictures_.back()->withBounds();
    }

private:
    ReturnRewardWindowView(const Ref<ui::banner_window>& clip, Ref<ui::return_reward_banner> banner,
                           Ref<ReturnDiscountAsset> choice)
        : LayoutWindow(clip), clip_(clip), banner_(std::move(banner)), choice_(std::move(choice)) {}

    const Ref<ui::banner_window> clip_;
    const Ref<ui::return_reward_banner> banner_;
    const Ref<ReturnDiscountAsset> choice_;
    std::vector<Ref<displayImage::IImageHandle>> pictures_;
};

/// Greets the player before all else that happens at home.
class RequestReturnRewards final : public Command, public IAsyncQueueTask {
public:
    explicit RequestReturnRewards(Inject in)
        : injector_(in.injector()), request_(in), producer_(in), storage_(in), drop_(in) {}

    void execute() override {
        // Only the way home uses the absence up.
        request_->register_<view::HomeView>(this);
    }

    int priority() const override { return -5; }
    // Each way out has to release `done`: at once when there is no reward, otherwise after the
    // window has closed and the giving has ended.
    void start(const Ref<ISuspended>& done) override {
        const auto reward = producer_->getReward();
        injector_.get<display::IWaitingWindow>()->wait(reward);
        // The strong reference keeps this command alive until the answer is there, however long
        // the clock takes.
        reward->handle(nullptr, [self = Ref(this), done](const Value& error, const Value& choice) {
            if (!error.isNone()) return done->release();
            self->greet(choice.object<ReturnDiscountAsset>(), done);
        });
    }

private:
    /// A game that ends before he has read it greets him again.
    void greet(const Ref<ReturnDiscountAsset>& choice, const Ref<ISuspended>& done) {
        // Nothing has been saved at this point. The record still holds the old return, which is
        // why the next run finds the same absence.
        const auto window = view::offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                                        injector_.create<ReturnRewardWindowView>(choice));
        // Takes any result of the window, and then any outcome of the giving, so a payment that
        // fails doesn't hold up `done`.
        window->result()->handle(nullptr, [self = Ref(this), choice, done](auto&&...) {
            self->give(*choice)->handle(nullptr, [done](auto&&...) { done->release(); });
        });
    }

    /// Gives the whole reward. The goods and the end of the absence are saved as one step.
    Ref<IAsyncResult> give(const ReturnDiscountAsset& choice) {
        // Has to be opened before the first write, so that goods, record and discount fall into
        // the same transaction.
        const auto together = storage_->beginTransaction(this);
        // Ends the transaction on leaving the method, also when a step below throws. It is
        // declared after `together` and so destroyed before it, which means the reference it
        // captured is still valid.
        const Finally save([&] { together->release(); });
        const auto given = choice.displayRewards->give(make<ReturnRewardContext>(), *drop_);
        producer_->settle();
        // Null when the platform has no discount of that name. The player then gets just the
        // goods.
        if (const auto discount = choice.discount()) {
            injector_.get<offersDiscount::IDiscounts>()->activate(discount);
        }
        return given;
    }

    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<ReturnRewardProducer> producer_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<drop::IDrop> drop_;
};

// Registers the reminder with the same `DAYS_AWAY` that `check()` compares with, so that the text
// doesn't promise a reward for a different length of absence.
class RegisterReturnNotify final : public Command {
public:
    explicit RegisterReturnNotify(Inject in) : request_(in), texts_(in) {}
    void execute() override {
        request_->register_(Priority::MEDIUM, social::sharedText(*texts_, "returnRewardWaiting"),
                            IntervalUnits::DAY, DAYS_AWAY);
    }

private:
    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<text::ITextStorage> texts_;
};

class LoadReturnRewardsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // Fills the list from which the producer picks its choice.
        appendXMLStorage<ReturnDiscountAssetsList>(assets().xmlDataFile("returnDiscounts.xml"));
    }
};

}  // namespace

// Adds the extension to the name from the XML: "beach" becomes "beach.png". The data must
// therefore name the picture without it.
Ref<displayImage::IImage> ReturnDiscountAsset::bgImage() const {
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(), bgImage_ + ".png");
}

// The order in the file matters. With entries for classes a, b and c, a player of class b gets the
// second, and one of class x gets the entry for c, because it is last. A general entry therefore
// belongs at the end.
Ref<ReturnDiscountAsset> ReturnDiscountAssetsList::getReturnRewardDiscount(
    const std::string& playerClass) const {
    const auto found =
        std::ranges::find(list(), playerClass,
                          [](const Ref<ReturnDiscountAsset>& each) { return each->playerClass; });
    if (found != list().end()) return *found;
    return empty() ? nullptr : list().back();
}

void ReturnRewardConfig::configure() {
    map<ReturnRewardProducer>().toSingleton();
    // Provides the variables under the name with which the producer's constructor asks for them.
    // Both use the same constant, and another name here would leave `record_` without its source.
    variables::VariablesProvider::mapToInjector(injector(), ReturnRewardProducer::VARIABLES_GROUP);
    command<NtfRequestStaticData, LoadReturnRewardsStaticData>();
    command<displayScreen::NtfRequestScreenEnterTasks, RequestReturnRewards>();
    command<localNotify::NtfRequestLocalNotify, RegisterReturnNotify>();
}

}  // namespace model::returnRewards
