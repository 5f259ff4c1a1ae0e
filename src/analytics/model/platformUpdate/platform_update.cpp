/*
 * Compares the build with two stored numbers: the version the server has announced, and the one up
 * to which the player has had his present. A newer announcement leads to a window about the
 * update, an older present to a window with a reward. PlatformUpdate keeps both numbers in the
 * settings and shows the outcome as triggers. One command feeds it from the server; the other
 * reads the triggers when a screen is entered, queues itself, and reads them again when its turn
 * comes.
 */
#include "analytics/model/platformUpdate/platform_update.h"

#include <cmath>

#include "analytics/model/platformUpdate/update_window.h"
#include "home/view/home/home_view.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/offers/offers.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/service/service.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"
#include "utils/workflow/finally.h"

namespace model::platformUpdate {
namespace {

constexpr const char* NEXT_VERSION = "nextVersion";
// Stored and received keys must stay spelled as they are, or the values under them are no longer
// found.
constexpr const char* IMPORTANT = "importanUpdate";
constexpr const char* REWARDED_VERSION = "prevActiveVersion";
/// What the player has been given, in his tables.
constexpr const char* VARIABLES_GROUP = "updateReward";
constexpr const char* GIVEN_VERSION = "version";

/// {"needToUpdate": true, "nextVersion": 122, "importan": false}
class RecieveVersionXData final : public Command {
public:
    explicit RecieveVersionXData(Inject in) : request_(in), update_(in) {}

    void execute() override {
        request_->recieve("nextVersion", [this](const Value& announced) {
            const ValueRecord* next = announced.record();
            if (next && next->get("needToUpdate").toBool()) {
                update_->setNextVersion(next->get("nextVersion").toNumber(),
                                        next->get("importan").toBool());
            } else {
                // Zero is newer than no build, so this also clears an announcement kept from an
                // earlier run.
                update_->setNextVersion(0, false);
            }
        });
    }

private:
    Ref<service::IServiceXDataRequest> request_;
    Ref<IPlatformUpdate> update_;
};

/// Tells of the next version, or gives the present for the last one: on the first screen of a run,
/// and on every third after it, if that is the home screen.
class ShowUpdateWindowOnStartup final : public Command,
                                        public IAsyncQueueTask,
                                        public drop::IDropRequestGroup {
public:
    explicit ShowUpdateWindowOnStartup(Inject in)
        : request_(in),
          session_(in.named("session")),
          update_(in),
          window_(in),
          page_(in.optional()),
          offers_(in),
          drop_(in),
          storage_(in),
          record_(in.named(VARIABLES_GROUP)),
          build_(in.get<config::IClientVersion>()->buildNumber),
          logger_(in) {}

    // The present is noted twice: in the player's tables along with the items, and on the device.
    // Here the device catches up. With build 122 and 122 in the tables the trigger goes off before
    // it is asked below, so there is no second present; with 121 it stays as it was.
    void execute() override {
        // Only now is the device told: the present has been saved long ago.
        if (record_->readFloatDef(GIVEN_VERSION, 0) >= build_) update_->recieveUpdateReward();

        constexpr int SHOW_PERIOD = 3;
        const int shown = make<settings::IntValueFromIO>(session_, "display_count", 0)->inc(1);
        // Counts 1, 4 and 7 pass, 2 and 3 end here. Each call counts, even when there is nothing
        // to show.
        if ((shown - 1) % SHOW_PERIOD != 0) return;
        if (update_->needToUpdate()->triggerValue() && !page_) {
            logger_->warn("{0} not mapped", {classOf<platform::IApplicationUpdateUrl>()});
        }
        if (offersUpdate() || update_->hasUpdateReward()->triggerValue()) {
            request_->register_<view::HomeView>(this);
        }
    }

    int priority() const override { return -10; }
    std::string dropGroupName() const override { return data::Offers::updateReward; }

    // The triggers may have changed since the task was registered, so they are asked again. Each
    // branch has to release `done`, also the one that shows nothing, since that is how the task
    // reports its end.
    void start(const Ref<ISuspended>& done) override {
        // The update goes first and the present waits. A player on 122 who was last rewarded for
        // 121 and is offered 123 gets one present after updating, not two.
        if (offersUpdate()) {
            window_->display(page_, update_->importanUpdate()->triggerValue())
                ->result()
                ->handle(nullptr, [done](auto&&...) { done->release(); });
        } else if (update_->hasUpdateReward()->triggerValue()) {
            window_->displayRewards()->result()->handle(nullptr,
                                                        [self = Ref(this), done](auto&&...) {
                                                            // `self` keeps the command alive until the window
                                                            // closes, as giveReward needs its members. The
                                                            // branch above needs only `done`.
                                                            self->giveReward();
                                                            done->release();
                                                        });
        } else {
            // The server has taken its announcement back meanwhile.
            done->release();
        }
    }

private:
    // Without a page to send the player to, no update is offered, but a present still can be.
    bool offersUpdate() const { return page_ && update_->needToUpdate()->triggerValue(); }

    /// Gives the present. It and the note that it was given are saved as one step, so a game that
    /// ends before that shows the window again.
    void giveReward() {
        const auto together = storage_->beginTransaction(this);
        // Releases the transaction however the method is left, so it can't stay open.
        const Finally save([&] { together->release(); });
        drop::DropInfos reward;
        for (const auto& each : offers_->getOfferAsset(data::Offers::updateReward)->items->list()) {
            reward.push_back(make<drop::DropSourceInfoFromInventoryItem>(each->purchaseItem()));
        }
        drop_->displayDrop(this, reward);
        // Notes the build itself, so going from 120 straight to 123 brings one present. The
        // trigger stays on until the next execute, which reads this number first.
        record_->writeFloat(GIVEN_VERSION, build_);
    }

    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<settings::ILocalSettings> session_;
    Ref<IPlatformUpdate> update_;
    Ref<IUpdateWindow> window_;
    Ref<platform::IApplicationUpdateUrl> page_;
    Ref<offers::OfferAssetsList> offers_;
    Ref<drop::IDrop> drop_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<variables::IVariables> record_;
    const double build_;
    Ref<ILogger> logger_;
};

}  // namespace

PlatformUpdate::PlatformUpdate(Inject in)
    : settings_(in), build_(in.get<config::IClientVersion>()->buildNumber) {
    // Passed through the same check as news from the server: after the update to 122 a stored 122
    // is no longer newer and is erased.
    setNextVersion(settings_->readFloatDef(NEXT_VERSION, 0),
                   settings_->readBoolDef(IMPORTANT, false));
    // A new player has nothing stored and gets his own build, so there is no present for him. It
    // is written back at once: installed with 121, he is found with 121 < 122 after the next
    // update.
    const double rewarded = settings_->readFloatDef(REWARDED_VERSION, build_);
    settings_->writeFloat(REWARDED_VERSION, rewarded);
    hasUpdateReward_->setTriggerValue(rewarded < build_);
}

void PlatformUpdate::setNextVersion(double version, bool important) {
    // An equal version is not newer. Without a newer one both settings are emptied and both
    // triggers go off, so "important" can't outlast its version.
    const bool isNewer = version > build_;
    settings_->write(NEXT_VERSION, isNewer ? Value(version) : Value());
    settings_->write(IMPORTANT, isNewer ? Value(important) : Value());
    needToUpdate_->setTriggerValue(isNewer);
    importanUpdate_->setTriggerValue(isNewer && important);
}

void PlatformUpdate::recieveUpdateReward() {
    // The setting and the trigger change together; with the trigger alone, the next start would
    // offer the present again.
    settings_->writeFloat(REWARDED_VERSION, build_);
    hasUpdateReward_->setTriggerValue(false);
}

void PlatformUpdateConfig::configure() {
    Config::configure<service::ServiceConfig, displayScreen::DisplayScreenConfig>();
    command<service::NtfServiceXDataRecieved, RecieveVersionXData>();
    command<displayScreen::NtfRequestScreenEnterTasks, ShowUpdateWindowOnStartup>();
    // The startup command asks for its variables by this name.
    variables::VariablesProvider::mapToInjector(injector(), VARIABLES_GROUP);
    // One for all, since the triggers live in the object: what one command sets the other has to
    // see.
    map<IPlatformUpdate>().toSingleton();
    map<IUpdateWindow>().toSingleton();
}

}  // namespace model::platformUpdate
