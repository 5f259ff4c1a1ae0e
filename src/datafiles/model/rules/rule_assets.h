#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/model/rules/rule.h"

namespace model::rules {

/// One condition of a data file: <Rule type="flagActive">…</Rule>. Each type has a class of its
/// own.
class RuleAsset : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    /// Whether the rule holds now.
    virtual bool check(Injector& injector) const = 0;
    /// The rule as a trigger.
    virtual Ref<Rule> createRuleInstance(Injector& injector) const = 0;
};

/// The types of rules. Each module adds those that look at it, before any data file is read:
///
///     rules::Type::add<FlagActiveAsset>("flagActive");
class Type final : public Enum<Type> {
public:
    using Read = Ref<RuleAsset> (*)(assets::IAssetsContainer& container, XmlElement& element);

    Type(std::string name, Read read) : Enum(std::move(name)), createAssetInstance(read) {}
    const Read createAssetInstance;

    template <class Made>
    static void add(std::string_view name) {
        // A second context adds the same types again.
        for (const Type* each : getList()) {
            if (each->name() == name) return;
        }
        define(std::string(name), [](assets::IAssetsContainer& container, XmlElement& element) {
            return Ref<RuleAsset>(make<Made>(container, element));
        });
    }
};

/// Rules that are followed together, until they are released.
class Rules final : public ISuspended {
public:
    explicit Rules(std::vector<Ref<Rule>> rules) : rules_(std::move(rules)) {}
    void init() override;

    /// True while all rules hold; null once they are released.
    const Ref<ITrigger>& active() const { return active_; }
    void release() override;

protected:
    void onDestroy() override { release(); }

private:
    std::vector<Ref<Rule>> rules_;
    Ref<ITrigger> active_;
};
using IRules = Rules;

/// The conditions of a record, read over the record's own element. All must hold; without any, they
/// do.
class RuleAssetsList final : public assets::AssetStorage<RuleAsset> {
public:
    RuleAssetsList(assets::IAssetsContainer& container, XmlElement& element,
                   std::string_view tag = "Rule");

    /// Whether all hold now. The rules look into the given container, or into that of the data
    /// files.
    bool check(Injector* injector = nullptr) const;
    /// The rules as they change. Whoever asks for them must release them.
    Ref<IRules> createInstance(Injector* injector = nullptr) const;
};

}  // namespace model::rules
