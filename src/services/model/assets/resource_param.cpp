/*
 * Describes what to load and where it is. ResourceParam is changed by copying, so settings can be
 * chained without touching the original; AssetUrl completes the address and derives a group name
 * from it.
 */
#include "services/model/assets/resource_param.h"

#include <cmath>
#include <regex>

#include "platform/core/random.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace model {
namespace {

// Zero still gives one digit because the loop tests at the end; 100 is 3 * 31 + 7 and gives 37.
std::string toBase31(uint32_t number) {
    std::string text;
    do {
        text.insert(text.begin(), "0123456789abcdefghijklmnopqrstu"[number % 31]);
        number /= 31;
    } while (number > 0);
    return text;
}

}  // namespace

ResourceParam::ResourceParam(std::string url, ResourceType* type)
    : url_(std::move(url)), type_(type), alias_(url_) {
    if (url_ == "null") throw IllegalOperationError("Url us null");
}

ResourceParam ResourceParam::withAlias(std::string name) const {
    ResourceParam copy = *this;
    copy.alias_ = std::move(name);
    return copy;
}

ResourceParam ResourceParam::with(bool ResourceParam::*flag) const {
    ResourceParam copy = *this;
    copy.*flag = true;
    return copy;
}

AssetUrl::AssetUrl(const std::string& root, std::string url, bool noCache) : url_(std::move(url)) {
    static const std::regex scheme(R"(^\w{0,5}:?//)");
    extended_ = std::regex_search(url_, scheme);
    fullUrl_ = extended_ ? url_ : root + url_;
    // A random ending keeps caches from answering: the number 100 would append ?=37.
    if (noCache) {
        fullUrl_ +=
            "?=" + toBase31(static_cast<uint32_t>(std::ceil(Random::shared().next() * UINT32_MAX)));
    }
}

std::optional<std::string> AssetUrl::resourceGroup() const {
    static const std::regex folderAndPrefix(R"(^(\w+)/([^_]+)_.*\.(\w+)$)");
    static const std::regex folder(R"(^(\w+).*\.(\w+)$)");
    std::smatch parts;
    // Tried first, as the wider pattern below matches these too: images/card_gold.png gives
    // images_card_png, while sounds/click.mp3 falls through and gives sounds_mp3.
    if (std::regex_search(url_, parts, folderAndPrefix)) {
        return format("%s_%s_%s", parts.str(1), parts.str(2), parts.str(3));
    }
    if (std::regex_search(url_, parts, folder)) return format("%s_%s", parts.str(1), parts.str(2));
    return {};
}

}  // namespace model
