#pragma once

#include <string>
#include <vector>

/// What the program asks of the machine that it runs on.
namespace machine {

/// The player's languages, the dearest first: "pt-BR", "en". Empty when the system doesn't say.
std::vector<std::string> preferredLanguages();

/// "Linux 6.1.0"
std::string operatingSystem();

/// In megabytes; 0 when it can't be told.
double memoryInUse();
double totalMemory();

/// Shows a web page in the player's browser. Anything but an http or https address is refused.
bool openLink(const std::string& address);

std::string clipboardText();
void setClipboardText(const std::string& text);

/// 36 characters that nobody else has and nobody can guess: "6F9619FF-8B86-4D11-B42D-00C04FC964FF".
std::string uniqueId();

}  // namespace machine
