#include "match3/assets/xml/games/level_files.h"

#include <fstream>
#include <sstream>

#include "datafiles/assets/xml/platform_connection_type.h"
#include "match3/assets/xml/games/energy_file.h"
#include "match3/assets/xml/games/level_file.h"
#include "match3/level/level_check.h"

namespace match3 {
namespace {

/// Lets an error tell which file it is about.
template <class Work>
auto about(const std::filesystem::path& file, Work&& work) {
    try {
        return work();
    } catch (const Error& error) {
        throw DataError(file.filename().string() + ": " + error.what());
    }
}

/// The log of a tool that has none.
class RemarkLogger final : public ILogger {
public:
    explicit RemarkLogger(LevelFiles::Remark remark) : remark_(std::move(remark)) {}
    void log(LogLevel level, const Value& message, const Args& args) override {
        if (level <= LogLevel::Warn) remark_(logText(message, args));
    }

private:
    const LevelFiles::Remark remark_;
};

}  // namespace

template <class Record, class... More>
Ref<Record> LevelFiles::readAs(const std::filesystem::path& file, std::string_view text,
                               More&&... more) const {
    const Ref<XmlElement> document = about(file, [&] {
        Ref<XmlElement> root = XmlElement::parse(text);
        if (!root) throw DataError("The file is empty");
        return root;
    });
    return root_->read<Record>(file.filename().string(), *document, std::forward<More>(more)...);
}

LevelFiles::LevelFiles(std::filesystem::path folder, Remark remark) : folder_(std::move(folder)) {
    if (remark) injector_->map<ILogger>().toOwned(make<RemarkLogger>(std::move(remark)));
    using assets::PlatformConnectionType;
    injector_->map<PlatformConnectionType>().toValue(PlatformConnectionType::DESKTOP);
    const std::filesystem::path energy = folder_ / "energy.xml";
    const std::filesystem::path patterns = folder_ / "generator_patterns.xml";
    energy_ = readAs<EnergyFile>(energy, textOf(energy))->energy();
    patterns_ = readAs<GeneratorPatternAssetList>(patterns, textOf(patterns));
}

std::filesystem::path LevelFiles::fileOf(int index) const {
    return folder_ / "levels_10" / format("level_%4:0d.xml", index);
}

std::string LevelFiles::textOf(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) {
        throw DataError(format("Ошибка при загрузке уровня %s: %s", file.string(),
                               std::generic_category().message(errno)));
    }
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

Ref<LevelAsset> LevelFiles::load(const std::filesystem::path& file,
                                 std::optional<int> patternID) const {
    return read(file, textOf(file), patternID);
}

Ref<LevelAsset> LevelFiles::loadWith(const std::filesystem::path& file,
                                     const GeneratorPatternAsset& pattern) const {
    Ref<LevelAsset> level = readAs<LevelFile>(file, textOf(file), file.stem().string())->level();
    level->energy = energy_;
    level->generator = pattern;
    about(file, [&] { checkGenerator(*level, format("GeneratorPattern %s", pattern.id)); });
    return level;
}

Ref<LevelAsset> LevelFiles::read(const std::filesystem::path& file, std::string_view text,
                                 std::optional<int> patternID) const {
    Ref<LevelAsset> level = readAs<LevelFile>(file, text, file.stem().string())->level();
    level->energy = energy_;
    const auto choose = [&](int id) {
        about(file, [&] {
            level->generator = patterns_->getPatternByID(id);
            checkGenerator(*level, format("GeneratorPattern %s", id));
        });
    };
    // The higher ranks are met only by players who have lost often, so each is tried here.
    for (const LevelGeneratorPatternAsset& each : level->generatorPatterns) choose(each.id);
    if (!patternID && !level->generatorPatterns.empty()) patternID = level->getPattern(0).id;
    if (patternID) choose(*patternID);
    return level;
}

}  // namespace match3
