#pragma once

#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "rewards/model/dropBush/bush.h"
#include "services/model/time/time.h"
#include "ui/system_bush_notification.h"

namespace view::drop {

/// How long a friend's bush still rests. It comes down over the bush, stays for a moment and rises
/// away.
class BushNotificationView final : public Container {
public:
    BushNotificationView(Injector& injector, Ref<model::dropBush::IBush> bush)
        : clip_(ui::system_bush_notification::create(injector)), bush_(std::move(bush)) {}
    void init() override;

    const ui::system_bush_notification& clip() const { return *clip_; }
    const Ref<model::dropBush::IBush>& bush() const { return bush_; }

private:
    const Ref<ui::system_bush_notification> clip_;
    const Ref<model::dropBush::IBush> bush_;
};

/// Begins each time it is put over its bush.
class BushNotificationMediator final : public Mediator {
public:
    explicit BushNotificationMediator(Inject in) : view_(in), clock_(in), time_(in) {}
    void init() override;

protected:
    void onDestroy() override { clock_->removeTweens(view_.get()); }

private:
    Ref<BushNotificationView> view_;
    Ref<Clock> clock_;
    Ref<model::time::ITime> time_;
};

}  // namespace view::drop
