/*
 * Loads, creates or saves the file of generator patterns in a folder that is remembered in the
 * settings. execute picks the way by type; loading is split into load, which starts the read, and
 * take, which parses what has arrived. Loading and creating both end in finishLoading if they
 * succeed. file() is built from the folder that the patterns hold at that moment, so
 * setFileFullPath has to come before a read or a write.
 */
#include "editor/controller/game/editor/generatorPatterns/apply_generator_patterns_file_operation.h"

#include <filesystem>

namespace controller {
namespace {

constexpr const char* PATTERNS_FOLDER_KEY = "generator_patterns_file_path";

bool holdsPatterns(const std::filesystem::path& folder) {
    std::error_code unknown;
    // The overload with an error code doesn't throw: a folder that can't be examined counts as one
    // without patterns.
    return exists(folder / view::match3Editor::EditorGeneratorPatternsInfo::fileName, unknown);
}

}  // namespace

ApplyGeneratorPatternsFileOperation::ApplyGeneratorPatternsFileOperation(Inject in)
    : type_(in.value<Type>()),
      patterns_(in),
      settings_(in),
      dialogs_(in),
      logger_(in),
      loaded_(in),
      result_(in),
      warn_(in) {}

void ApplyGeneratorPatternsFileOperation::execute() {
    switch (type_) {
        case Type::LOAD_PREVIOUS:
            return loadPrevious();
        case Type::LOAD_OR_CREATE:
            return askForFolder();
        case Type::SAVE:
            return result_->call(write(patterns_->getXMLString()) ? Result::SAVED
                                                                  : Result::SAVE_ERROR);
    }
}

void ApplyGeneratorPatternsFileOperation::loadPrevious() {
    const std::string folder = settings_->readStringDef(PATTERNS_FOLDER_KEY, "");
    // An empty folder has to be ruled out by itself, as the bare file name would be looked for in
    // the working directory. If there is nothing to load, this ends without a result or a warning.
    if (folder.empty() || !holdsPatterns(folder)) return;
    patterns_->setFileFullPath(folder);
    load();
}

void ApplyGeneratorPatternsFileOperation::askForFolder() {
    const FileQuestion question{
        .title = "Укажите каталог (для загрузки или создания файла) с шаблонами генерации",
        .folder = view::match3Editor::shippedBoardDataFolder()};
    dialogs_->ask(patterns_.get(), question, [self = Ref(this)](const auto& folder) {
        if (!folder) return self->result_->call(Result::LOAD_CANCAL);
        self->loadOrCreate(*folder);
    });
}

void ApplyGeneratorPatternsFileOperation::loadOrCreate(const std::string& folder) {
    // Remembered before the file is read or written, so the choice is kept even if that fails.
    settings_->writeString(PATTERNS_FOLDER_KEY, folder);
    patterns_->setFileFullPath(folder);
    if (holdsPatterns(folder)) return load();

    // The same text is written and then loaded, so the patterns in memory agree with the new file.
    // If the write fails, nothing is loaded, and write has already shown the warning.
    const std::string empty = patterns_->getRootXML()->toString();
    if (!write(empty)) return result_->call(Result::LOAD_ERROR);
    patterns_->loadFromXMLString(empty);
    finishLoading(Result::CREATED);
}

void ApplyGeneratorPatternsFileOperation::load() {
    logger_->debug("Старт контроллера. Загрузка шаблонов генерации: {0}", {patterns_->fileName});
    // Catches what goes wrong when the read is started. Later failures travel in the future and
    // come out in take.
    try {
        file().read(patterns_.get(), [self = Ref(this), folder = patterns_->fileFullPath()](
                                         std::future<Bytes> content) {
            // With another folder chosen meanwhile, these patterns would be saved over that one's.
            if (folder == self->patterns_->fileFullPath()) self->take(std::move(content));
        });
    } catch (const FileError& error) {
        failToLoad(error);
    }
}

void ApplyGeneratorPatternsFileOperation::take(std::future<Bytes> content) {
    try {
        // Throws here if the read has failed, inside the same try as the parsing, so both can end
        // in failToLoad.
        const Bytes bytes = content.get();
        logger_->debug("Контроллер загружен");
        patterns_->loadFromXMLString(std::string(bytes.begin(), bytes.end()));
    } catch (const Error& error) {
        return failToLoad(error);
    }
    logger_->debug("Контроллер выгружен");
    finishLoading(Result::LOAD_COMPLETE);
}

bool ApplyGeneratorPatternsFileOperation::write(const std::string& text) {
    try {
        file().write(text);
        return true;
    } catch (const FileError& error) {
        warn_->call({format("Ошибка при сохранении шаблонов генерации %s: %s",
                            patterns_->fileFullName(), error.what())});
        return false;
    }
}

// Takes the common base class, because load and take catch different types of error.
void ApplyGeneratorPatternsFileOperation::failToLoad(const std::exception& error) {
    result_->call(Result::LOAD_ERROR);
    warn_->call({format("Ошибка при загрузке шаблонов генерации %s: %s", patterns_->fileFullName(),
                        error.what())});
}

void ApplyGeneratorPatternsFileOperation::finishLoading(Result result) {
    // The patterns are announced before the result, so whoever waits for the result comes after
    // the listeners that take the patterns over.
    loaded_->call(*patterns_);
    result_->call(result);
}

File ApplyGeneratorPatternsFileOperation::file() const {
    return File(patterns_->fileFullPath()).at(patterns_->fileName);
}

}  // namespace controller
