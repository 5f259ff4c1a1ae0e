#pragma once

#include <string>
#include <unordered_map>

#include "services/model/dataStorage/data_storage.h"
#include "services/model/settings/settings_io.h"

namespace model::variables {

/// What a module remembers about the player. Each has a group of its own in the table of variables,
/// so it follows the player to other devices.
///
///     level_(in.named("quest"))  // Ref<IVariables>
///
/// Numbers are read as far as a text is one: "12 apples" is 12.
class Variables final : public settings::ISettingsIO {
public:
    Variables(dataStorage::DataProxy& proxy, std::string group)
        : proxy_(&proxy), group_(std::move(group)) {}
    void init() override;

    Value read(const std::string& name) const override;
    int readInt(const std::string& name) const override;
    double readFloat(const std::string& name) const override;
    void write(const std::string& name, const Value& value) override;

    /// Store the default when there is no value yet.
    std::string readOrWriteString(const std::string& name, const std::string& byDefault) {
        return readString(orWrite(name, byDefault));
    }
    int readOrWriteInt(const std::string& name, int byDefault) {
        return readInt(orWrite(name, byDefault));
    }
    double readOrWriteFloat(const std::string& name, double byDefault) {
        return readFloat(orWrite(name, byDefault));
    }
    bool readOrWriteBool(const std::string& name, bool byDefault) {
        return readBool(orWrite(name, byDefault));
    }

    std::string toString() const override { return "Variables(" + group_ + ")"; }

protected:
    [[noreturn]] void fail(const std::string& name) const override;

private:
    using Row = dataStorage::UserVariablesRecord;

    const std::string& orWrite(const std::string& name, const Value& byDefault);
    void take(const Ref<Row>& row);
    void lose(const Ref<Row>& row);

    const Ref<dataStorage::DataProxy> proxy_;
    const std::string group_;
    std::unordered_map<std::string, Ref<Row>> rows_;
};
using IVariables = Variables;

/// Everybody who asks for a group gets the same object, from the first request on:
///
///     map<IVariables>("quest").toProvider(make<VariablesProvider>("quest"));
class VariablesProvider final : public IProvider {
public:
    explicit VariablesProvider(std::string group) : group_(std::move(group)) {}

    /// Maps a group under its own name.
    static void mapToInjector(Injector& injector, const std::string& group) {
        injector.map<IVariables>(group).toProvider(make<VariablesProvider>(group));
    }

    Ref<Object> apply(const Inject& in) override;
    void dispose() override;

private:
    const std::string group_;
    Ref<Variables> variables_;
};

}  // namespace model::variables
