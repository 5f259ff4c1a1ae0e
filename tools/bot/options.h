#pragma once

#include <span>

#include "match3/assets/xml/games/level_files.h"
#include "match3/bot/bot_parameters.h"

/// What the command line asks for.
struct Options {
    /// Anything that it doesn't understand is an error.
    Options(std::span<char* const> arguments, const match3::LevelFiles& files);

    static const char* const usage;

    match3::BotRequestParameters request;
    /// How many processes play at a time.
    int jobs;
    /// Where the files with all games go; empty for none.
    std::filesystem::path statistics;
};
