/*
 * Carries out the editor's operations on level files and reads the content of a level.
 * ApplyLevelFileOperation maps each operation to a step that tells whether it was done; ask and
 * inLevelFolder put a dialog before the step where a path is needed, and finish runs it and sends
 * the result. Opening a level only makes it current and remembers its number. The content is read
 * by LoadLevelAsset, which signals completion after a failure too.
 */
#include "editor/controller/game/editor/level_file_operations.h"

#include <filesystem>

#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "platform/system/file.h"

namespace controller {
namespace {

using view::match3Editor::EditorLevelInfo;
using view::match3Editor::LevelFilesInfo;

const std::string LEVEL_FOLDER_KEY = "level_file_path";
const std::string LAST_LEVEL_KEY = "last_open_level_index";

/// "level_0047.xml" for "47".
std::string fileMeantBy(const std::string& typed) {
    // Only a number above 0 is turned into a file name; any other text is kept as it was typed.
    const int number = view::match3Editor::wholeNumberIn(typed);
    return number > 0 ? make<model::gameLevels::LevelId>(number)->fileName() : typed;
}

}  // namespace

ApplyLevelFileOperation::ApplyLevelFileOperation(Inject in)
    : injector_(in.injector()),
      operation_(in.value<Operation>()),
      settings_(in),
      state_(in),
      dialogs_(in),
      warn_(in) {}

void ApplyLevelFileOperation::execute() {
    const std::string toList = "Укажите каталог с файлами уровней:";
    switch (operation_) {
        case Operation::OPEN:
            return ask({.kind = FileQuestion::Kind::File,
                        .title = "Выберите уровень:",
                        .folder = levelFolder(),
                        .ending = ".xml",
                        .fullName = fileMeantBy},
                       [this](const std::string& file) { return open(file); });
        case Operation::OPEN_LAST:
            // Asks nothing: openLast makes do with the remembered folder, or the shipped one if
            // there is none.
            return finish([this] { return openLast(); });
        case Operation::OPEN_NEXT:
        case Operation::OPEN_PREVIOUS:
            return inLevelFolder(toList, [this](const std::string& at) { return openBeside(at); });
        case Operation::CREATE:
        case Operation::CLONE:
            return inLevelFolder("Выберите каталог для создания уровня",
                                 [this](const std::string& at) { return create(at); });
        case Operation::SAVE:
            return finish([this] { return save(); });
        case Operation::LOAD_LEVELS_FILE_LIST:
            return inLevelFolder(toList, [this](const std::string& at) {
                // Kept in a member because finish sends it along with the result after the step
                // has returned.
                listing_ = make<LevelFilesInfo>(at);
                return true;
            });
    }
}

// ---- The operations.

bool ApplyLevelFileOperation::openLast() {
    if (!settings_->hasKey(LAST_LEVEL_KEY)) return false;
    const auto level = make<LevelId>(settings_->readInt(LAST_LEVEL_KEY), levelFolder());
    // The file may have gone since the number was stored. That ends in a cancel without a warning.
    if (!File(level->fileFullName()).exists()) return false;
    makeCurrent(level);
    return true;
}

bool ApplyLevelFileOperation::open(const std::string& file) {
    const std::filesystem::path path(file);
    // The folder is remembered even if the file turns out not to be a level, so the next dialog
    // opens there again.
    settings_->writeString(LEVEL_FOLDER_KEY, path.parent_path().string());
    const int number = view::match3Editor::levelNumberOf(path.filename());
    // Number 0 stands for a file name that isn't that of a level.
    if (number == 0) {
        warn_->call({"Выбран не файл уровня!"});
        return false;
    }
    makeCurrent(make<LevelId>(number, path.parent_path()));
    return true;
}

bool ApplyLevelFileOperation::openBeside(const std::string& folder) {
    const auto files = make<LevelFilesInfo>(folder);
    const LevelId& current = *state_->currentLevel()->levelId();
    const Ref<LevelId> level = operation_ == Operation::OPEN_NEXT
                                   ? files->getNextLevel(current)
                                   : files->getPreviousLevel(current);
    // There is no level if the current one has no neighbour on that side. The current level then
    // stays, and the result is a cancel.
    if (level) makeCurrent(level);
    return level != nullptr;
}

bool ApplyLevelFileOperation::create(const std::string& folder) {
    // Takes the lowest free number, counting from 1: in a folder with levels 1, 2 and 4 the new
    // one gets 3.
    auto free = make<LevelId>(1, folder);
    while (File(free->fileFullName()).exists()) free = make<LevelId>(free->index() + 1, folder);
    const auto level = injector_.create<EditorLevelInfo>(free);
    if (operation_ == Operation::CLONE) {
        // Has to come before the copy, which is made from the current level info that this call
        // updates.
        state_->updateCurrentLevelInfo();
        level->loadFromString(state_->currentLevel()->getLevelXMLString());
    }
    // The window may give it another number, or be closed: the listener ends with the level.
    injector_.get<notify::NtfLevelFileCreated>()->addOnce(
        level.get(), [settings = settings_](EditorLevelInfo& made) {
            settings->writeInt(LAST_LEVEL_KEY, made.levelId()->index());
        });
    injector_.get<notify::NtfRequestLevelInfoWindow>()->call(*level);
    // Success means that the level was made and the window requested. This step writes no file.
    return true;
}

bool ApplyLevelFileOperation::save() {
    const EditorLevelInfo& level = *state_->currentLevel();
    try {
        File(level.fileFullName()).write(level.fileText());
    } catch (const FileError&) {
        // The state learns of the failure first; the error is then thrown on so that finish can
        // warn and send a cancel. onSave is reached only after a complete write.
        state_->onSaveFailed();
        throw;
    }
    state_->onSave();
    return true;
}

void ApplyLevelFileOperation::makeCurrent(const Ref<LevelId>& level) {
    // The number that openLast looks for in the next session or call.
    settings_->writeInt(LAST_LEVEL_KEY, level->index());
    state_->setCurrentLevel(injector_.create<EditorLevelInfo>(level));
}

// ---- How operations are carried out.

std::string ApplyLevelFileOperation::levelFolder() const {
    return settings_->readStringDef(LEVEL_FOLDER_KEY, view::match3Editor::shippedLevelsFolder());
}

void ApplyLevelFileOperation::inLevelFolder(const std::string& title, Step step) {
    // With a known folder the step runs within this call, so capturing by reference is enough. The
    // dialog below may answer later and therefore gets a copy of the step.
    if (settings_->hasKey(LEVEL_FOLDER_KEY)) return finish([&] { return step(levelFolder()); });
    ask({FileQuestion::Kind::Folder, title, levelFolder()},
        [this, step](const std::string& folder) {
            // Stored before the step runs, so the question isn't repeated even if the step fails.
            settings_->writeString(LEVEL_FOLDER_KEY, folder);
            return step(folder);
        });
}

void ApplyLevelFileOperation::ask(const FileQuestion& question, Step step) {
    // The steps capture a bare pointer to the command. The reference held by this callback keeps
    // the command alive until they have run.
    dialogs_->ask(state_.get(), question,
                  [self = Ref(this), step](const std::optional<std::string>& path) {
                      // Without a path the step isn't called, and the false value makes the result
                      // a cancel.
                      self->finish([&] { return path && step(*path); });
                  });
}

void ApplyLevelFileOperation::finish(const std::function<bool()>& step) {
    using Result = notify::FileOperationResultType;
    // Starts as a cancel, so a step that returns false and one that throws a FileError end alike,
    // except that the error also brings a warning.
    Result result = Result::CANCEL;
    try {
        if (step()) result = Result::SUCCESS;
    } catch (const FileError& error) {
        const char* what =
            operation_ == Operation::SAVE ? "Уровень не сохранён" : "Каталог не прочитан";
        warn_->call({format("%s: %s", what, error.message())});
    }
    // The listing is null unless this operation was to list the level files.
    injector_.get<notify::NtfLevelFileOperationResult>()->call(result, listing_.get());
}

// ---- Reading.

void LoadLevelAsset::execute() {
    logger_->debug("Старт контроллера. Загрузка уровня: {0}", {level_->fileName()});
    try {
        File(level_->fileFullName())
            .read(complete_.get(), [self = Ref(this)](std::future<Bytes> bytes) {
                // The future is opened inside finish, so the failure of a read meets the same
                // handler as a file that can't be parsed.
                self->finish([&] { return std::string(textOf(bytes.get())); });
            });
    } catch (const FileError& error) {
        // Passes an error from starting the read along the same way as a later one, so that there
        // is one place for the message. The return type is spelled out because a body that only
        // throws would be taken as void.
        finish([&]() -> std::string { throw error; });
    }
}

// Gets a function and not the text, so that whatever reading throws is thrown inside this try.
void LoadLevelAsset::finish(const std::function<std::string()>& read) {
    try {
        level_->readFile(read());
    } catch (const Error& error) {
        const std::string message =
            format("Ошибка при загрузке уровня %s: %s", level_->fileFullName(), error.message());
        logger_->warn("{0}", {message});
        warn_->call({message});
    }
    // Sent after a failure as well, so whoever waits for the level isn't left waiting.
    complete_->call(*level_);
}

}  // namespace controller
