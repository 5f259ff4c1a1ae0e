/*
 * Answers questions about the machine from environment variables, the tables under /proc, `uname`
 * and SDL, and makes random ids. The functions keep no state of their own between calls. What
 * can't be found out comes back as a plain fallback, such as 0 or an empty list, rather than as an
 * error.
 */
#include "platform/system/machine.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <memory>
#include <sstream>

#include "platform/core/error.h"
#include "platform/system/cipher.h"
#include "platform/system/file.h"

namespace {

using SdlText = std::unique_ptr<char, void (*)(void*)>;

/// A number of kilobytes from one of the system's own tables, in megabytes: "MemTotal:  16305236
/// kB".
double megabytesIn(const std::string& table, std::string_view name) {
    try {
        const std::string text = File("/proc").at(table).readText();
        const size_t line = text.find(name);
        // The first digits after the name are the value; 16305236 kB become about 15923 MB. A
        // missing name leaves 0.
        const size_t start = line == text.npos ? text.npos : text.find_first_of("0123456789", line);
        double kilobytes = 0;
        if (start != text.npos) {
            std::from_chars(text.data() + start, text.data() + text.size(), kilobytes);
        }
        return kilobytes / 1024;
    } catch (const FileError&) {
        return 0;
    }
}

}  // namespace

std::vector<std::string> machine::preferredLanguages() {
    const auto languageOf = [](std::string locale) {
        locale.resize(std::min(locale.find_first_of(".@"), locale.size()));  // "pt_BR.UTF-8"
        std::ranges::replace(locale, '_', '-');
        return locale;
    };
    // The first variable that is set tells the locale.
    std::string own;
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        if (!locale || locale[0] == 0) continue;
        own = languageOf(locale);
        break;
    }
    // These locales name no language, and then `LANGUAGE` isn't looked at either. "C.UTF-8" has
    // already become "C" here.
    if (own == "C" || own == "POSIX") return {};

    // The languages that the player has chosen come before that of his locale.
    std::vector<std::string> languages;
    const char* chosen = std::getenv("LANGUAGE");
    // "de:en" with the locale "pt-BR" gives "de:en:pt-BR"; empty pieces, as from an unset
    // variable, are skipped.
    std::istringstream all((chosen ? chosen : "") + (":" + own));
    for (std::string each; std::getline(all, each, ':');) {
        if (!each.empty()) languages.push_back(languageOf(each));
    }
    return languages;
}

std::string machine::operatingSystem() {
    utsname system{};
    if (uname(&system) != 0) return "Linux";
    return std::string(system.sysname) + " " + system.release;
}

double machine::memoryInUse() {
    return megabytesIn("self/status", "VmRSS:");
}
double machine::totalMemory() {
    return megabytesIn("meminfo", "MemTotal:");
}

bool machine::openLink(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
    return SDL_OpenURL(address.c_str()) == 0;
}

std::string machine::clipboardText() {
    // SDL hands over memory that the caller has to give back with `SDL_free`.
    const SdlText text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void machine::setClipboardText(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

std::string machine::uniqueId() {
    constexpr std::string_view hex = "0123456789ABCDEF";
    Bytes bytes = randomBytes(16);
    // A random id says so in two places.
    bytes[6] = (bytes[6] & 0x0F) | 0x40;
    // Keeps the lower six bits and sets the upper two to 10, so the digit there is 8, 9, A or B.
    bytes[8] = (bytes[8] & 0x3F) | 0x80;
    std::string id;
    for (size_t i = 0; i < bytes.size(); ++i) {
        // The hyphens stand after 4, 6, 8 and 10 bytes: 32 digits and 4 hyphens make 36
        // characters.
        if (i == 4 || i == 6 || i == 8 || i == 10) id += '-';
        id += {hex[bytes[i] >> 4], hex[bytes[i] & 15]};
    }
    return id;
}
