#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/model/text/locale.h"
#include "utils/workflow/suspended.h"

namespace model::text {

/// Fetches the game's data files.
class IDataFiles : public virtual Object {
public:
    /// Hands over the content of a file below the data folder, or null when there is none, unless
    /// the returned handle was released or `owner` has ended.
    virtual Ref<ISuspended> load(Object* owner, const std::string& path,
                                 std::function<void(const std::string* content)> done) = 0;
};

/// One text of a library: <key name="text:button:close">Close</key>.
class KeyAsset final : public assets::AssetItem {
public:
    KeyAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string& value() const { return value_; }

private:
    std::string value_;
};

class KeyAssetsList final : public assets::AssetStorage<KeyAsset> {
public:
    KeyAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "key") {}
};

/// The texts of one module in the player's language. Another language is loaded behind the scenes;
/// the old texts serve until it is there.
class TextLibrary final : public virtual Object {
public:
    /// `path` has a "%s" for the language: "text/%s/ui.xml". `ready` is released as soon as the
    /// first file was read or found missing.
    TextLibrary(Ref<ILocale> locale, Ref<IDataFiles> files, Ref<assets::AssetEnvironmentRoot> root,
                std::string path, Ref<ISuspended> ready);
    void init() override;

    bool hasKey(std::string_view key) const { return keys_ && keys_->hasAsset(key); }
    /// A missing key is an error.
    const std::string& getValue(std::string_view key) const;

    /// There are other texts now, or none.
    Signal<> changed;

private:
    void load();
    void take(const std::string& path, const std::string* content);

    Ref<ILocale> locale_;
    Ref<IDataFiles> files_;
    Ref<assets::AssetEnvironmentRoot> root_;
    std::string path_;
    Ref<ISuspended> ready_;
    Ref<ISuspended> loading_ = NoSuspended::INSTANCE;
    int loads_ = 0;
    Ref<KeyAssetsList> keys_;
};
using ITextLibrary = TextLibrary;

}  // namespace model::text
