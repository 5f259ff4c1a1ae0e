#pragma once

#include "datafiles/model/text/text_storage.h"
#include "home/model/location/current_location.h"
#include "home/view/location/change_location_animation.h"
#include "platform/core/context.h"
#include "player/model/profile/profile.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/time/time.h"
#include "utils/binding/binding_group.h"

namespace view {

/// A place that isn't open yet: what it looks like, and what it takes to get there or how long the
/// player has to wait. Arrows lead on to its neighbours.
class LockedLocationWindowView final : public LayoutWindow,
                                       public IWindowWithButtonBack,
                                       public IWindowWithPresentationEffect,
                                       public IWindowWithFlags {
public:
    using LocationAsset = model::location::LocationAsset;

    LockedLocationWindowView(Inject in, Ref<LocationAsset> location);
    void init() override;

    /// The one that is shown now.
    const Ref<LocationAsset>& location() const { return location_; }
    Button* confirmButton() const { return clip_->button_confirm(); }
    Button* timerButton() const { return clip_->button_timer(); }

    bool backButtonClicked() override { return false; }
    Ref<ISet> windowFlags() override { return flags_; }
    Ref<IRectangleFitFromRatio> showEffect() override;
    void destroyWindow() override { destroy(); }

protected:
    void onDestroy() override;

private:
    /// `from` is the picture that fades away over the new one.
    void show(const Ref<LocationAsset>& location, const Ref<model::displayImage::IImage>& from);
    void showTexts();
    void bind();
    void turnTo(const Ref<LocationAsset>& location);
    void coverWidth();
    /// Null for what the player can visit already, and for the first place of all.
    Ref<LocationAsset> previous() const;
    Ref<LocationAsset> next() const { return locations_->getNextLocation(location_.get()); }

    const Ref<ui::locked_location_window> clip_;
    Ref<LocationAsset> location_;
    Ref<model::location::ICurrentLocation> world_;
    Ref<model::location::LocationAssetsList> locations_;
    Ref<model::location::ITotalLocationsPower> power_;
    Ref<model::profile::IProfile> profile_;
    Ref<model::text::ITextStorage> texts_;
    Ref<model::time::ITime> time_;
    Ref<Clock> clock_;

    const Ref<ISet> flags_;
    const Ref<ChangeLocationAnimation> animation_;
    const Ref<BindingGroup> bindings_ = make<BindingGroup>();
    std::vector<Ref<ISuspended>> pictures_;
};

}  // namespace view
