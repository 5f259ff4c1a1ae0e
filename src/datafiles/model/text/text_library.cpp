/*
 * Loads the file of texts for the current language and answers lookups by key from it. A change of
 * the language starts another load, whose content goes to take: there the old keys are dropped,
 * the new file is read, ready_ is released and listeners are told, in this order. Until then
 * lookups still get the old texts.
 */
#include "datafiles/model/text/text_library.h"

#include "utils/text/format.h"

namespace model::text {
namespace {

std::string withPlainLineEnds(std::string text) {
    // Only the carriage return is erased and the search goes on from the same place: "a\r\nb"
    // becomes "a\nb".
    size_t at = 0;
    while ((at = text.find("\r\n", at)) != std::string::npos) text.erase(at, 1);
    return text;
}

Ref<XmlElement> parse(const std::string& path, const std::string& content) {
    try {
        return XmlElement::parse(content);
    } catch (const Error& error) {
        throw DataError(path + ": " + error.message());
    }
}

}  // namespace

KeyAsset::KeyAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element), value_(withPlainLineEnds(getValue())) {}

TextLibrary::TextLibrary(Ref<ILocale> locale, Ref<IDataFiles> files,
                         Ref<assets::AssetEnvironmentRoot> root, std::string path,
                         Ref<ISuspended> ready)
    : locale_(std::move(locale)),
      files_(std::move(files)),
      root_(std::move(root)),
      path_(std::move(path)),
      ready_(std::move(ready)) {}

void TextLibrary::init() {
    locale_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property == "language") load();
        });
    load();
}

const std::string& TextLibrary::getValue(std::string_view key) const {
    static const std::string none;
    return keys_ ? keys_->getAsset(key)->value() : none;
}

void TextLibrary::load() {
    loading_->release();
    const std::string path = format(path_, locale_->name());
    // Each load carries its own number: once loads_ is 2, an answer that carries 1 is dropped.
    loading_ = files_->load(this, path, [this, path, load = ++loads_](const std::string* content) {
        // Only the language chosen last counts.
        if (load == loads_) take(path, content);
    });
}

void TextLibrary::take(const std::string& path, const std::string* content) {
    // Emptied first, so a missing or unreadable file leaves no texts rather than those of the
    // former language.
    keys_ = nullptr;
    uncaught::guard([&] {
        const Ref<XmlElement> document = content ? parse(path, *content) : nullptr;
        if (document) keys_ = root_->read<KeyAssetsList>(path, *document);
    });
    // The exchange leaves null behind, so loads after the first release nothing.
    if (const Ref<ISuspended> ready = std::exchange(ready_, nullptr)) ready->release();
    changed.dispatch();
}

}  // namespace model::text
