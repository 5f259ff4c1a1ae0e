#pragma once

#include <map>

#include "platform/display/compressed_picture.h"
#include "platform/system/file.h"
#include "services/config/embeded_storage.h"

/// What is installed on a phone and not on a desktop: the same atlases, compressed, in folders of
/// their own. Each is made when it is asked for.
class PhoneFiles final : public config::IEmbededStorage {
public:
    std::vector<std::string> getNames() const override { return {}; }
    bool hasAsset(const std::string& path) const override {
        return path == PACKED || (path != onDesktop(path) && installed(path).exists());
    }
    std::span<const uint8_t> getAsset(const std::string& path) const override {
        Bytes& file = made_[path];
        if (file.empty()) file = make(path);
        return file;
    }

private:
    /// Of the loose pictures none is packed.
    static constexpr const char* PACKED = "asseets/images_etc1/1x/images.xml";

    static std::string onDesktop(std::string path) {
        for (const auto& [phone, desktop] : {std::pair<std::string, std::string>{"_etc1", "_rgba"},
                                             {"_android", ""},
                                             {".atf", ".png"}}) {
            const size_t place = path.find(phone);
            if (place != path.npos) path.replace(place, phone.size(), desktop);
        }
        return path;
    }
    static File installed(const std::string& path) {
        return File(File::installation().path() + "/" + onDesktop(path));
    }
    static Bytes make(const std::string& path) {
        constexpr std::string_view nothing = "<images/>";
        if (path == PACKED) return Bytes(nothing.begin(), nothing.end());
        const Bytes file = installed(path).read();
        return path.ends_with(".atf") ? compress(Picture::decode(file, path)) : file;
    }

    mutable std::map<std::string, Bytes> made_;
};
