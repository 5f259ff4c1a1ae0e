#include "journey.h"

#include <malloc.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <set>

#include "game.h"
#include "home/model/location/current_location.h"
#include "level/model/gameLevels/game_levels.h"
#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "player/model/profile/profile.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "services/model/dataStorage/data_storage.h"
#include "sight.h"
#include "story/model/quests/quests_list.h"
#include "story/view/dialog/dialog_view.h"
#include "story/view/questsEvents/events_window_view.h"
#include "traveller.h"
#include "tutorial/model/tutorial/completed_tutorial.h"
#include "tutorial/model/tutorial/tutorial_request.h"
#include "utils/workflow/finally.h"

namespace {

constexpr double DAY_MS = 86'400'000;
constexpr double SECONDS_BETWEEN_ACTS = 0.4;
/// The story ends with its last quest, for which the last level has to be won.
constexpr int LAST_LEVEL = 490;
constexpr const char* LAST_QUEST = "event_74";
/// After that he still reads how it ends.
constexpr int LAST_ACTS = 60;
/// So many acts, or days, without any progress mean that he will never get on.
constexpr int PATIENCE = 3000;
constexpr double PATIENCE_DAYS = 5;

/// How late it was when a player put the game away for good. Virtual time goes on from there.
class LastPlayed {
public:
    explicit LastPlayed(const std::string& files) {
        if (files.empty()) return;
        file_ = File(std::filesystem::absolute(files)).at("last_played.txt");
        if (file_->exists()) time().setUtcMs(std::stod(file_->readText()));
    }
    void write() const {
        if (file_) file_->write(std::to_string(time().utcMs()));
    }

private:
    static VirtualTime& time() { return dynamic_cast<VirtualTime&>(TimeSource::current()); }

    std::optional<File> file_;
};

/// How far a player has come.
struct Progress {
    int level = 0;
    int quests = 0;
    int places = 0;
    int lessons = 0;
    int nuts = 0;
    int power = 0;

    bool operator==(const Progress&) const = default;
};

class JourneyLog {
public:
    JourneyLog(Scenario& scenario, LevelPlayer& player) : scenario_(scenario), player_(player) {}

    Progress progress() {
        Injector& game = player_.injector();
        Progress now;
        now.level =
            game.get<model::gameLevels::IGameLevels>()->mainSequence()->currentIndex().value();
        now.quests = int(game.get<model::quests::IClosedQuestsList>()->closedQuests().size());
        const auto world = game.get<model::location::ICurrentLocation>();
        for (const auto& each : game.get<model::location::LocationAssetsList>()->list()) {
            now.places += world->getStatus(each)->opened() ? 1 : 0;
        }
        using Variable = model::dataStorage::UserVariablesRecord;
        for (const Ref<Variable>& each :
             game.get<model::dataStorage::IDataStorage>()->proxy().list<Variable>().items()) {
            now.lessons += each->group == "tutorial" ? 1 : 0;
        }
        now.nuts =
            game.get<model::profile::IProfile>()->coins(model::profile::Currency::COMMON)->amount();
        now.power = int(game.get<model::location::ITotalLocationsPower>()->totalPower());
        return now;
    }

    /// The lessons that he never had. `event_2_half` only leads to what the quest asks for, and the
    /// game doesn't remember it.
    std::vector<std::string> missedLessons() {
        const auto learned = player_.injector().get<model::tutorial::ICompletedTutorial>();
        std::vector<std::string> missed;
        for (const auto& each :
             player_.injector().get<model::tutorial::ITutorialRequest>()->items()) {
            const std::string& name = each->name();
            if (name != "event_2_half" && !learned->getTrigger({name})->triggerValue())
                missed.push_back(name);
        }
        return missed;
    }

    bool hasEnded() {
        const auto closed =
            player_.injector().get<model::quests::IClosedQuestsList>()->closedQuests();
        return std::ranges::any_of(closed,
                                   [](const auto& each) { return each->name() == LAST_QUEST; });
    }

    /// Those that he has closed since the last time.
    void writeClosedQuests() {
        for (const auto& each :
             player_.injector().get<model::quests::IClosedQuestsList>()->closedQuests()) {
            if (closed_.insert(each->name()).second) write("closed " + each->name());
        }
    }

    double days() const { return (TimeSource::current().utcMs() - startMs_) / DAY_MS; }

    void write(const std::string& what) { std::cerr << utils::format("%6.2f  %s\n", days(), what); }

    /// What home takes, once for so many levels. It may grow only with what the player owns.
    void weighHome(int level) {
        constexpr int levelsBetween = 40;
        const auto& view = *player_.injector().get<view::IApplicationView>();
        const view::IScreenView* screen = view.activeScreen();
        if (level / levelsBetween == weighedAt_ || !screen || screen->screenName() != "home" ||
            view.windowsQueue().topWindow()) {
            return;
        }
        weighedAt_ = level / levelsBetween;
        const auto heap = mallinfo2();
        constexpr double mega = 1024 * 1024;
        write(utils::format("at home: %d objects, %.1f MB", Object::livingCount(),
                            double(heap.uordblks + heap.hblkhd) / mega));
    }

    /// A picture of what the player hasn't seen before: another screen, place, window or dialog.
    void photograph(const std::string& folder) {
        Injector& game = player_.injector();
        const auto view = game.get<view::IApplicationView>();
        const view::IScreenView* screen = view->activeScreen();
        if (!screen || !game.get<model::display::IClounds>()->clearStatus()->triggerValue()) return;
        std::string subject = screen->screenName();
        if (subject == "home") {
            subject += game.get<model::location::ICurrentLocation>()->location()->name().substr(16);
        }
        if (const view::IWindow* top = view->windowsQueue().topWindow()) {
            subject += "_" + kindOf(*top);
            // The window shows each quest in its own way, and each has something to tell.
            if (dynamic_cast<const view::questsEvents::EventsWindowView*>(top) ||
                dynamic_cast<const view::DialogView*>(top)) {
                subject += std::to_string(progress().quests);
            }
        }
        // How it ends is seen line by line.
        if (hasEnded()) subject += "_end" + std::to_string(photographed_.size());
        if (!photographed_.insert(subject).second) return;
        scenario_.wait(0.7);
        scenario_.shoot(folder + "/" + std::to_string(100 + photographed_.size()) + "_" + subject +
                        ".png");
    }

private:
    Scenario& scenario_;
    LevelPlayer& player_;
    std::set<std::string> photographed_;
    std::set<std::string> closed_;
    int weighedAt_ = 0;
    const double startMs_ = TimeSource::current().utcMs();
};

}  // namespace

bool Journey::make() const {
    Scenario scenario(playGame("normal", {}, true, {}, files));
    const LastPlayed lastPlayed(files);
    Random::shared().setSeed(seed);
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    Traveller traveller(scenario, player, pupil);
    JourneyLog log(scenario, player);
    traveller.tell = [&](const std::string& what) { log.write("  " + what); };

    player.waitForProfile();
    player.seed(seed);
    Progress last = log.progress();
    int errors = 0, acts = 0;
    double lastDay = 0;
    bool stuck = false;
    // The last level of all isn't the end.
    int lastActs = 0;
    const auto done = [&] {
        if (last.level <= level) return false;
        return level < LAST_LEVEL || (log.hasEnded() && ++lastActs > LAST_ACTS);
    };
    while (!done() && !stuck) {
        try {
            if (!shots.empty()) log.photograph(shots);
            // The back key may have ended the game.
            if (scenario.display().application().ended()) {
                log.write("opened the game again");
                scenario.endProgram();
                player.waitForProfile();
            }
            const Finally later([&] { scenario.wait(SECONDS_BETWEEN_ACTS); });
            traveller.act();
            scenario.rethrowUncaught();
        } catch (...) {
            ++errors;
            log.write("ERROR " + messageOf(std::current_exception()));
        }
        const Progress now = log.progress();
        log.weighHome(now.level);
        ++acts;
        if (now != last) {
            if (now.quests != last.quests) log.writeClosedQuests();
            log.write(utils::format("level %d, %d quests, %d places, %d lessons, %d nuts, %d power",
                                    now.level, now.quests, now.places, now.lessons, now.nuts,
                                    now.power));
            last = now;
            acts = 0;
            lastDay = log.days();
        }
        stuck = acts > PATIENCE || log.days() - lastDay > PATIENCE_DAYS;
    }
    const double days = log.days();
    std::vector<Value> missed;
    for (const std::string& each : log.missedLessons()) missed.emplace_back(each);
    if (stuck && !shots.empty()) scenario.shoot(shots + "/stuck.png");
    scenario.endProgram();
    lastPlayed.write();

    std::cout << toJson(Value::makeRecord({{"level", last.level},
                                           {"quests_closed", last.quests},
                                           {"locations_open", last.places},
                                           {"tutorial_steps", last.lessons},
                                           {"tutorial_steps_missed", Value::makeList(missed)},
                                           {"days", std::round(days * 100) / 100},
                                           {"errors", errors},
                                           {"stuck", stuck}}))
              << std::endl;
    return errors == 0 && !stuck;
}
