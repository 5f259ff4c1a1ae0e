/*
 * Plays a batch of bot runs in short slices, with a timer between them so that the editor stays
 * responsive. goOn is the step that repeats: it starts a run, plays the current one for a moment,
 * or completes the run or the batch, and goOnSoon schedules it again. After a completed run the
 * loop rests until the answer about its statistics file arrives. A run that throws is closed and
 * its message kept for the warning at the end, while the batch goes on.
 */
#include "editor/controller/game/editor/bot/run_game_bot.h"

#include "platform/core/time.h"

namespace controller {
namespace {

/// No further move is begun after this long without a frame.
constexpr double BOT_TURN_MS = 8;

/// As many lines as the warning window has room for.
std::string firstLines(const std::string& text) {
    constexpr int most = 7;
    size_t end = 0;
    for (int i = 0; i < most && end != text.npos; ++i) end = text.find('\n', end + 1);
    // Seven lines with a closing line break are complete and stay as they are. With eight, the
    // text is cut before the seventh break and "…" follows on a line of its own.
    return end == text.npos || end + 1 == text.size() ? text : text.substr(0, end) + "\n…";
}

}  // namespace

RunGameBot::RunGameBot(Inject in)
    : patterns_(in),
      logger_(in),
      progressed_(in),
      completed_(in),
      allCompleted_(in),
      fileRequest_(in),
      fileResult_(in),
      stop_(in),
      warn_(in) {
    summary_.parameters = in.value<match3::BotRequestParameters>();
}

void RunGameBot::execute() {
    // Only sets a flag, which goOn looks at when its next step begins, so a run isn't closed in
    // the middle of a slice.
    stop_->add(this, [this] { stopped_ = true; });
    goOnSoon();
}

void RunGameBot::goOnSoon() {
    // The patterns own the timer. They end with the editor, and the batch with them.
    Timers::once(patterns_.get(), 0, [self = Ref(this)] { self->goOn(); });
}

void RunGameBot::goOn() {
    const match3::BotRequestParameters& request = summary_.parameters;
    // A stopped run that has results is still saved. The answer about its file leads back here
    // with no run left, and then the batch ends.
    if (stopped_ && run_ && !run_->statistics().statistics().empty()) return completeRun();
    if (stopped_ || (!run_ && runsBegun_ == request.levels.size() * request.patterns.size())) {
        return completeBatch();
    }
    try {
        if (run_) {
            playForAMoment();
        } else {
            startRun();
        }
    } catch (const std::exception& error) {
        logger_->warn("{0}", {error.what()});
        refusals_.emplace_back(error.what());
        closeRun();
    }
    if (run_ && run_->finished()) return completeRun();
    goOnSoon();
}

void RunGameBot::startRun() {
    const match3::BotRequestParameters& request = summary_.parameters;
    // Counted before anything is loaded, so a run that fails to start isn't tried again.
    const size_t index = runsBegun_++;
    // The patterns change fastest: with 3 patterns, index 4 is level 4 / 3 = 1 and pattern 4 % 3 =
    // 1. The divisor can't be 0 here, because goOn ends a batch without patterns before it starts
    // a run.
    const std::filesystem::path& file = request.levels[index / request.patterns.size()];
    const int patternID = request.patterns[index % request.patterns.size()].value();

    if (!files_) {
        files_.emplace(view::match3Editor::shippedBoardDataFolder(),
                       [this](const std::string& remark) { remarks_.insert(remark); });
    }
    const auto patterns = patterns_->generatorPatternAssetList();
    run_ =
        make<match3::BotRun>(*files_->loadWith(file, patterns->getPatternByID(patternID)), request);
    run_->progressed.add(this,
                         [this](int played) { progressed_->call(run_->parameters(), played); });
    progressed_->call(run_->parameters(), 0);
}

void RunGameBot::playForAMoment() {
    // The time is checked between steps, so a slow one can go beyond the limit.
    const double endMs = TimeSource::current().uptimeMs() + BOT_TURN_MS;
    bool gameOver = false;
    while (!gameOver && TimeSource::current().uptimeMs() < endMs) gameOver = run_->step();
}

void RunGameBot::completeRun() {
    // Refers to the entry in the summary, which outlasts the run closed below. The next entry is
    // added only after the file has been answered for, so the pointer in the request stays good
    // until then.
    const match3::BotStatistics& played =
        summary_.ditailedStatistics.emplace_back(run_->statistics());
    closeRun();
    completed_->call(played);
    // Listens before it asks, since the answer may arrive during the call. A cancel continues the
    // batch just as a success does.
    fileResult_->addOnce(patterns_.get(), [self = Ref(this)] { self->goOnSoon(); });
    fileRequest_->call({notify::BotStatisticsFileOperationType::SAVE_SUB_STATISTICS, &played});
}

void RunGameBot::closeRun() {
    // run_ is emptied before the run is destroyed, so a second call, such as the one from
    // onDestroy, finds nothing to do.
    if (run_) std::exchange(run_, nullptr)->destroy();
}

void RunGameBot::completeBatch() {
    closeRun();
    allCompleted_->call(summary_);
    std::string text;
    if (!refusals_.empty()) {
        text = format("Пропущено запусков: %s\n%s\n", refusals_.size(), refusals_.front());
    }
    for (const std::string& each : remarks_) text += each + "\n";
    if (!text.empty()) warn_->call({firstLines(text)});
}

}  // namespace controller
