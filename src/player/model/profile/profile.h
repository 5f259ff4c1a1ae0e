#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/observable.h"
#include "player/model/flags/flags.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/property_scale.h"

namespace model::profile {

/// The profile as a view: mediators that are bound to it live as long as it does.
class IProfileView : public virtual Object {};

/// What the player owns and how he is: coins, scales and flags. It can be asked for from
/// `NtfRequestProfileServices` on.
class Profile final : public IProfileView {
public:
    explicit Profile(Inject in) : injector_(in.injector()), logger_(in) {}
    void init() override;

    const Ref<ICoins>& coins(Currency* currency) const { return coins_.at(currency); }
    /// A counter of a module. The default is for a player who hasn't got it yet.
    Ref<ICustomCoins> customCoins(const std::string& name, int defaultValue);

    const std::vector<Ref<flags::IFlag>>& flags() const { return flags_; }
    const std::vector<Ref<IProfilePropertyScale>>& propertys() const { return propertys_; }
    /// Null, and a warning, when no scale has that name.
    Ref<IProfilePropertyScale> propertyByName(const std::string& name) const;
    /// A whole number of a module that follows the player. It can't have the name of a scale.
    Ref<ObservableValue<int>> getCustomProperty(const std::string& name, int defaultValue);

protected:
    void onDestroy() override;

private:
    Ref<IProfilePropertyScale> findScale(const std::string& name) const;

    Injector& injector_;
    Ref<ILogger> logger_;

    std::map<Currency*, Ref<ICoins>> coins_;
    std::map<std::string, Ref<ICustomCoins>> customCoins_;
    std::vector<Ref<flags::IFlag>> flags_;
    std::vector<Ref<IProfilePropertyScale>> propertys_;
    std::map<std::string, Ref<ObservableValue<int>>> customPropertys_;
};
using IProfile = Profile;

}  // namespace model::profile
