#include "services/model/settings/local_settings.h"

#include "utils/errors.h"

namespace model::settings {
namespace {

class SessionSettings final : public ILocalSettings, public SettingsFromObject {};

std::string storeName(const Inject& in) {
    if (!in.consumer()) throw IllegalOperationError("Settings belong to a class");
    return in.consumer()->qualifiedName() + "$";
}

}  // namespace

LocalSettings::LocalSettings(Settings::Kind kind, const std::string& name, Ref<ILogger> logger)
    : name_(name), store_(Settings::open(kind, name)), logger_(std::move(logger)) {}

Value LocalSettings::read(const std::string& key) const {
    const Bytes* bytes = store_->read(key);
    return bytes ? Value(textOf(*bytes)) : Value();
}

void LocalSettings::write(const std::string& key, const Value& value) {
    const std::string text = value.isNone() ? std::string() : value.toText();
    if (value.isNone() || (logger_ && text.empty())) {
        store_->remove(key);
        if (logger_) logger_->info("Значение {0}{1} удалено", {name_, key});
        return;
    }
    store_->write(key, Bytes(text.begin(), text.end()));
    if (logger_) logger_->info("Значение {0}{1} изменено", {name_, key});
}

Ref<Object> LocalSettingsProvider::apply(const Inject& in) {
    const auto kind = secure_ ? Settings::Kind::Secure : Settings::Kind::Plain;
    Ref<ILogger> logger;
    if (secure_) logger = in.injector().get<ILogger>({}, classOf<LocalSettings>());
    return make<LocalSettings>(kind, storeName(in), logger);
}

Ref<Object> SessionSettingsProvider::apply(const Inject& in) {
    Ref<ILocalSettings>& store = stores_[in.consumer()];
    if (!store) store = make<SessionSettings>();
    return store;
}

}  // namespace model::settings
