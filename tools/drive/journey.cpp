#include "journey.h"

#include <malloc.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <set>

#include "game.h"
#include "home/model/location/current_location.h"
#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "player/model/profile/profile.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "services/model/dataStorage/data_storage.h"
#include "sight.h"
#include "story/model/questTasks/level_tasks.h"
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
/// So many acts, or visits, without any progress mean that he will never get on.
constexpr int MOST_IDLE_ACTS = 3000;
constexpr int MOST_IDLE_VISITS = 30;
/// A quest that he could have done for longer than that is one that can't be done.
constexpr double MOST_DAYS_OF_QUEST = 4;

/// How late it was when a player put the game away for good. Virtual time goes on from there.
class LastPlayed {
public:
    explicit LastPlayed(const std::string& files)
        : file_(File(std::filesystem::absolute(files)).at("last_played.txt")) {
        if (file_.exists()) time().setUtcMs(std::stod(file_.readText()));
    }
    void write() const { file_.write(std::to_string(time().utcMs())); }

private:
    static VirtualTime& time() { return dynamic_cast<VirtualTime&>(TimeSource::current()); }

    const File file_;
};

/// How long each quest of the story has been waiting for what the player could have done, and
/// wanted to: from the level on that it asks for.
class QuestsDiary {
public:
    explicit QuestsDiary(LevelPlayer& player) : player_(player) {}

    void look() {
        using model::quests::QuestCategoryType;
        const double now = TimeSource::current().utcMs();
        for (const auto& each : player_.injector()
                                    .get<model::quests::IQuestsList>()
                                    ->questsByCategory(QuestCategoryType::EVENT)
                                    .items()) {
            const bool needsLevel = std::ranges::any_of(each->tasks(), [](const auto& task) {
                return !task->completed() &&
                       dynamic_cast<model::questTasks::ReachLevelTask*>(task.get());
            });
            if (needsLevel) continue;
            Span& span = open_.try_emplace(each->name(), now, now).first->second;
            span.second = now;
        }
    }
    double days(const std::string& quest) const {
        const auto found = open_.find(quest);
        return found == open_.end() ? 0 : (found->second.second - found->second.first) / DAY_MS;
    }
    /// Empty before the first.
    std::string longest() const {
        std::string found;
        for (const auto& [name, span] : open_) {
            if (found.empty() || days(name) > days(found)) found = name;
        }
        return found;
    }

private:
    using Span = std::pair<double, double>;

    LevelPlayer& player_;
    std::map<std::string, Span> open_;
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
    JourneyLog(Scenario& scenario, LevelPlayer& player)
        : quests(player), scenario_(scenario), player_(player) {}

    QuestsDiary quests;

    Progress progress() {
        Injector& game = player_.injector();
        Progress now;
        now.level = player_.nextLevel();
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
            const std::string& name = each->name();
            if (!closed_.insert(name).second) continue;
            write(utils::format("closed %s after %.1f days", name, quests.days(name)));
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
    const File own = File::makeTemporary();
    const utils::Finally tidy([&] { own.remove(); });
    const std::string& folder = files.empty() ? own.path() : files;
    Scenario scenario(playGame("normal", {}, true, {}, folder));
    scenario.setSize(1280, 960);
    const LastPlayed lastPlayed(folder);
    Random::shared().setSeed(seed);
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    Traveller traveller(scenario, player, pupil, habits);
    JourneyLog log(scenario, player);
    traveller.tell = [&](const std::string& what) { log.write("  " + what); };

    player.waitForProfile();
    player.seed(seed);
    Progress last = log.progress();
    int errors = 0, acts = 0;
    int lastVisit = 0;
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
            const utils::Finally later([&] { scenario.wait(SECONDS_BETWEEN_ACTS); });
            traveller.act();
            scenario.rethrowUncaught();
        } catch (...) {
            ++errors;
            log.write("ERROR " + messageOf(std::current_exception()));
        }
        const Progress now = log.progress();
        if (now.level >= habits.storyFrom) log.quests.look();
        log.weighHome(now.level);
        ++acts;
        if (now != last) {
            if (now.quests != last.quests) log.writeClosedQuests();
            log.write(utils::format("level %d, %d quests, %d places, %d lessons, %d nuts, %d power",
                                    now.level, now.quests, now.places, now.lessons, now.nuts,
                                    now.power));
            last = now;
            acts = 0;
            lastVisit = traveller.visits();
            lastPlayed.write();
        }
        stuck = acts > MOST_IDLE_ACTS || traveller.visits() - lastVisit > MOST_IDLE_VISITS;
    }
    const double days = log.days();
    const std::string longest = log.quests.longest();
    const double longestDays = log.quests.days(longest);
    log.write(utils::format("%s was open longest: %.1f days", longest, longestDays));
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
                                           {"longest_quest", longest},
                                           {"longest_quest_days", std::round(longestDays)},
                                           {"errors", errors},
                                           {"stuck", stuck}}))
              << std::endl;
    return errors == 0 && !stuck && longestDays <= MOST_DAYS_OF_QUEST;
}
