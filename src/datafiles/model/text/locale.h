#pragma once

#include <optional>
#include <string>
#include <vector>

#include "datafiles/model/text/language.h"
#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "utils/binding/notify_property_changed.h"

namespace model::text {

/// What the device knows of the player's language.
class ILocaleDevice : public virtual Object {
public:
    /// The languages that the player reads, the best first: "pt-BR", "en".
    virtual std::vector<std::string> preferredLanguages() const = 0;
    /// The language of the device's own texts.
    virtual std::string interfaceLocale() const = 0;

    /// The choice that was stored last.
    virtual std::optional<std::string> readLanguage() const = 0;
    virtual void writeLanguage(const std::string& name) = 0;
};

/// The language in which the player reads the game. It is the one chosen last, or at the first
/// start that of the device.
class LocaleImpl final : public ObservableObject {
public:
    explicit LocaleImpl(Inject in, std::vector<Language*> languages = Language::getList())
        : device_(in), logger_(in.optional()), languages_(std::move(languages)) {}
    void init() override;

    const std::vector<Language*>& languages() const { return languages_; }
    Language* language() const { return language_; }
    /// Tells "language" and stores the choice, also when the language is the same: so all texts can
    /// be loaded anew.
    void setLanguage(Language* language);

    const std::string& name() const { return language_->name(); }
    int pluralFormsNum() const { return language_->pluralFormsNum; }
    int getPluralForm(int n) const { return language_->getPluralForm(n); }

    const PropertyTable* properties() const override;

private:
    void select(std::string_view name);
    void logUnreadLanguages() const;

    Ref<ILocaleDevice> device_;
    Ref<ILogger> logger_;
    std::vector<Language*> languages_;
    Language* language_ = nullptr;
};
using ILocale = LocaleImpl;

}  // namespace model::text
