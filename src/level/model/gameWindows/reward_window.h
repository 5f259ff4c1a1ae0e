#pragma once

#include "level/model/gameWindows/game_windows.h"
#include "platform/core/injector.h"

namespace model::gameWindows {

class RewardWindow final : public IRewardWindow {
public:
    explicit RewardWindow(Inject in) : injector_(in.injector()) {}
    Ref<view::IOfferHandle> display(int left, int right, int special) override;

private:
    Injector& injector_;
};

}  // namespace model::gameWindows
