/*
 * Picks the language at the start, from the stored choice or else from the device, and falls back
 * to the first of the list for an unknown name. Every pick ends in setLanguage, which tells
 * listeners and stores the name.
 */
#include "datafiles/model/text/locale.h"

#include <algorithm>

namespace model::text {

void LocaleImpl::init() {
    logUnreadLanguages();
    const std::optional<std::string> chosen = device_->readLanguage();
    const std::string locale = device_->interfaceLocale();
    // A stored name is taken whole, but a device locale is cut at its first separator: "pt-BR"
    // becomes "pt", and "en" stays as it is.
    select(chosen ? *chosen : locale.substr(0, locale.find_first_of("-_.")));
}

void LocaleImpl::select(std::string_view name) {
    const auto found = std::ranges::find(languages_, name, &Language::name);
    setLanguage(found == languages_.end() ? languages_.front() : *found);
}

void LocaleImpl::setLanguage(Language* language) {
    // This comes before the notice, so listeners that ask for the name or plural form get those of
    // the new language.
    language_ = language;
    notify("language", language);
    device_->writeLanguage(language->name());
}

void LocaleImpl::logUnreadLanguages() const {
    if (!logger_) return;
    const std::vector<std::string> read = device_->preferredLanguages();
    for (Language* each : languages_) {
        const auto begins = [&](const std::string& tag) { return tag.starts_with(each->name()); };
        if (std::ranges::any_of(read, begins)) continue;
        logger_->debug("Language {0} not found in supported languages list: {1}",
                       {each, Value::makeList({read.begin(), read.end()})});
    }
}

const PropertyTable* LocaleImpl::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&LocaleImpl::language>("language").add<&LocaleImpl::name>("name");
    return &table;
}

}  // namespace model::text
