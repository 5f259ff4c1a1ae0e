#pragma once

#include <functional>
#include <string>

#include "player/model/profile/profile.h"
#include "screens/view/developer/developer_panel.h"

namespace view {

/// The developers' tool for the profile: a row for each currency and each scale, with buttons that
/// change it.
class ProfilePanel final : public LayoutGroup {
public:
    explicit ProfilePanel(Inject in) : profile_(in) {}
    void init() override;

private:
    void addRow(const std::string& name, const Ref<INotifyPropertyChanged>& source,
                const std::string& property, int step, const std::function<void(int)>& change);

    Ref<model::profile::IProfile> profile_;
};

/// Offers that tool as soon as there is a profile.
class ProfilePanelProvider final : public Mediator, public IDeveloperPanelProvider {
public:
    Ref<DisplayObject> createDeveloperPanelItem(Injector& injector) override {
        return injector.create<ProfilePanel>();
    }
};

}  // namespace view
