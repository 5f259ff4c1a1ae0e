#pragma once

#include "platform/core/context.h"
#include "rewards/model/drop/drop.h"
#include "rewards/view/drop/drop_effect_view.h"

namespace view::drop {

/// Holds back the important rewards of a drop, and shows them once the player is at home with no
/// window and no lesson before him. Until that window closes the container has this as the
/// `IDropEffectView`, and later drops join it.
class ShowDropEffect final : public Command, public IDropEffectView {
public:
    explicit ShowDropEffect(Inject in) : injector_(in.injector()), result_(in) {}

    void execute() override;
    void appendItems(const DropEffectItems& entries) override;

private:
    void show();

    Injector& injector_;
    Ref<model::drop::IDropResult> result_;
    DropEffectItems waiting_;
    Ref<DropEffectView> window_;
};

}  // namespace view::drop
