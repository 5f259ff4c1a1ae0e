#pragma once

#include "platform/controls/layout_group.h"
#include "platform/display/images.h"
#include "screens/utils/screen/screen_resolution.h"
#include "services/model/assets/invalidate_resources.h"
#include "utils/trigger/trigger_handler.h"

namespace view {

/// Covers everything while pictures travel to the graphics card once more: the pet's head on white,
/// and a bar that tells how many are back.
class InvalidateStatusView final : public LayoutGroup, public IResolutionReciever {
public:
    InvalidateStatusView(Ref<IScreenResolution> resolution, Ref<model::IInvalidateResources> lost)
        : resolution_(std::move(resolution)), lost_(std::move(lost)) {}
    explicit InvalidateStatusView(Inject in)
        : InvalidateStatusView(in.get<IScreenResolution>(), in.get<model::IInvalidateResources>()) {
    }
    void init() override;

    void updateResolution(const Resolution& resolution) override;

private:
    void updateBar();

    Ref<IScreenResolution> resolution_;
    Ref<model::IInvalidateResources> lost_;
    const Ref<Canvas> emblem_ = make<Canvas>();
    const Ref<Quad> bar_ = make<Quad>(1, 1, 0x5DBB46);
    double contentWidth_ = 0;
};

}  // namespace view
