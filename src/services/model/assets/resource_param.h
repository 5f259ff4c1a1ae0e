#pragma once

#include <optional>
#include <string>

#include "utils/enum.h"
#include "utils/package.h"

namespace model {

/// What the data of a resource is turned into. Each kind has a handle of its own, see
/// `services/model/assets/resource_item.h`.
class ResourceType final : public Enum<ResourceType> {
public:
    static Constant RAW, IMAGE, LAYOUT_UI, XML_STORAGE, SOUND, JSON_RESOURCE, NATIVE_PATH;
    using Enum::Enum;
};
inline ResourceType::Constant ResourceType::RAW = define("raw");
inline ResourceType::Constant ResourceType::IMAGE = define("image");
inline ResourceType::Constant ResourceType::LAYOUT_UI = define("layout");
inline ResourceType::Constant ResourceType::XML_STORAGE = define("xml_storage");
inline ResourceType::Constant ResourceType::SOUND = define("sound");
inline ResourceType::Constant ResourceType::JSON_RESOURCE = define("json");
inline ResourceType::Constant ResourceType::NATIVE_PATH = define("nativePath");

/// Asks for one resource. It never changes: each builder gives a copy.
///
///     assets.xmlDataFile("video.xml").type(ResourceType::XML_STORAGE).asOptional()
class ResourceParam {
public:
    ResourceParam(std::string url, ResourceType* type);

    /// The path below the resource root, "asseets/data/quests.xml", or a whole address.
    const std::string& url() const { return url_; }
    ResourceType* type() const { return type_; }
    /// The name by which groups and caches give it back; the url unless said otherwise.
    const std::string& alias() const { return alias_; }
    /// A missing file is no error.
    bool optional() const { return optional_; }
    /// It lets all others go first, and the clouds don't wait for it.
    bool background() const { return background_; }
    /// It is loaded anew even if somebody has it already.
    bool noCached() const { return noCached_; }
    /// The costly rest of its loading waits for a turn of its own.
    bool competeInNextFrame() const { return competeInNextFrame_; }

    ResourceParam withAlias(std::string name) const;
    ResourceParam asOptional() const { return with(&ResourceParam::optional_); }
    ResourceParam asBackground() const { return with(&ResourceParam::background_); }
    ResourceParam withNoCache() const { return with(&ResourceParam::noCached_); }
    ResourceParam inNextFrame() const { return with(&ResourceParam::competeInNextFrame_); }

private:
    ResourceParam with(bool ResourceParam::*flag) const;

    std::string url_;
    ResourceType* type_;
    std::string alias_;
    bool optional_ = false;
    bool background_ = false;
    bool noCached_ = false;
    bool competeInNextFrame_ = false;
};
using IResourceParam = ResourceParam;

/// The path of a resource whose kind isn't chosen yet.
struct AssetsResource {
    std::string url;

    ResourceParam type(ResourceType* kind) const { return {url, kind}; }
};
using IAssetsResource = AssetsResource;

/// Where a resource is loaded from.
class AssetUrl {
public:
    AssetUrl(const std::string& root, std::string url, bool noCache = false);

    const std::string& url() const { return url_; }
    /// Whether it stands for itself, without the root: "https://…", "//…".
    bool extended() const { return extended_; }
    /// The whole address. One that mustn't come out of a cache ends in a random number.
    const std::string& fullUrl() const { return fullUrl_; }
    /// The folder and kind by which addresses are summed up: "ui_panel_png", "icons_png".
    std::optional<std::string> resourceGroup() const;

private:
    std::string url_;
    bool extended_;
    std::string fullUrl_;
};

}  // namespace model
