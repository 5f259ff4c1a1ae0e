#include "editor/view/match3Editor/bot/bot_start_window.h"

#include "editor/view/match3Editor/helpers/editor_state.h"
#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "platform/controls/scroll_bar.h"
#include "platform/core/time.h"
#include "platform/system/file.h"

namespace view::match3Editor {

// ---- A row.

void BotStartWindowListItemMediator::bind() {
    clip().check()->clicked.add(this,
                                [this] { item()->checked->setValue(clip().check()->selected()); });
}

void BotStartWindowListItemMediator::show(BotStartWindowListItemData& row) {
    checked_.remove();
    enabled_.remove();
    clip().text()->setText(row.text);
    checked_ =
        row.checked->connectNow(this, [this](bool now, bool) { clip().check()->setSelected(now); });
    enabled_ =
        row.enabled->connectNow(this, [this](bool now, bool) { clip().check()->setEnabled(now); });
}

// ---- Choosing.

BotStartWindowMediator::BotStartWindowMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      patternsInfo_(in),
      settings_(in),
      warn_(in),
      fileRequest_(in),
      fileResult_(in),
      run_(in),
      stop_(in),
      progressed_(in),
      allCompleted_(in),
      showStatistics_(in) {}

void BotStartWindowMediator::init() {
    fillLists();
    tickCurrentLevel();
    bindFields();
    setLocked(false);
    clip().button_start()->clicked.add(this, [this] { start(); });
    view_->stopAsked.add(this, [this] { stop_->call(); });
    progressed_->add(
        this, [this](const BotRunParameters& run, int played) { showProgress(run, played); });
    allCompleted_->add(this, [this](const BotSummaryStatistics& summary) {
        setLocked(false);
        if (!summary.ditailedStatistics.empty()) showStatistics_->call(summary);
    });
}

std::vector<BotStartWindowMediator::KeptField> BotStartWindowMediator::keptFields() const {
    return {{clip().play_count(), "last_bot_play_count", "1000"},
            {clip().moves_count(), "last_bot_moves_count", "100"},
            {clip().depth(), "last_bot_depth", "3"}};
}

void BotStartWindowMediator::fillLists() {
    for (const LevelFilesInfo::LevelRef& each : view_->subject()->levels()) {
        levels_.push_back(make<BotStartWindowListItemData>(each->id(), each->index()));
    }
    for (const Ref<XmlElement>& each : patternsInfo_->generatorPatternsXML().all("Generator")) {
        const int id = idOf(*each);
        patterns_.push_back(make<BotStartWindowListItemData>(format("шаблон id='%s'", id), id));
    }
    const auto fill = [this](List& list, const Rows& rows) {
        BotStartWindowListItemView::use(list, injector_);
        list.setItems(make<ArrayList>(std::vector<Value>(rows.begin(), rows.end())));
        const auto bar = make<ScrollBar>(list);
        bar->setPosition(list.x() + list.width() - bar->width(), list.y());
        bar->setHeight(list.height());
        list.parent()->addChild(bar);
    };
    fill(*clip().levels_scroll_container(), levels_);
    fill(*clip().patterns_scroll_container(), patterns_);
}

void BotStartWindowMediator::tickCurrentLevel() {
    const Ref<EditorLevelInfo> level = injector_.get<IEditorState>()->currentLevel();
    if (!level) return;
    const auto tick = [](List& list, const Rows& rows, int number) {
        const auto found = std::ranges::find(rows, number, &BotStartWindowListItemData::target);
        if (found == rows.end()) return;
        (*found)->checked->setValue(true);
        list.scrollToIndex(static_cast<int>(found - rows.begin()));
    };
    // The folder that was chosen may have another level of that number.
    if (File(level->fileFullPath()).path() == File(view_->subject()->path()).path()) {
        tick(*clip().levels_scroll_container(), levels_, level->levelId()->index());
    }
    for (const Ref<XmlElement>& each : level->generatorPatternsXMLList()) {
        tick(*clip().patterns_scroll_container(), patterns_, idOf(*each));
    }
}

void BotStartWindowMediator::bindFields() {
    for (const KeptField& each : keptFields()) {
        each.field->setText(settings_->readStringDef(each.key, each.byDefault));
    }
    movesSource_->add(clip().moves_count_from_level_radio());
    movesSource_->add(clip().moves_count_from_bot_radio());
    movesSource_->changed.add(this, [this] {
        clip().moves_count()->setEnabled(clip().moves_count_from_bot_radio()->selected());
    });
    clip().all_patterns_check()->clicked.add(this, [this] {
        for (const auto& each : patterns_)
            each->checked->setValue(clip().all_patterns_check()->selected());
    });
    clip().start_level_index_text_input()->enterPressedSignal.add(this, [this] { tickRange(); });
    clip().end_level_index_text_input()->enterPressedSignal.add(this, [this] { tickRange(); });
    clip().go_to_level_text_input()->enterPressedSignal.add(this, [this](InputField& field) {
        goTo(field, *clip().levels_scroll_container(), levels_,
             "Уровень с индексом '%s' не найден!");
    });
    clip().go_to_pattern_text_input()->enterPressedSignal.add(this, [this](InputField& field) {
        goTo(field, *clip().patterns_scroll_container(), patterns_, "Шаблон с id='%s' не найден!");
    });
}

void BotStartWindowMediator::tickRange() {
    const int first = wholeNumberIn(clip().start_level_index_text_input()->text());
    const int last = wholeNumberIn(clip().end_level_index_text_input()->text());
    if (first > last) return;
    for (const auto& each : levels_)
        each->checked->setValue(each->target >= first && each->target <= last);
}

void BotStartWindowMediator::goTo(const InputField& field, List& list, const Rows& rows,
                                  const char* notFound) {
    const int number = wholeNumberIn(field.text());
    if (number == 0) return;
    const auto found = std::ranges::find(rows, number, [](const auto& row) { return row->target; });
    if (found == rows.end()) return warn_->call({format(notFound, number)});
    // Not at once: the click that ended the writing is meant for what is seen, and keeps it there.
    list.scrollToIndex(static_cast<int>(found - rows.begin()), 0.01);
}

// ---- Playing.

BotRequestParameters BotStartWindowMediator::request() const {
    BotRequestParameters request{
        {.playCount = wholeNumberIn(clip().play_count()->text()),
         .depth = wholeNumberIn(clip().depth()->text()),
         .movesCountFromLevel = clip().moves_count_from_level_radio()->selected(),
         .movesCount = wholeNumberIn(clip().moves_count()->text()),
         // Asked again, the bot plays other games.
         .seed = static_cast<uint64_t>(TimeSource::current().utcMs())},
        {},
        {}};
    for (size_t i = 0; i < levels_.size(); ++i) {
        if (!levels_[i]->checked->value()) continue;
        request.levels.emplace_back(view_->subject()->levels()[i]->fileFullName());
    }
    for (const auto& each : patterns_) {
        if (each->checked->value()) request.patterns.emplace_back(each->target);
    }
    return request;
}

void BotStartWindowMediator::start() {
    const BotRequestParameters asked = request();
    if (asked.playCount == 0 || (!asked.movesCountFromLevel && asked.movesCount == 0)) {
        return warn_->call({"Что, совсем напрягаться не надо, судя по введённым данным?"});
    }
    if (asked.levels.empty()) return warn_->call({"Укажи для приличия хотя бы один уровень!"});
    if (asked.patterns.empty()) return warn_->call({"Укажи для приличия хотя бы один шаблон!"});

    for (const KeptField& each : keptFields()) settings_->writeString(each.key, each.field->text());
    for (const auto& each :
         {clip().playing_level_index(), clip().pattern_id(), clip().played_count()}) {
        each->setText({});
    }
    setLocked(true);
    fileResult_->addOnce(this, [this, asked] { run_->call(asked); });
    fileRequest_->call({notify::BotStatisticsFileOperationType::SAVE_PATH_REQUEST});
}

/// The lists can be scrolled all the while.
void BotStartWindowMediator::setLocked(bool locked) {
    const Ref<LayoutGroup> controls[] = {clip().button_close(),
                                         clip().button_start(),
                                         clip().play_count(),
                                         clip().depth(),
                                         clip().start_level_index_text_input(),
                                         clip().end_level_index_text_input(),
                                         clip().all_patterns_check(),
                                         clip().moves_count_from_level_radio(),
                                         clip().moves_count_from_bot_radio()};
    for (const Ref<LayoutGroup>& each : controls) each->setEnabled(!locked);
    clip().moves_count()->setEnabled(!locked && clip().moves_count_from_bot_radio()->selected());
    for (const auto& each : levels_) each->enabled->setValue(!locked);
    for (const auto& each : patterns_) each->enabled->setValue(!locked);
    clip().played_count_container()->setVisible(locked);
}

void BotStartWindowMediator::showProgress(const BotRunParameters& run, int played) {
    clip().playing_level_index()->setText(std::to_string(levelNumberOf(run.levelId + ".xml")));
    clip().pattern_id()->setText(std::to_string(run.generatorPatternID));
    clip().played_count()->setText(std::to_string(played));
}

}  // namespace view::match3Editor
