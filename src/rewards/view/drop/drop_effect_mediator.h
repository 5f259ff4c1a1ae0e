#pragma once

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "rewards/model/drop/drop_events.h"
#include "rewards/view/drop/drop_effect_item_view.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away.h"

namespace view {
class ApplicationView;
}

namespace view::drop {

/// Shows the next reward at each tap and pushes the one before it aside. After the last one they
/// all fly to where they belong.
class DropEffectMediator final : public Mediator {
public:
    explicit DropEffectMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override { clock_->remove(window_.get()); }

private:
    void goOn();
    void show(const DropEffectItem& entry);
    void present(DropEffectItemView& item);
    void pushAside(DropEffectItemView& item);
    void sparkle();
    void flyAll();
    void setWaiting(bool waiting);

    Injector& injector_;
    Ref<DropEffectView> window_;
    Ref<ApplicationView> application_;
    Ref<Clock> clock_;
    Ref<flyaway::IFlyAway> flyAway_;
    Ref<model::drop::NtfDropItemViewed> viewed_;
    Ref<model::sound::ISoundSystem> sounds_;
    Ref<ILogger> logger_;

    int shown_ = 0;
    Ref<DropEffectItemView> current_;
    /// For a picture, or for whoever has something to say about it.
    bool waiting_ = false;
};

}  // namespace view::drop
