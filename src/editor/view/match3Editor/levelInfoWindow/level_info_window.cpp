/*
 * Lets the designer fill in the data of a level, checks it and, for a new level, has it made and
 * saved. The mediator writes the number and folder to the level while they are being edited, but
 * the moves and the size only on confirming. The window then closes with success, and the command
 * that opened it finishes the work on that same level object.
 */
#include "editor/view/match3Editor/levelInfoWindow/level_info_window.h"

#include "editor/view/match3Editor/helpers/editor_state.h"
#include "platform/system/file.h"

namespace view::match3Editor {
namespace {

int numberIn(const InputField* field) {
    return Value(field->text()).toInt();
}

}  // namespace

void LevelInfoWindowMediator::init() {
    auto& clip = window_->clip();
    EditorLevelInfo& level = window_->level();
    const auto offer = [](InputField* field, int number, bool enabled) {
        field->setText(std::to_string(number));
        field->setEnabled(enabled);
    };
    // A clone takes its field from its XML, so its size can't be chosen here, though its number
    // and folder can.
    const bool blank = level.isNew() && !level.isClone();
    offer(clip.level_index(), level.levelId()->index(), level.isNew());
    offer(clip.level_rows_count(), level.rowCount(), blank);
    offer(clip.level_columns_count(), level.columnCount(), blank);
    offer(clip.level_moves_limit(), level.movesLimit(), true);
    clip.file_path_button()->setEnabled(level.isNew());
    showFile();

    // The handlers are added after the fields were filled, so that filling them can't write back
    // into the level.
    level.propertyChangedSignal().add(this, [this] { showFile(); });
    clip.level_index()->changed.add(this, [&level](InputField& index) {
        // While the field is empty, the level keeps its last number, and with it the file name
        // shown.
        if (level.isNew() && !index.text().empty()) level.setLevelIndex(numberIn(&index));
    });
    clip.file_path_button()->clicked.add(this, [this] { chooseFolder(); });
    clip.button_confirm()->clicked.add(this, [this] { confirm(); });
    warningClosed_->add(this, [this] {
        // The closing signal doesn't tell which field was wrong, so the checks run again to find
        // it. If another warning was closed and the fields are fine, the focus stays where it is.
        if (const std::optional<Mistake> mistake = firstMistake()) mistake->field->setFocus();
    });
}

void LevelInfoWindowMediator::showFile() {
    window_->clip().level_file_name()->setText(window_->level().fileName());
    window_->clip().level_file_path()->setText(window_->level().fileFullPath());
}

void LevelInfoWindowMediator::chooseFolder() {
    dialogs_->ask(this,
                  {FileQuestion::Kind::Folder, "Выберите каталог для создания уровня",
                   window_->level().fileFullPath()},
                  [this](const std::optional<std::string>& folder) {
                      // Without an answer the old folder stays.
                      if (folder) window_->level().setFileFullPath(*folder);
                  });
}

// The checks run from top to bottom and stop at the first failure, so the designer gets one
// warning at a time.
std::optional<LevelInfoWindowMediator::Mistake> LevelInfoWindowMediator::firstMistake() const {
    auto& clip = window_->clip();
    const EditorLevelInfo& level = window_->level();
    if (numberIn(clip.level_index()) < 1) {
        return Mistake{"Введите номер уровня!", clip.level_index()};
    }
    // This relies on the level's number following the field as it is typed. An open level is left
    // out, since its own file is expected to exist.
    if (level.isNew() && File(level.fileFullName()).exists()) {
        return Mistake{"Файл уровня с таким индексом уже существует!", clip.level_index()};
    }
    if (const int rows = numberIn(clip.level_rows_count()); rows < 1 || rows > level.maxRowCount) {
        return Mistake{
            format("Количество строк на поле должно быть больше 0 и меньше %s!", level.maxRowCount),
            clip.level_rows_count()};
    }
    if (const int columns = numberIn(clip.level_columns_count());
        columns < 1 || columns > level.maxColumnCount) {
        return Mistake{format("Количество столбцов на поле должно быть больше 0 и меньше %s!",
                              level.maxColumnCount),
                       clip.level_columns_count()};
    }
    if (numberIn(clip.level_moves_limit()) < 1) {
        return Mistake{"Укажите положительное число шагов!", clip.level_moves_limit()};
    }
    return std::nullopt;
}

void LevelInfoWindowMediator::confirm() {
    if (const std::optional<Mistake> mistake = firstMistake())
        return warn_->call({mistake->warning});
    auto& clip = window_->clip();
    EditorLevelInfo& level = window_->level();
    // Nothing is written here until all checks have passed. For an open level the size fields are
    // disabled, so this writes back the size they were filled with.
    level.setMovesLimit(numberIn(clip.level_moves_limit()));
    level.setRowCount(numberIn(clip.level_rows_count()));
    level.setColumnCount(numberIn(clip.level_columns_count()));
    // Closing comes last, because the command goes on with the values just written.
    window_->close(WindowResult::SUCCESS);
}

Ref<IWindow> ShowLevelInfoWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<LevelInfoWindowView>(ui::match3_editor_window_level_info::create(injector()),
                                     level_);
}

void ShowLevelInfoWindow::onWindowResult(const Value& result) {
    // For an open level the work is done: confirming has already set the moves, and they are not
    // saved from here.
    if (result != WindowResult::SUCCESS || !level_->isNew()) return;
    if (level_->isClone()) {
        level_->setLevelAsset(level_->getLevelAssetFromXML());
    } else {
        // The field is generated now because the size is final only after confirming.
        level_->generateField();
    }
    // The save request below names no level, so the new one has to be the current level before it
    // is sent.
    injector().get<IEditorState>()->setCurrentLevel(level_);
    injector().get<notify::NtfLevelFileOperationRequest>()->call(
        notify::LevelFileOperationType::SAVE);
    injector().get<notify::NtfLevelFileCreated>()->call(*level_);
}

}  // namespace view::match3Editor
